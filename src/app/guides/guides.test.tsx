/*
 * Checks that keys, registry and English texts agree, so a key, text or picture that was forgotten
 * fails here.
 */
import { beforeAll, expect, test } from 'vitest';
import { i18n } from '../../i18n';
import { TUTORIAL_KEYS } from './keys';
import { getTutorialByKey } from './registry';

// Guides read their texts while they are built, so the language must be ready first.
beforeAll(() => i18n.init({ lng: 'en' }));

test('every key has a guide of three pages with texts and pictures', () => {
  const keys = Object.entries(TUTORIAL_KEYS).flatMap(([category, group]) =>
    Object.values(group).map(key => ({ category, key })),
  );
  const guides = keys.map(({ key }) => getTutorialByKey(key));
  // Compares key and category pair by pair, and an undefined guide fails too.
  expect(guides).toMatchObject(keys);
  const steps = guides.flatMap(guide => guide?.steps ?? []);
  expect(steps).toHaveLength(3 * keys.length);
  // A text without an entry would come back as its key.
  expect(steps.filter(({ title, text }) => JSON.stringify([title, text]).includes('guides:'))).toEqual([]);
  // No picture serves two pages.
  expect(new Set(steps.map(({ image }) => image)).size).toBe(steps.length);
});

test('a key that is misspelt has none', () => {
  // The second is a name that every object inherits, which a plain lookup would find.
  expect([getTutorialByKey('starter-starting-in'), getTutorialByKey('toString')]).toEqual([
    undefined,
    undefined,
  ]);
});
