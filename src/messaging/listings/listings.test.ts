/*
 * Checks the waits, limits and permissions around listings and the requests to join them. The
 * rules are called directly with plain records and a given time, so nothing has to be loaded or
 * mocked. Tables of cases pair a user, a listing and a request with the outcome, and several rows
 * differ in a single fact to show which one decides.
 */
import { describe, expect, it } from 'vitest';
import type { AtjStatus } from '../../core/constants';
import { getAtjPermissions, getLfpPermissions } from './permissions';
import {
  canAskToJoin,
  cantAskToJoinReason,
  checkIsAtjWaiting,
  checkIsLfpDisabledWaiting,
  checkIsLfpLimitReached,
  filterPendingAtj,
  getAtjDoneEndAt,
  getLfpDisabledEndAt,
  type JoinRequest,
  type ListingRecord,
} from './rules';

const listing: ListingRecord = { owner: 'owner', enabled: true };
const member = { protected: {} };
/**
 * A Date object is truthy even at time zero, so this member counts as removed.
 */
const formerMember = { protected: { removedAt: new Date(0) } };
const requests = (...statuses: AtjStatus[]): JoinRequest[] => statuses.map(status => ({ status }));

it('waits up to and including the end', () => {
  const start = new Date('2024-05-01T12:00:00Z');
  // 360 minutes after 12:00 is 18:00 UTC: at 18:00:00.000 the wait still holds, one millisecond
  // later it is over.
  const after = (milliseconds: number) => new Date(start.getTime() + 360 * 60_000 + milliseconds);
  expect(getLfpDisabledEndAt({ disabledAt: start }, 360)).toEqual(after(0));
  // The same moment in each form that a record may hold it in.
  for (const time of [start, start.getTime(), start.toISOString()]) {
    expect(checkIsLfpDisabledWaiting({ disabledAt: time }, after(0), 360)).toBe(true);
    expect(checkIsLfpDisabledWaiting({ disabledAt: time }, after(1), 360)).toBe(false);
    expect(checkIsAtjWaiting({ doneAt: time }, after(0), 360)).toBe(true);
    expect(checkIsAtjWaiting({ doneAt: time }, after(1), 360)).toBe(false);
  }
  expect([getLfpDisabledEndAt(null), getLfpDisabledEndAt({}), getAtjDoneEndAt({ doneAt: null })]).toEqual([
    false,
    false,
    false,
  ]);
  // Without a start there is no end to wait for, whatever the default length is.
  expect(checkIsLfpDisabledWaiting({}, start)).toBe(false);
});

it('counts the requests that still need the applicant', () => {
  const all = requests('ASKED', 'ACCEPTED', 'REJECTED', 'UNLISTED', 'ACKED', 'CANCELED');
  // The first four are pending, ACKED and CANCELED are not. The added ASKED one drops out only
  // because it is deleted.
  expect(filterPendingAtj([...all, { status: 'ASKED', _deleted: true }])).toEqual(all.slice(0, 4));
});

it('limits the listed campaigns of a user', () => {
  expect([1, 2, 3].map(checkIsLfpLimitReached)).toEqual([false, true, true]);
});

// The first reason that applies wins: the owner has three requests, enough for MAX_REACHED, and
// still gets OWNER. Two pending requests leave room for another, the third fills the limit.
it.each([
  ['owner', undefined, requests('ASKED', 'ASKED', 'ASKED'), 'OWNER'],
  ['user', member, [], 'PLAYER'],
  ['user', formerMember, [], undefined],
  ['user', undefined, requests('ASKED', 'ACCEPTED'), undefined],
  ['user', undefined, requests('ASKED', 'ACCEPTED', 'UNLISTED'), 'MAX_REACHED'],
])('why %s with %o and %j may not ask: %s', (userId, userCampaign, pending, reason) => {
  expect(cantAskToJoinReason(listing, userCampaign, pending, userId)).toBe(reason);
  expect(canAskToJoin(listing, userCampaign, pending, userId)).toBe(!reason);
});

it.each([
  ['user', listing, true],
  ['owner', listing, false],
  [null, listing, false],
  ['user', { ...listing, _deleted: true }, false],
  ['user', { ...listing, enabled: false }, false],
  ['user', undefined, false],
])('%s reports %o: %s', (userId, record, allowed) => {
  expect(getLfpPermissions(record, userId)).toEqual({ REPORT: allowed });
});

describe('join requests', () => {
  const unlisted = { ...listing, enabled: false };
  // Always sent by 'user', so for 'owner' and 'stranger' it is somebody else's request.
  const request = (status: AtjStatus, _deleted = false): JoinRequest => ({
    userId: 'user',
    status,
    _deleted,
  });
  const answer = ['ACCEPT_ASK_TO_JOIN', 'REJECT_ASK_TO_JOIN'];

  // The last entry is the user's campaign record, left out where there is none. A member whose
  // request was accepted can still acknowledge it, and a request can be withdrawn even when its
  // listing is gone.
  it.each<[string, ListingRecord | undefined, JoinRequest | undefined, string[], object?]>([
    ['user', listing, undefined, ['ASK_TO_JOIN']],
    ['user', unlisted, undefined, []],
    ['user', listing, undefined, [], member],
    ['user', listing, undefined, ['ASK_TO_JOIN'], formerMember],
    ['user', listing, request('ASKED'), ['CANCEL_ASK_TO_JOIN']],
    ['user', undefined, request('ASKED'), ['CANCEL_ASK_TO_JOIN']],
    ['user', listing, request('ASKED', true), ['ASK_TO_JOIN']],
    ['user', unlisted, request('UNLISTED'), ['ACK_ASK_TO_JOIN']],
    ['user', listing, request('ACCEPTED'), ['ACK_ASK_TO_JOIN'], member],
    ['user', listing, request('CANCELED'), []],
    ['owner', listing, request('ASKED'), answer],
    ['owner', unlisted, request('ASKED'), []],
    ['owner', listing, request('CANCELED'), []],
    ['owner', listing, request('ASKED', true), []],
    ['stranger', listing, request('ASKED'), ['ASK_TO_JOIN']],
  ])('%s, %o, %o: %j', (userId, record, current, actions, userCampaign) => {
    const permissions = Object.entries(getAtjPermissions(record, current, userCampaign, userId));
    // Comparing the whole list of allowed actions also proves that the others are closed.
    expect(permissions.filter(([, allowed]) => allowed).map(([action]) => action)).toEqual(actions);
  });
});
