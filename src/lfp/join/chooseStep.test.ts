/*
 * Checks which step `chooseStep` picks for a user and a listing, one row of the table per
 * situation. A row names only the facts that differ from a common ground: an enabled listing of
 * another owner, no request, no membership, nothing pending and no block, which by itself gives
 * ASK. The rows also pin the order of the checks, as where a rejected request wins over a block.
 */
import { expect, test } from 'vitest';
import { SYSTEM_TYPES } from '../../core/constants';
import type { JoinRequest, Listing, UserCampaign } from '../../data/app';
import { chooseStep } from './chooseStep';

const ME = 'me';
const NO_BLOCK = { blocked: false, anyBlock: false };
const listing: Listing = { key: 'c', owner: 'gm', enabled: true };
const off: Listing = { ...listing, enabled: false };
const request = (status: JoinRequest['status'], rest = {}): JoinRequest => ({ key: 'r', status, ...rest });
const member: UserCampaign = { key: 'c' };
/**
 * Still has a record of the campaign, but its `removedType` makes `checkUserIsCampaignMember` give
 * false, so PLAYER is no reason here.
 */
const gone: UserCampaign = {
  key: 'c',
  protected: { removedAt: new Date(0), removedType: SYSTEM_TYPES.MEMBER_LEFT },
};
/**
 * Enough to bring MAX_REACHED for `ME`. The owner's row holds them too and expects OWNER, so
 * ownership must win over the limit.
 */
const three = [request('ASKED'), request('ACCEPTED'), request('UNLISTED')];

type Facts = Partial<Parameters<typeof chooseStep>[0]>;

test.each<[string, Facts, ReturnType<typeof chooseStep>]>([
  ['asks', {}, { name: 'ASK' }],
  ['finds nothing where nothing is listed', { listing: off }, undefined],
  ['finds nothing without a listing', { listing: undefined, request: request('ACKED') }, undefined],
  [
    'waits for the answer, also of a listing that is gone',
    { listing: undefined, request: request('ASKED') },
    { name: 'ASKED' },
  ],
  [
    'reads the answer also while blocked',
    { request: request('REJECTED'), block: { blocked: true, anyBlock: true } },
    { name: 'REJECTED' },
  ],
  ['learns that the listing went', { listing: off, request: request('UNLISTED') }, { name: 'UNLISTED' }],
  ['has blocked the owner', { block: { blocked: true, anyBlock: true } }, { name: 'BLOCKED' }],
  ['is blocked', { block: { blocked: false, anyBlock: true } }, { name: 'BLOCKED_ME' }],
  ['is the owner', { userId: 'gm', pending: three }, { name: 'ASK', reason: 'OWNER' }],
  ['is a member', { userCampaign: member }, { name: 'ASK', reason: 'PLAYER' }],
  ['asks again after leaving', { userCampaign: gone }, { name: 'ASK' }],
  ['has asked too often', { pending: three }, { name: 'ASK', reason: 'MAX_REACHED' }],
  ['waits after a withdrawal', { request: request('CANCELED') }, { name: 'CANCELED' }],
  ['waits after an answer', { request: request('ACKED'), userCampaign: gone }, { name: 'ACKED' }],
  [
    'has been accepted',
    { request: request('ACKED'), userCampaign: member },
    { name: 'ASK', reason: 'PLAYER' },
  ],
  ['has a request that was deleted', { request: request('ASKED', { _deleted: true }) }, { name: 'UNKNOWN' }],
])('who %s', (_, facts, step) => {
  // The row's facts are spread last, so a key set to undefined also replaces its default, as
  // `listing: undefined` does. `toEqual` passes over keys that hold undefined: `{ name: 'ASK',
  // reason: undefined }` equals `{ name: 'ASK' }`.
  expect(
    chooseStep({
      listing,
      request: undefined,
      userCampaign: undefined,
      pending: [],
      userId: ME,
      block: NO_BLOCK,
      ...facts,
    }),
  ).toEqual(step);
});
