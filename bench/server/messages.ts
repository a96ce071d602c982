/*
 * Makes the messages for the benchmarks of the document store and commits them in batches of
 * 1,000.
 */
import type { DocumentStore } from '../../server/store/documents';
import { valueFromPlain } from '../../server/store/documents/plain';

export const MESSAGES = 100_000;
export const CHATS = 500;

/**
 * Deals the messages out to the chats in turn: number 1507 goes to chat 7 with `seq` 3, addressed
 * to user7 and user8. Within a chat `seq` rises by one without gaps.
 */
const makeMessage = (n: number) => {
  const chat = n % CHATS;
  const { fields = {} } =
    valueFromPlain({
      _deleted: false,
      _savedAt: new Date(n),
      updatedAt: new Date(n),
      seq: Math.floor(n / CHATS),
      to: [`user${chat}`, `user${chat + 1}`],
      player: `user${chat}`,
      text: 'Some words that a player wrote. '.repeat(6),
    }).mapValue ?? {};
  return {
    kind: 'update' as const,
    path: `campaigns/campaign${chat}/messages/m${n}`,
    fields,
    transforms: [],
  };
};

export const storeMessages = (store: DocumentStore) => {
  for (let first = 0; first < MESSAGES; first += 1000)
    store.commit(Array.from({ length: 1000 }, (_, i) => makeMessage(first + i)));
};
