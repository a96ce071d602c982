/*
 * Checks for each kind of mute both whether it still holds and how its end is worded.
 */
import { beforeAll, expect, test } from 'vitest';
import { getSyncTimestamp } from '../../core/clock';
import { MUTE_FOREVER } from '../../core/constants';
import { i18n } from '../../i18n';
import dayjs from '../../i18n/dates';
import { getMuteDate, isCampaignMuted } from './mute';

// The expected words are English, so the language is set before a case runs.
beforeAll(() => i18n.init({ lng: 'en' }));

const now = dayjs(getSyncTimestamp());
const nextYear = now.add(1, 'year');
/**
 * Still the same day as `now`, so a time is expected; the ends a year away show a date.
 */
const midnight = now.endOf('day');

test.each<[Parameters<typeof isCampaignMuted>[0], boolean, string]>([
  [undefined, false, ''],
  [MUTE_FOREVER, true, 'Until Forever'],
  [nextYear.toDate(), true, `Until ${nextYear.format('M/D/YYYY')}`],
  [midnight.toDate(), true, `Until ${midnight.format('h:mm A')}`],
  [now.subtract(1, 'year').toDate(), false, `Until ${now.subtract(1, 'year').format('M/D/YYYY')}`],
])('a mute until %s', (muted, isMuted, text) => {
  expect(isCampaignMuted(muted)).toBe(isMuted);
  expect(getMuteDate(muted)).toBe(text);
});
