import pull from 'lodash/pull';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import { catchInternalError, logError } from '../../core/errors';
import { checkIfNetworkError } from '../../core/networkErrors';
import type { LocalMessage } from '../../data/app/records';
import { CHANGE, OP } from '../../data/db/vocabulary';
import type { CollectionRef } from '../../data/refs/types';
import { createPatience } from './patience';

interface Sent {
  campaignId: string;
  messageId: string;
}

/** The three server calls. */
interface QueueCalls {
  send(message: Sent & { message: object }): Promise<unknown>;
  update(message: Sent & { message: object }): Promise<unknown>;
  remove(message: Sent & { deleteType: number }): Promise<unknown>;
}

interface Parts {
  messages: CollectionRef;
  calls: QueueCalls;
  /** Of the app. */
  build: string;
  /** Milliseconds between two tries without another reason. */
  retryWait?: number;
  /** Milliseconds after which a call without an answer counts as lost; a picture may take ten times as long. */
  answerWait?: number;
}

const RETRY_WAIT = 10_000;
const ANSWER_WAIT = 15_000;
/** The client sends a call without the user's token when it could not renew it, as on a connection that just returns. */
const UNAUTHENTICATED = 'unauthenticated';
const { DELETED_SELF, DELETED_OWNER, EDITED } = MESSAGE_CHANGE_TYPES;

/**
 * Sends what waits among the local messages, one after the other in the order in which it was written: their numbers
 * keep it, whatever the clock has done since. The server knows a message again by its id, so whatever may not have
 * arrived is sent once more. A lost connection holds up all messages; one that the server refuses is marked and lets the
 * next ones pass.
 *
 * A row that was sent goes on waiting until the loaders put the server's copy in its place.
 */
export const createMessageQueue = ({
  messages,
  calls,
  build,
  retryWait = RETRY_WAIT,
  answerWait = ANSWER_WAIT,
}: Parts) => {
  const getRow = async (id: string) => (await messages.doc(id).get()) as LocalMessage | undefined;

  const callServer = (row: LocalMessage, serverData: object) => {
    const ids = { campaignId: row.campaignId, messageId: row.key };
    const { change } = row;
    if (change === DELETED_SELF || change === DELETED_OWNER) {
      return calls.remove({ deleteType: change, ...serverData, ...ids });
    }
    const call = change === EDITED ? calls.update : calls.send;
    return call({ ...ids, message: { ...serverData, build } });
  };

  /** Starts sending; `wake`, for a connection that has returned, tries again at once. */
  return () => {
    const waiting: string[] = [];
    /** When the change that was sent was made: a later one of the same row is another. */
    const sent = new Map<string, number>();
    const patience = createPatience();
    let isBusy = false;
    let isWoken = false;
    let isStopped = false;

    const isDue = ({ key, status, campaignId, serverData, changedAt }: LocalMessage) =>
      status === MESSAGE_STATUS.PENDING &&
      !!campaignId &&
      !!serverData &&
      sent.get(key) !== Number(changedAt ?? 0);

    /** False when the connection is lost. */
    const sendRow = async (id: string) => {
      const row = await getRow(id);
      if (!row?.serverData || !isDue(row)) return true;
      const changedAt = Number(row.changedAt ?? 0);
      try {
        await patience.wait(callServer(row, row.serverData), answerWait * (row.serverData.media ? 10 : 1));
        sent.set(id, changedAt);
        return true;
      } catch (error) {
        const { code, message } = error as { code?: string; message?: string };
        logError(error, `useMessageQueue ${code} ${message}`);
        // The server may have done it all the same, and the user may have changed the message again.
        const now = await getRow(id);
        if (now?.status !== MESSAGE_STATUS.PENDING || Number(now.changedAt ?? 0) !== changedAt) return true;
        if (checkIfNetworkError(error) || code === UNAUTHENTICATED) return false;
        await messages.update(id, { status: MESSAGE_STATUS.ERROR });
        return true;
      }
    };

    const sendWaiting = async () => {
      for (let id = waiting.shift(); id !== undefined; id = waiting.shift()) {
        let isDone = false;
        try {
          isDone = !isStopped && (await sendRow(id));
        } finally {
          // It goes first at the next try, also when the local database has failed, or has reported the row again.
          if (!isDone) pull(waiting, id).unshift(id);
        }
        if (!isDone) break;
      }
    };

    const sendAll = async () => {
      if (isBusy) return;
      isBusy = true;
      try {
        do {
          isWoken = false;
          await sendWaiting();
        } while (isWoken && !isStopped);
      } finally {
        isBusy = false;
      }
    };
    const start = () => void sendAll().catch(catchInternalError('useMessageQueue'));

    const pending = () => messages.where('status', OP.EQUAL, MESSAGE_STATUS.PENDING);
    const stopListening = pending()
      .orderBy('seq')
      .orderBy('sTime')
      .onSnapshot((_, changes) => {
        for (const { type, data } of changes) {
          // A row that was stored and changed again since the last report comes as modified.
          if (type !== CHANGE.REMOVED && !waiting.includes(data.key)) waiting.push(data.key);
        }
        start();
      }, catchInternalError('useMessageQueue'));
    const timer = setInterval(start, retryWait);

    return {
      wake: () => {
        isWoken = true;
        // It was made over the connection of before.
        patience.giveUp();
        start();
      },
      /** Whether the server has taken or refused everything. */
      isDone: async () => !((await pending().get()) as LocalMessage[]).some(isDue),
      stop: () => {
        isStopped = true;
        stopListening();
        clearInterval(timer);
      },
    };
  };
};
