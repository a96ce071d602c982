/** How far this device has followed the messages of all chats. Only the new-message listener moves it. */
import { LOAD_MSGS_BATCH } from '../../core/constants';
import { internalError } from '../../core/errors';
import { checkIfNetworkError } from '../../core/networkErrors';
import { MESSAGES } from '../../core/paths';
import { persist } from '../../core/persist';
import { fsMessages, MESSAGE_STATUS } from '../../data/app';
import { queryObj } from '../../data/db/queryObj';
import { DIRECTION, META_FIELDS, OP } from '../../data/db/vocabulary';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import { createMarker } from './marker';

export const MESSAGE_TIME = META_FIELDS.ZUND_UPDATED_AT;

const marker = createMarker(MESSAGES);

export const queryAllMessages = (userId: string) =>
  queryObj(MESSAGES, { isCollectionGroup: true }).where('to', OP.ARRAY_CONTAINS, userId);

export const getMessagesMarker = marker.get;
export const setMessagesMarker = marker.set;

/** Before the first of the newest messages that the user has sent from here: their rows still wait for the server's copy. */
const findStart = async (userId: string) => {
  const newest = await remoteAdapter.runPlainQuery(
    queryAllMessages(userId).orderBy(MESSAGE_TIME, DIRECTION.DESCENDING).limit(LOAD_MSGS_BATCH),
  );
  const rows = await fsMessages.getList(newest.map(({ key }) => key));
  const sent = newest.findLast((_, i) => rows[i]?.status === MESSAGE_STATUS.PENDING);
  const at = Number((sent ?? newest[0])?.[MESSAGE_TIME] ?? 0);
  return new Date(sent ? at - 1 : at);
};

/**
 * On a device that is new to the user it starts at the newest message of now, before anything is loaded: what comes
 * during the first loads is then followed from here. Such a device can do nothing without the server, so it waits.
 */
export const prepareMessagesMarker = async (userId: string, isStopped: () => boolean) => {
  if (await getMessagesMarker()) return;
  await persist(async () => {
    if (isStopped()) return;
    try {
      const start = await findStart(userId);
      // The device may be another user's by now.
      if (!isStopped()) await setMessagesMarker(start);
    } catch (error) {
      if (!checkIfNetworkError(error)) internalError(error, 'prepareMessagesMarker');
      throw error;
    }
  });
};
