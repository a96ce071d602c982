/** What would be lost with the local database: what the server has not confirmed, and texts that nobody has sent yet. */
import { MESSAGE_STATUS } from '../../core/constants';
import { wait } from '../../core/wait';
import { fsMessages } from '../../data/app/messages';
import { OP } from '../../data/db/vocabulary';
import { saveDrafts } from '../chats/drafts';
import { fsChatData } from '../chats/references';
import { startMessageQueue } from './useMessageQueue';

const LOOK_AGAIN = 50;

const UNSENT = [MESSAGE_STATUS.PENDING, MESSAGE_STATUS.ERROR];

/** For a question before the logout: messages that wait or have failed, and drafts. */
export const getUnsentCount = async () => {
  await saveDrafts();
  const inputs = await fsChatData.get();
  // While a message is edited, its text stands in the place of the draft.
  const drafts = inputs.flatMap(({ status, message, putAside, unseen }) => [
    status ? putAside : message,
    ...Object.values(unseen ?? {}),
  ]);
  const messages = await fsMessages.where('status', OP.IN, UNSENT).localCount();
  return messages + drafts.filter(text => text?.trim()).length;
};

/** Sends what waits, for `limit` milliseconds at most. It needs no screen. */
export const finishSending = async (limit: number) => {
  const queue = startMessageQueue();
  let isOver = false;
  const finish = async () => {
    while (!isOver && !(await queue.isDone())) await wait(LOOK_AGAIN);
  };
  try {
    await Promise.race([finish(), wait(limit)]);
  } finally {
    isOver = true;
    queue.stop();
  }
};
