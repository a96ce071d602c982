import isEqual from 'lodash/isEqual';
import { useCallback, useState } from 'react';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { useKept } from '../../data/accessors/memo';
import { deviceDb } from '../../data/app';
import { type ChatSender, readChatSender } from '../senders/chatSender';
import { useCampaignCharacter } from '../senders/useCampaignCharacter';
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
  const stored = readChatSender(record?.sender, defaultSender);
  const last = chosen?.chatId === chatId ? chosen.sender : stored;
  const key = last.type === CHAT_SENDER_TYPES.CHARACTER ? last.sender.key : undefined;
  // A new name or picture shows at once; of a character that is gone the last name is still told.
  const [character] = useCampaignCharacter(key && chatId, key);
  const current: ChatSender =
    key && character ? { type: CHAT_SENDER_TYPES.CHARACTER, sender: { ...character, key } } : last;
  return [useKept(current, isChanged), save] as const;
};
