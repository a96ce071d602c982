/*
 * Checks that the English news texts and `RELEASES` match, release by release.
 */
import mapValues from 'lodash/mapValues';
import { expect, test } from 'vitest';
import texts from '../../i18n/en/news.json';
import { RELEASES } from './releases';

test('every release has a title, and a title and a description for each feature', () => {
  // 3.4.0 with 2 features becomes `3-4-0` with 5 keys.
  const counted = RELEASES.map(({ version, features }) => [version.replaceAll('.', '-'), 1 + 2 * features]);
  expect(mapValues(texts, release => Object.keys(release).length)).toEqual(Object.fromEntries(counted));
});
