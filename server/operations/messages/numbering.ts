import chunk from 'lodash/chunk';
import pickBy from 'lodash/pickBy';
import { CAMPAIGN_SETTINGS } from '../../../src/core/paths';
import { type Cloud, type Data, increment, serverTime, type Transaction } from '../cloud';
import { counterPath, messagePath } from '../paths';
import { changes, newRecord } from '../records';
import { BATCH } from '../removal';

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

/** Far more than anybody writes between a backup and the day that needs it. */
const SKIPPED = 1000;

/**
 * After an older state of the server was put back: devices hold messages that it has lost, and new ones under the same
 * numbers would stand among them. Gives the number of chats.
 */
export const skipNumbers = async (cloud: Cloud) => {
  const counters = await cloud.query({ from: CAMPAIGN_SETTINGS });
  for (const part of chunk(counters, BATCH)) {
    await cloud.transaction(async transaction => {
      for (const { path } of part) transaction.update(path, changes({ seq: increment(SKIPPED) }));
    });
  }
  return counters.length;
};

export type NewMessages = Awaited<ReturnType<typeof openMessages>>;
