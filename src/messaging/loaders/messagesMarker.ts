/**
 * How far this device has followed the messages of all chats: the server's time of the newest change that it has stored
 * together with everything before it. Only the new-message listener moves it. It cannot be read from the messages
 * themselves: those of a chat that has just been loaded are newer than what is still missing in the others.
 */
import { internalError } from '../../core/errors';
import { MESSAGES } from '../../core/paths';
import { checkIfNetworkError } from '../../core/serverErrors';
import { wait } from '../../core/wait';
import { deviceDb } from '../../data/app';
import { queryObj } from '../../data/db/queryObj';
import { DIRECTION, META_FIELDS, OP } from '../../data/db/vocabulary';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import { messagingSettings } from '../settings';

export const MESSAGE_TIME = META_FIELDS.ZUND_UPDATED_AT;

const marker = deviceDb.collection('markers').doc(MESSAGES);

export const queryAllMessages = (userId: string) =>
  queryObj(MESSAGES, { isCollectionGroup: true }).where('to', OP.ARRAY_CONTAINS, userId);

export const getMessagesMarker = async () => {
  const at = (await marker.get())?.at;
  return at instanceof Date ? at : undefined;
};

export const setMessagesMarker = async (at: Date) => {
  await marker.set({ at });
};

/**
 * On a device that is new to the user it starts at the newest message of now, before anything is loaded: what comes
 * during the first loads is then followed from here. Such a device can do nothing without the server, so it waits.
 */
export const prepareMessagesMarker = async (userId: string, isStopped: () => boolean) => {
  if (await getMessagesMarker()) return;
  const newest = queryAllMessages(userId).orderBy(MESSAGE_TIME, DIRECTION.DESCENDING).limit(1);
  while (!isStopped()) {
    try {
      const [message] = await remoteAdapter.runPlainQuery(newest);
      const at = message?.[MESSAGE_TIME];
      return await setMessagesMarker(at instanceof Date ? at : new Date(0));
    } catch (error) {
      if (!checkIfNetworkError(error)) internalError(error, 'prepareMessagesMarker');
      await wait(messagingSettings.retryWait);
    }
  }
};
