/*
 * Checks the pure rules that turn user, presence and contact records into names and flags, with
 * missing records among the cases.
 */
import { expect, it, vi } from 'vitest';
import {
  checkUserIsOnline,
  getContactBlockedData,
  getUserAvailabilityStatuses,
  getUserName,
} from './userRules';

const HOUR = 3_600_000;

it('takes a user for online until six hours after the last word', () => {
  vi.useFakeTimers({ now: 100 * HOUR });
  try {
    // The clock stands at hour 100, so the limit is hour 94. Five hours ago is 95 and still
    // online; six hours ago is exactly 94 and no longer is. Without `lo` the flag `o` decides
    // alone.
    const isOnline = (hoursAgo?: number, o = true) =>
      checkUserIsOnline({ o, lo: hoursAgo === undefined ? undefined : (100 - hoursAgo) * HOUR });
    expect([isOnline(5), isOnline(), isOnline(6), isOnline(0, false), checkUserIsOnline(undefined)]).toEqual([
      true,
      true,
      false,
      false,
      false,
    ]);
  } finally {
    // Runs also after a failed expectation, so the fake clock does not reach the next test.
    vi.useRealTimers();
  }
});

it('reads names, states and blocks, also of missing records', () => {
  // The bot's id decides its name, whatever its record says.
  expect(getUserName('dedavuv', { name: 'Ann' })).toBe('Zund');
  expect([getUserName('a', { name: 'Ann' }), getUserName('a', undefined)]).toEqual(['Ann', '???']);
  expect(getUserAvailabilityStatuses({ deleted: true, protected: { banned: true } })).toEqual({
    isBanned: true,
    isDeleted: true,
    isActive: false,
  });
  expect(getUserAvailabilityStatuses(null).isActive).toBe(true);
  // The text columns of the local copy would make "false" of a false.
  expect(getContactBlockedData({ protected: { blocked: 'false', blockedMe: '2027-01-01' } })).toEqual({
    blocked: false,
    blockedMe: true,
    anyBlock: true,
  });
});
