import isEmpty from 'lodash/isEmpty';
import isEqual from 'lodash/isEqual';
import pickBy from 'lodash/pickBy';
import type { DocData } from '../db/doc';
import type { Chat } from './records';
import { fsChats } from './references';

/** What the row says already is not written: each write wakes the chat list. */
const getChanges = (row: Chat, patch: DocData, force: boolean) => {
  const { lastActivityAt, ...rest } = patch;
  const isOlder = lastActivityAt && Number(lastActivityAt) < Number(row.lastActivityAt ?? 0);
  const wanted: DocData = isOlder && !force ? rest : patch;
  return pickBy(
    wanted,
    (value, field) => !isEqual(value ?? undefined, row[field as keyof Chat] ?? undefined),
  );
};

/** Writes into a row that exists. Unless it is forced, the time of the last activity never moves back. */
export const updateChat = async (chatId: string, patch: DocData, force = false) => {
  const chat = fsChats.doc(chatId);
  const row = await chat.get();
  if (!row) return undefined;
  const changes = getChanges(row, patch, force);
  return isEmpty(changes) ? row : chat.update(changes);
};

/** The same for many rows, by force and in one write. */
export const updateChats = async (patches: ReadonlyMap<string, DocData>) => {
  const rows = await fsChats.getList([...patches.keys()]);
  const batch = fsChats.batch();
  for (const row of rows) {
    if (!row) continue;
    const changes = getChanges(row, patches.get(row.key) ?? {}, true);
    if (!isEmpty(changes)) batch.update(row.key, changes);
  }
  await batch.commit();
};

export const updateChatName = (chatId: string, name: string, lastActivityAt?: Date) =>
  lastActivityAt ? updateChat(chatId, { name, lastActivityAt }, true) : updateChat(chatId, { name });
