import pickBy from 'lodash/pickBy';
import { type Data, serverTime, type Transaction } from '../cloud';
import { counterPath, messagePath } from '../paths';
import { changes, newRecord } from '../records';

/**
 * New messages of a chat, numbered from 1 without a gap: open it among the transaction's reads. The counter is no part
 * of the campaign, whose every change wakes the devices of all members.
 */
export const openMessages = async (transaction: Transaction, campaignId: string) => {
  const counter = counterPath(campaignId);
  let seq = Number((await transaction.get(counter))?.seq ?? 0);
  return {
    /** Stores a message for the users in `to` and gives its number. */
    add: (messageId: string, message: Data & { to: readonly string[]; player: string }) => {
      seq += 1;
      const given = pickBy(message, value => value !== undefined);
      transaction.set(
        messagePath(campaignId, messageId),
        newRecord({ ...given, seq, sTime: serverTime, updatedAt: serverTime }),
      );
      transaction.set(counter, changes({ seq, _deleted: false }), true);
      return seq;
    },
  };
};

export type NewMessages = Awaited<ReturnType<typeof openMessages>>;
