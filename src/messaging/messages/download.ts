/** Reads stretches of a chat's messages from the server, by sequence number. */
import { SERVER_LOAD_MSGS_BATCH, SYSTEM_TYPES } from '../../core/constants';
import { CAMPAIGNS, MESSAGES } from '../../core/paths';
import { fsMessages, MESSAGE_STATUS } from '../../data/app';
import { queryObj } from '../../data/db/queryObj';
import { DIRECTION, type Direction, OP } from '../../data/db/vocabulary';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import type { DocRecord } from '../../data/refs/types';
import { BASE_RESERVED_SEQ } from '../queue/sending';
import { getMissingSeqs } from './missing';
import { setCampaignMessages } from './store';

const queryMessages = (campaignId: string, userId: string) =>
  queryObj(`${CAMPAIGNS}/${campaignId}/${MESSAGES}`).where('to', OP.ARRAY_CONTAINS, userId);

const seqOf = (record: DocRecord | undefined) => Number(record?.seq);

/** Marks the numbers that a page lacks: the user has no message there, so nobody has to look again. */
export const processServerMissingSeqs = async (
  campaignId: string,
  page: DocRecord[],
  direction: Direction,
  seq: number,
  inclusive: boolean,
) => {
  // A page that begins at a message that waits: its number is not one of the server's.
  const isPending = seq > BASE_RESERVED_SEQ;
  const missing = getMissingSeqs(page, direction, isPending ? seqOf(page[0]) : seq, inclusive || isPending);
  if (!missing.length) return;
  const batch = fsMessages.batch();
  for (const number of missing) {
    batch.set(`${campaignId}_${number}`, { seq: number, campaignId, status: MESSAGE_STATUS.MISSING });
  }
  await batch.commit();
};

/** The row that says that nothing older will come. */
const setEndOfHistory = (campaignId: string, userId: string, oldest: DocRecord | undefined) =>
  setCampaignMessages(campaignId, {
    key: `${campaignId}_${SYSTEM_TYPES.NO_MORE_MESSAGES}`,
    campaignId,
    type: SYSTEM_TYPES.NO_MORE_MESSAGES,
    system: true,
    sTime: new Date(0),
    to: [userId],
    seq: oldest ? seqOf(oldest) - 1 : -1,
    player: userId,
  });

/** A page down from here begins with the newest message. */
export const NEWEST_SEQ = BASE_RESERVED_SEQ + 1;

/** From `seq` on, itself included, down or up. A limit of 0 is none. */
export const downloadMessages = async (
  campaignId: string,
  userId: string,
  seq = 0,
  direction: Direction = DIRECTION.DESCENDING,
  limit = SERVER_LOAD_MSGS_BATCH,
) => {
  const isDescending = direction === DIRECTION.DESCENDING;
  const all = queryMessages(campaignId, userId)
    .where('seq', isDescending ? OP.LESS_THAN_OR_EQUAL : OP.GREATER_THAN_OR_EQUAL, seq)
    .orderBy('seq', direction);
  const query = limit ? all.limit(limit) : all;

  let last: DocRecord | undefined;
  const found = await remoteAdapter.runPlainQuery(query, undefined, async page => {
    await setCampaignMessages(campaignId, page);
    await processServerMissingSeqs(campaignId, page, direction, last ? seqOf(last) : seq, !last);
    last = page.at(-1);
  });
  const reachesEnd = isDescending && (!limit || limit >= SERVER_LOAD_MSGS_BATCH);
  if (reachesEnd && found.length < SERVER_LOAD_MSGS_BATCH) {
    await setEndOfHistory(campaignId, userId, found.at(-1));
  }
  return found;
};

/** Everything from a number on. */
export const downloadNewMessages = (campaignId: string, userId: string, seq = 0) =>
  remoteAdapter.runPlainQuery(
    queryMessages(campaignId, userId)
      .where('seq', OP.GREATER_THAN_OR_EQUAL, seq)
      .orderBy('seq', DIRECTION.ASCENDING),
    undefined,
    page => setCampaignMessages(campaignId, page),
  );

/** The newest one, which is not stored. */
export const getServerLastMessage = async (campaignId: string, userId: string) => {
  const newest = queryMessages(campaignId, userId).orderBy('seq', DIRECTION.DESCENDING).limit(1);
  const [message] = await remoteAdapter.runPlainQuery(newest);
  return message;
};
