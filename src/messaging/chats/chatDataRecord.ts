import difference from 'lodash/difference';
import isEqual from 'lodash/isEqual';
import omit from 'lodash/omit';
import { useKept } from '../../data/accessors/memo';
import { deviceDb } from '../../data/app';
import type { MessageMediaType } from '../../data/app/messages';
import { tabId } from '../../platform/tabId';
import { DEFAULT_CHAT_SENDER, readChatSender } from '../senders/chatSender';
import { createTurns } from '../turns';
import type { ChatDataRecord, ChatEdit } from './chatData';
import { fsChatData } from './references';

type Fields = Partial<Pick<ChatDataRecord, 'sender' | 'message' | 'putAside' | 'status'>>;

/** Two first writes of a chat would else each create its record. */
const inTurn = createTurns();

const change = (chatId: string, getFields: (record: ChatDataRecord | undefined) => Fields) =>
  inTurn(chatId, async () => {
    const record = await fsChatData.doc(chatId).get();
    const fields = getFields(record);
    await (record ? fsChatData.update(chatId, fields) : fsChatData.set(chatId, fields));
  });

/** Changes what it names; the first change creates the record. */
export const updateChatData = (chatId: string, fields: Fields) => change(chatId, () => fields);

/** Keeps which characters are the user's, and answers which of them are new since the chat was open last on this device. */
export const noteCharacters = (chatId: string, characters: string[]) =>
  inTurn(chatId, async () => {
    const record = await fsChatData.doc(chatId).get();
    const known = record?.characters;
    if (isEqual(known, characters)) return [];
    await (record ? fsChatData.update(chatId, { characters }) : fsChatData.set(chatId, { characters }));
    return known ? difference(characters, known) : [];
  });

/** `seen` is the draft that this tab has read or written last. */
export const storeDraft = (chatId: string, text: string, seen = '', tab = tabId) =>
  inTurn(chatId, async () => {
    const record = await fsChatData.doc(chatId).get();
    const { message, tab: writer = tab, unseen } = record ?? {};
    const others = omit(unseen, tab);
    const isForeign = !!message && writer !== tab && message !== seen && message !== text;
    // An emptied input takes nothing away from another tab.
    const fields =
      isForeign && !text
        ? { unseen: others }
        : { message: text, tab, unseen: isForeign ? { ...others, [writer]: message } : others };
    await (record ? fsChatData.update(chatId, fields) : fsChatData.set(chatId, fields));
  });

/** Begins an edit: the chat's input follows. */
export const updateChatDataStatus = (
  chatId: string,
  type: ChatEdit['type'],
  messageId: string,
  messageMediaType?: MessageMediaType | null,
) =>
  change(chatId, record => {
    // From one edit to the next the voice is that of a message.
    const before = record?.status
      ? record.status.before
      : readChatSender(record?.sender, DEFAULT_CHAT_SENDER);
    return {
      status: { type, messageId, messageMediaType: messageMediaType ?? null, ...(before && { before }) },
    };
  });

/**
 * Ends the edit of a message, unless the next has begun meanwhile. `draft` is what stands in the input now, in the same
 * write: else it would pass for the edited text.
 */
export const clearChatDataStatus = (chatId: string, messageId: string, draft: string) =>
  inTurn(chatId, async () => {
    const record = await fsChatData.doc(chatId).get();
    if (record?.status?.messageId !== messageId) return;
    await fsChatData.update(chatId, { status: null, putAside: null, message: draft, tab: tabId });
  });

const isChanged = (held: unknown, next: unknown) => !isEqual(held, next);

/** The edit that is under way, and the draft that it has put aside. */
export const useChatDataStatus = (chatId: string | undefined) => {
  const [record, meta] = deviceDb.useDocLocal(fsChatData, chatId);
  return [
    useKept<ChatEdit | undefined>(record?.status ?? undefined, isChanged),
    meta,
    record?.putAside ?? '',
  ] as const;
};
