import isEqual from 'lodash/isEqual';
import { useKept } from '../../data/accessors/memo';
import { deviceDb } from '../../data/app';
import type { MessageMediaType } from '../../data/app/messages';
import { createTurns } from '../turns';
import type { CHAT_DATA_STATUS, ChatDataRecord } from './chatData';
import { fsChatData } from './references';

type Fields = Partial<Pick<ChatDataRecord, 'sender' | 'message' | 'putAside' | 'status'>>;

/** Two first writes of a chat would else each create its record. */
const inTurn = createTurns();

/** Changes what it names; the first change creates the record. */
export const updateChatData = (chatId: string, fields: Fields) =>
  inTurn(chatId, async () => {
    const isKnown = !!(await fsChatData.doc(chatId).get());
    await (isKnown ? fsChatData.update(chatId, fields) : fsChatData.set(chatId, fields));
  });

type Status = NonNullable<ChatDataRecord['status']>;

/** Begins an edit: the chat's input follows. */
export const updateChatDataStatus = (
  chatId: string,
  type: (typeof CHAT_DATA_STATUS)[keyof typeof CHAT_DATA_STATUS],
  messageId: string,
  messageMediaType?: MessageMediaType | null,
) => updateChatData(chatId, { status: { type, messageId, messageMediaType: messageMediaType ?? null } });

/** Ends an edit. `draft` is what stands in the input now, in the same write: else it would pass for the edited text. */
export const clearChatDataStatus = (chatId: string, draft?: string) =>
  inTurn(chatId, async () => {
    if (!(await fsChatData.doc(chatId).get())) return;
    await fsChatData.update(chatId, {
      status: null,
      putAside: null,
      ...(draft !== undefined && { message: draft }),
    });
  });

const isChanged = (held: unknown, next: unknown) => !isEqual(held, next);

/** The edit that is under way, and the draft that it has put aside. */
export const useChatDataStatus = (chatId: string | undefined) => {
  const [record, meta] = deviceDb.useDocLocal(fsChatData, chatId);
  return [
    useKept<Status | undefined>(record?.status ?? undefined, isChanged),
    meta,
    record?.putAside ?? '',
  ] as const;
};
