/** The rows of the chat list. Whoever changes one that exists does it through `updateChat`. */
import type { ChatStatus } from '../../core/chatEnums';
import type { UserCampaignStatus } from '../../core/fields';
import { fsChats, updateChat } from '../../data/app';
import type { Chat } from '../../data/app/records';

/** In place of the whole row. */
export const setChat = (chatId: string, chat: Omit<Chat, 'key'>) => fsChats.set(chatId, { ...chat });

export const updateChatLastActivity = (chatId: string, lastActivityAt: Date, force = false) =>
  updateChat(chatId, { lastActivityAt }, force);

/** With a time, that becomes the last activity, also when it is earlier than the stored one. */
const updateWithTime = (chatId: string, patch: object, lastActivityAt?: Date) =>
  lastActivityAt ? updateChat(chatId, { ...patch, lastActivityAt }, true) : updateChat(chatId, { ...patch });

export const updateChatStatus = (chatId: string, status: ChatStatus, lastActivityAt?: Date) =>
  updateWithTime(chatId, { status }, lastActivityAt);

export const updateChatUserStatus = (
  chatId: string,
  userStatus: UserCampaignStatus | null | undefined,
  lastActivityAt?: Date,
) => updateWithTime(chatId, { userStatus: userStatus ?? null }, lastActivityAt);
