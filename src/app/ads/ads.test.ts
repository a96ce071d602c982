/*
 * Checks who sees advertisements, one row per kind of user, with a fixed time in place of the
 * clock.
 */
import { expect, it } from 'vitest';
import { checkShouldShowAds } from './shouldShowAds';

/**
 * The two rows for rewards test the edge: one that lasts until 1000 still hides them, 999 no
 * longer does.
 */
const NOW = 1000;
it.each([
  ['a record that has not come', undefined, false],
  ['no rule', {}, true],
  ['an ordinary user', { protected: { hideAds: false } }, true],
  ['ads off', { protected: { hideAds: true } }, false],
  ['a translator', { protected: { translator: true } }, false],
  ['a supporter', { protected: { patreonId: 'p' } }, false],
  ['a reward that runs', { protected: { adReward: { hideAdsUntil: NOW } } }, false],
  ['a reward that has ended', { protected: { adReward: { hideAdsUntil: NOW - 1 } } }, true],
])('%s', (_, user, shown) => expect(checkShouldShowAds(user, NOW)).toBe(shown));
