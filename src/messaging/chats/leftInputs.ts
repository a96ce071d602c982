/** What a page that goes leaves in the device's storage of its chats' inputs, until somebody opens the chat again. */
import { createQueue } from '../../core/queue';
import { getUserId } from '../../core/store';
import type { KeyValueStorage } from '../../platform/contracts';
import type { ChatDataRecord } from './chatData';

const STORAGE_KEY = 'drafts';

/** The voice of the next message, and the draft that an edit has put aside. */
export type Fields = Partial<Pick<ChatDataRecord, 'sender' | 'putAside'>>;

export interface LeftInput extends Fields {
  text?: string;
  /** Texts on their way, by the ids of their messages. */
  sending?: [id: string, text: string][];
  /** See `storeDraft`. */
  seen?: string;
}

type AllLeft = Record<string, LeftInput | undefined>;

/** Tabs may close together: each has entries of its own. */
const getKey = (chatId: string, tab: string) => `${getUserId()}/${chatId}/${tab}`;

export const createLeftInputs = (storage: KeyValueStorage) => {
  const inTurn = createQueue();
  const readAll = async () => JSON.parse((await storage.getItem(STORAGE_KEY)) ?? '{}') as AllLeft;
  /** In a browser all of this is done before the page has gone. */
  const change = (changes: AllLeft) =>
    inTurn(async () => {
      const all = { ...(await readAll()), ...changes };
      const isEmpty = Object.values(all).every(left => !left);
      await (isEmpty ? storage.removeItem(STORAGE_KEY) : storage.setItem(STORAGE_KEY, JSON.stringify(all)));
    });

  const getEntries = async (chatId: string) => {
    const ofChat = getKey(chatId, '');
    return Object.entries(await readAll()).flatMap(([key, input]) =>
      input && key.startsWith(ofChat) ? [{ key, tab: key.slice(ofChat.length), input }] : [],
    );
  };

  return {
    /** In place of what the tab has left of these chats before. */
    leave: (tab: string, inputs: ReadonlyMap<string, LeftInput | undefined>) =>
      change(Object.fromEntries(Array.from(inputs, ([chatId, input]) => [getKey(chatId, tab), input]))),
    /** One for each tab that left something. */
    find: async (chatId: string) =>
      (await getEntries(chatId)).map(({ key, ...found }) => ({
        ...found,
        remove: () => change({ [key]: undefined }),
      })),
    forget: async (chatId: string) =>
      change(Object.fromEntries((await getEntries(chatId)).map(({ key }) => [key, undefined]))),
    forgetAll: () => storage.removeItem(STORAGE_KEY),
  };
};
