import { beforeAll, expect, test, vi } from 'vitest';
import { isConnectedRefresh } from '../../core/connectivity';
import { i18n } from '../../i18n';
import { type dbUsersGuides, finishGuide } from './completion';
import { TUTORIAL_KEYS } from './keys';
import { getTutorialByKey } from './registry';

beforeAll(() => i18n.init({ lng: 'en' }));

test('every key has a guide of three pages with texts and pictures', () => {
  const keys = Object.entries(TUTORIAL_KEYS).flatMap(([category, group]) =>
    Object.values(group).map(key => ({ category, key })),
  );
  const guides = keys.map(({ key }) => getTutorialByKey(key));
  expect(guides).toMatchObject(keys);
  const steps = guides.flatMap(guide => guide?.steps ?? []);
  expect(steps).toHaveLength(3 * keys.length);
  // A text without an entry would come back as its key.
  expect(steps.filter(({ title, text }) => JSON.stringify([title, text]).includes('guides:'))).toEqual([]);
  expect(new Set(steps.map(({ image }) => image)).size).toBe(steps.length);
});

test('a key that is misspelt has none', () => {
  expect([getTutorialByKey('starter-starting-in'), getTutorialByKey('toString')]).toEqual([
    undefined,
    undefined,
  ]);
});

test('the time of the first completion stays, though this device has not heard of it', async () => {
  await isConnectedRefresh();
  const set = vi.fn(async () => undefined);
  const finish = (known?: object) =>
    finishGuide(
      { get: async () => known, child: () => ({ set }) } as unknown as typeof dbUsersGuides,
      TUTORIAL_KEYS.STARTER.STARTING_IN,
    );
  await finish({ [TUTORIAL_KEYS.STARTER.STARTING_IN]: 5 });
  expect(set).not.toHaveBeenCalled();
  await finish();
  expect(set).toHaveBeenCalledTimes(1);
});
