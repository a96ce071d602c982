import { useMemo } from 'react';
import { CHAT_TYPES } from '../../core/chatEnums';
import { holdsText } from '../../core/letters';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { useUserId } from '../../core/store';
import type { Chat } from '../../data/app/records';
import { useChatList } from '../../messaging/chats/useChatList';

export type ChatContact = Chat & { userId: string };

const PRIVATE = { type: [CHAT_TYPES.PRIVATE_CHAT] };

/** With whom the user has a private chat, archived ones too, the newest first. All names match an empty text. */
export const useChatContacts = (name: string) => {
  const me = useUserId();
  const [chats, meta] = useChatList(PRIVATE);
  const contacts = useMemo(() => {
    return chats.flatMap((chat): ChatContact[] => {
      const userId = contactIdFromPrivateChatId(me, chat.key);
      return userId && holdsText(chat.name ?? '', name) ? [{ ...chat, userId }] : [];
    });
  }, [chats, me, name]);
  return [contacts, meta] as const;
};
