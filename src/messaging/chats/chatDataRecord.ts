import isEqual from 'lodash/isEqual';
import { useCallback, useState } from 'react';
import { catchInternalError } from '../../core/errors';
import { useKept } from '../../data/accessors/memo';
import { deviceDb } from '../../data/app';
import type { MessageMediaType } from '../../data/app/messages';
import type { ChatSender } from '../senders/chatSender';
import { createTurns } from '../turns';
import type { CHAT_DATA_STATUS, ChatDataRecord } from './chatData';
import { fsChatData } from './references';

type Fields = Partial<Pick<ChatDataRecord, 'sender' | 'message' | 'status'>>;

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

export const clearChatDataStatus = (chatId: string) =>
  inTurn(chatId, async () => {
    if (await fsChatData.doc(chatId).get()) await fsChatData.update(chatId, { status: null });
  });

const isChanged = (held: unknown, next: unknown) => !isEqual(held, next);

/** The voice of the next message and what chooses another. */
export const useChatDataSender = (chatId: string, defaultSender: ChatSender) => {
  const [record] = deviceDb.useDocLocal(fsChatData, chatId);
  // Who sends right after the choice must not speak in the old voice because the record is still being written.
  const [chosen, setChosen] = useState<{ chatId: string; sender: ChatSender }>();
  const save = useCallback(
    (sender: ChatSender) => {
      setChosen({ chatId, sender });
      updateChatData(chatId, { sender }).catch(catchInternalError('useChatDataSender'));
    },
    [chatId],
  );
  const stored = record?.sender?.type ? (record.sender as ChatSender) : defaultSender;
  return [useKept(chosen?.chatId === chatId ? chosen.sender : stored, isChanged), save] as const;
};

/** The edit that is under way. */
export const useChatDataStatus = (chatId: string | undefined) => {
  const [record, meta] = deviceDb.useDocLocal(fsChatData, chatId);
  return [useKept<Status | undefined>(record?.status ?? undefined, isChanged), meta] as const;
};
