import isEmpty from 'lodash/isEmpty';
import isEqual from 'lodash/isEqual';
import pickBy from 'lodash/pickBy';
import uniq from 'lodash/uniq';
import { createGroups } from '../../core/queue';
import type { DocData } from '../db/doc';
import type { LocalDb } from '../local/types';
import { prepareUpdateData } from '../refs/patches';
import { deviceDb } from './databases';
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

interface Update {
  chatId: string;
  patch: DocData;
  force: boolean;
}

const update = createGroups(async (db: LocalDb, updates: Update[]) => {
  const found = await fsChats.getList(uniq(updates.map(({ chatId }) => chatId)));
  const rows = new Map(found.flatMap(row => (row ? [[row.key, row]] : [])));
  const changed = new Map<string, DocData>();
  for (const { chatId, patch, force } of updates) {
    const row = rows.get(chatId);
    const changes = row && getChanges(row, patch, force);
    if (isEmpty(changes)) continue;
    rows.set(chatId, { ...row, ...changes } as Chat);
    changed.set(chatId, { ...changed.get(chatId), ...changes });
  }
  // One that is deleted meanwhile stays so, and holds up none of the others.
  const patches = Array.from(changed, ([key, changes]) => ({ ...prepareUpdateData(changes), key }));
  if (patches.length) await db.bulkUpdate(fsChats.path, patches);
});

/** Writes into a row that exists. Unless it is forced, the time of the last activity never moves back. */
export const updateChat = (chatId: string, patch: DocData, force = false) =>
  update(deviceDb.db, { chatId, patch, force });

export const updateChatName = (chatId: string, name: string, lastActivityAt?: Date) =>
  lastActivityAt ? updateChat(chatId, { name, lastActivityAt }, true) : updateChat(chatId, { name });
