import isEmpty from 'lodash/isEmpty';
import isEqual from 'lodash/isEqual';
import pickBy from 'lodash/pickBy';
import type { DocData } from '../db/doc';
import type { Chat } from './records';
import { fsChats } from './references';

/**
 * Writes into a row that exists. Unless it is forced, the time of the last activity never moves back. What the row says
 * already is not written: each write wakes the chat list.
 */
export const updateChat = async (chatId: string, patch: DocData, force = false) => {
  const chat = fsChats.doc(chatId);
  const row = await chat.get();
  if (!row) return undefined;
  const { lastActivityAt, ...rest } = patch;
  const isOlder = lastActivityAt && Number(lastActivityAt) < Number(row.lastActivityAt ?? 0);
  const wanted: DocData = isOlder && !force ? rest : patch;
  const changes = pickBy(
    wanted,
    (value, field) => !isEqual(value ?? undefined, row[field as keyof Chat] ?? undefined),
  );
  return isEmpty(changes) ? row : chat.update(changes);
};

export const updateChatName = (chatId: string, name: string, lastActivityAt?: Date) =>
  lastActivityAt ? updateChat(chatId, { name, lastActivityAt }, true) : updateChat(chatId, { name });
