/** How far a member has read a chat: one number in the cloud, from which each device marks its own messages. */
import groupBy from 'lodash/groupBy';
import maxBy from 'lodash/maxBy';
import { catchInternalError, internalError } from '../../core/errors';
import { getUserId } from '../../core/store';
import { wait } from '../../core/wait';
import { fsMessages, MESSAGE_READ, MESSAGE_STATUS } from '../../data/app';
import { OP, type ReadOptions } from '../../data/db/vocabulary';
import { dbCampaignsMembersDataSeq } from '../chats/references';
import { messagingSettings } from '../settings';
import { inMessagesTurn } from '../turns';

const toSeq = (value: unknown) => (typeof value === 'number' ? value : undefined);

/** Without options the copy of this device. */
export const getChatSeq = async (campaignId: string, userId: string, options?: ReadOptions) =>
  toSeq(await dbCampaignsMembersDataSeq(campaignId, userId).get(options));

/** Another device may have read further, which then holds. */
export const setChatSeq = (
  campaignId: string,
  userId: string,
  seq: number,
  ...how: [whenHeld?: () => unknown, turn?: Promise<unknown>]
) => dbCampaignsMembersDataSeq(campaignId, userId).raise(seq, ...how);

export const chatLastSeqListener = (
  campaignId: string,
  userId: string,
  options: ReadOptions,
  onValue: (seq: number | undefined) => void,
) => dbCampaignsMembersDataSeq(campaignId, userId).onSnapshot(options, value => onValue(toSeq(value)));

const markAsRead = async (ids: string[]) => {
  const batch = fsMessages.batch();
  for (const id of ids) batch.update(id, { read: MESSAGE_READ.READ });
  await batch.commit();
};

/** Marks what this device holds of a chat up to a read position. */
export const markReceivedMessagesAsRead = async (campaignId: string, seq: number | null | undefined) => {
  if (seq === undefined || seq === null) return;
  try {
    await inMessagesTurn(campaignId, async () => {
      const ids = await fsMessages
        .where('campaignId', OP.EQUAL, campaignId)
        .where('read', OP.EQUAL, MESSAGE_READ.UNREAD)
        .where('seq', OP.LESS_THAN_OR_EQUAL, seq)
        .localIds();
      if (ids.length) await markAsRead(ids);
    });
  } catch (error) {
    internalError(error, `markReceivedMessagesAsRead ${campaignId} ${seq}`);
  }
};

export const getUnreadQuery = (userId: string) =>
  fsMessages
    .where('read', OP.EQUAL, MESSAGE_READ.UNREAD)
    .where('status', OP.EQUAL, MESSAGE_STATUS.SYNC)
    .where('player', OP.NOT_EQUAL, userId);

export const markAllAsRead = async () => {
  const userId = getUserId();
  if (!userId) return;
  try {
    const unread = await getUnreadQuery(userId).get();
    if (!unread.length) return;
    const newest = Object.entries(groupBy(unread, 'campaignId')).flatMap(([campaignId, messages]) => {
      const seq = maxBy(messages, 'seq')?.seq;
      return seq ? [{ campaignId, seq }] : [];
    });
    // Without a connection the client writes the positions when it has one again.
    const written = Promise.all(newest.map(({ campaignId, seq }) => setChatSeq(campaignId, userId, seq)));
    written.catch(catchInternalError('markAllAsRead'));
    await Promise.race([written, wait(messagingSettings.patience)]);
    await Promise.all(newest.map(({ campaignId, seq }) => markReceivedMessagesAsRead(campaignId, seq)));
  } catch (error) {
    internalError(error, 'markAllAsRead');
  }
};
