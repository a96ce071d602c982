/** What would be lost with the local database: messages, edits and deletions that the server has not confirmed. */
import { MESSAGE_STATUS } from '../../core/constants';
import { wait } from '../../core/wait';
import { fsMessages } from '../../data/app/messages';
import { OP } from '../../data/db/vocabulary';
import { startMessageQueue } from './useMessageQueue';

const LOOK_AGAIN = 50;

/** For a question before the logout. */
export const getWaitingMessagesCount = () =>
  fsMessages.where('status', OP.EQUAL, MESSAGE_STATUS.PENDING).localCount();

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
