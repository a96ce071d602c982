import isEqual from 'lodash/isEqual';
import { useCallback, useState } from 'react';
import { useKept } from '../../data/accessors/memo';
import { deviceDb } from '../../data/app';
import type { ChatSender } from '../senders/chatSender';
import { saveChatFields } from './drafts';
import { fsChatData } from './references';

const isChanged = (held: ChatSender, next: ChatSender) => !isEqual(held, next);

/** The voice of the next message and what chooses another. */
export const useChatDataSender = (chatId: string, defaultSender: ChatSender) => {
  const [record] = deviceDb.useDocLocal(fsChatData, chatId);
  // Who sends right after the choice must not speak in the old voice because the record is still being written.
  const [chosen, setChosen] = useState<{ chatId: string; sender: ChatSender }>();
  const save = useCallback(
    (sender: ChatSender) => {
      setChosen({ chatId, sender });
      saveChatFields(chatId, { sender });
    },
    [chatId],
  );
  const stored = record?.sender?.type ? (record.sender as ChatSender) : defaultSender;
  return [useKept(chosen?.chatId === chatId ? chosen.sender : stored, isChanged), save] as const;
};
