import { useCallback } from 'react';
import { navigateToChat } from '../../app/navigation';
import type { ChatType } from '../../core/chatEnums';

/** The same function for the same chat, so that its row need not be drawn again. */
export const useOpenChat = (type: ChatType, chatId: string) =>
  useCallback(() => navigateToChat(type, chatId), [type, chatId]);
