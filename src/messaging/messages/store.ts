/** The one way by which messages become rows of this device. */
import groupBy from 'lodash/groupBy';
import sortBy from 'lodash/sortBy';
import { PRIVATE_SEPARATOR } from '../../core/constants';
import { USER_CAMPAIGN_STATUS } from '../../core/fields';
import { checkPrivateChat } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import {
  fsMessages,
  fsUserCampaigns,
  MESSAGE_READ,
  MESSAGE_STATUS,
  updateChatLastActivity,
} from '../../data/app';
import type { LocalMessage, UserCampaign } from '../../data/app/records';
import type { DocRecord } from '../../data/refs/types';
import { getMessageStatus } from '../permissions/messages';
import { inMessagesTurn } from '../turns';
import { type MessageRow, processMessage } from './process';
import { getChatSeq } from './readPositions';

export const arraylize = <T>(value: T | T[] | null | undefined): T[] => {
  if (Array.isArray(value)) return value;
  return typeof value === 'object' && value !== null ? [value] : [];
};

/**
 * Campaigns need the user's own record of them, and nothing is kept of a private chat that the user has deleted. What the
 * user writes is kept all the same: the record may still be on its way.
 */
const checkIsKept = async (campaignId: string, userId: string) => {
  const record: UserCampaign | undefined = await fsUserCampaigns(userId).doc(campaignId).get();
  if (record?.userStatus === USER_CAMPAIGN_STATUS.CONTACT_DELETED) return false;
  return !!record || (checkPrivateChat(campaignId) && campaignId.split(PRIVATE_SEPARATOR).includes(userId));
};

const isOwnNew = ({ status }: DocRecord) => status === MESSAGE_STATUS.PENDING;

/**
 * Copies of one message come on several roads and in any order: one that is older than what the row was made from would
 * undo later changes. An edit or deletion that still waits gives way only to a change of the message; a message that was
 * sent twice has a new time without one.
 *
 * A member of two chats could send a message in one under an id of the other: the one that was there first stays.
 */
const replaces = (copy: MessageRow, { changedAt }: DocRecord, stored: LocalMessage | undefined) => {
  if (!stored) return true;
  if (stored.campaignId !== copy.campaignId) return !!stored.serverAt && isEarlier(copy.sTime, stored.sTime);
  if (!stored.serverAt || !copy.serverAt) return true;
  return stored.status === MESSAGE_STATUS.SYNC
    ? copy.serverAt >= stored.serverAt
    : Number(changedAt ?? 0) > stored.serverAt;
};
const isEarlier = (one: Date | undefined, other: Date | undefined) => Number(one ?? 0) < Number(other ?? 0);

/** What has been read stays read, whatever this device knows of the read position. */
const keepRead = (row: MessageRow, stored: LocalMessage | undefined): MessageRow =>
  stored?.read === MESSAGE_READ.READ ? { ...row, read: MESSAGE_READ.READ } : row;

const isDeleted = (message: MessageRow) => !getMessageStatus(message).includes('NOT_DELETED');

/** An edit from elsewhere does not bring back what the user is deleting: the row takes it over, and goes on waiting. */
const keepDeletion = (row: MessageRow, stored: LocalMessage | undefined): MessageRow => {
  if (stored?.status !== MESSAGE_STATUS.PENDING || !isDeleted(stored)) return row;
  if (row.adminRemoved || isDeleted(row)) return row;
  const { status, change, changedAt, serverData } = stored;
  return { ...row, status, change, changedAt, serverData, previous: { change: row.change ?? null } };
};

/** Messages of one chat, from the server or new ones of the user's own, each with its id as `key`. */
export const setCampaignMessages = async (
  campaignId: string,
  records: DocRecord | DocRecord[] | undefined,
) => {
  const sorted = sortBy(arraylize(records), ['seq', 'sTime']);
  const userId = getUserId();
  if (!sorted.length || !userId) return;

  await inMessagesTurn(campaignId, async () => {
    // One after the other they would keep a message that was just sent from the screen.
    const [isKept, readSeq, stored] = await Promise.all([
      checkIsKept(campaignId, userId),
      getChatSeq(campaignId, userId),
      fsMessages.getList(sorted.map(({ key }) => key)),
    ]);
    const batch = fsMessages.batch();
    for (const [i, record] of sorted.entries()) {
      const isKnown = stored[i]?.campaignId === campaignId;
      if (!isKept && !isKnown && !isOwnNew(record)) continue;
      const row = processMessage(campaignId, record, readSeq);
      if (replaces(row, record, stored[i])) {
        batch.set(record.key, keepDeletion(keepRead(row, stored[i]), stored[i]));
      }
    }
    await batch.commit();
  });
  const lastTime = sorted.at(-1)?.sTime;
  if (lastTime instanceof Date) await updateChatLastActivity(campaignId, lastTime);
};

/** Messages of any chats, each with its `campaignId`. One chat that fails holds up none of the others. */
export const setMessages = async (records: DocRecord | DocRecord[]) => {
  const chats = Object.entries(groupBy(arraylize(records), 'campaignId'));
  const results = await Promise.allSettled(
    chats.map(([campaignId, messages]) => setCampaignMessages(campaignId, messages)),
  );
  for (const result of results) if (result.status === 'rejected') throw result.reason;
};
