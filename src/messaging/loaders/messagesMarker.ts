/** How far this device has followed the messages of all chats. Only the new-message listener moves it. */
import { internalError } from '../../core/errors';
import { MESSAGES } from '../../core/paths';
import { checkIfNetworkError } from '../../core/serverErrors';
import { wait } from '../../core/wait';
import { queryObj } from '../../data/db/queryObj';
import { DIRECTION, META_FIELDS, OP } from '../../data/db/vocabulary';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import { messagingSettings } from '../settings';
import { createMarker } from './marker';

export const MESSAGE_TIME = META_FIELDS.ZUND_UPDATED_AT;

const marker = createMarker(MESSAGES);

export const queryAllMessages = (userId: string) =>
  queryObj(MESSAGES, { isCollectionGroup: true }).where('to', OP.ARRAY_CONTAINS, userId);

export const getMessagesMarker = marker.get;
export const setMessagesMarker = marker.set;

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
