import type { DocData } from '../db/doc';
import { fsChats } from './references';

/** Writes into a row that exists. Unless it is forced, the time of the last activity never moves back. */
export const updateChat = async (chatId: string, patch: DocData, force = false) => {
  const chat = fsChats.doc(chatId);
  const row = await chat.get();
  if (!row) return undefined;
  const { lastActivityAt, ...rest } = patch;
  const isOlder = lastActivityAt && Number(lastActivityAt) < Number(row.lastActivityAt ?? 0);
  return chat.update(isOlder && !force ? rest : { ...patch });
};

export const updateChatName = (chatId: string, name: string, lastActivityAt?: Date) =>
  lastActivityAt ? updateChat(chatId, { name, lastActivityAt }, true) : updateChat(chatId, { name });
