/**
 * The one writer of the chat list's rows: `fsChats` only reads them. A row is made whole by `setChat`; everything later is a
 * patch of one that exists, so that nothing brings a deleted chat back.
 *
 * `lastActivityAt` orders the list, and is the time of what was last written in the chat. It never moves back, whatever
 * order messages are stored in, but where a writer knows better and gives it by force. When this device last had to do with
 * a chat is another matter, and stands in the campaign's row as `lastActiveAt`.
 */
import isEmpty from 'lodash/isEmpty';
import isEqual from 'lodash/isEqual';
import pickBy from 'lodash/pickBy';
import uniq from 'lodash/uniq';
import type { ChatStatus } from '../../core/chatEnums';
import type { UserCampaignStatus } from '../../core/fields';
import { createGroups } from '../../core/queue';
import type { LocalDb } from '../local/types';
import { prepareUpdateData } from '../refs/patches';
import type { CollectionRef } from '../refs/types';
import { deviceDb } from './databases';
import type { Chat } from './records';
import { fsChats } from './references';

const rows: CollectionRef<Chat> = deviceDb.collection(fsChats.path);

/** In place of the whole rows, in one write. */
export const setChats = async (chats: Chat[]) => {
  const batch = rows.batch();
  for (const chat of chats) batch.set(chat.key, chat);
  await batch.commit();
};
export const setChat = (chatId: string, chat: Omit<Chat, 'key'>) => setChats([{ ...chat, key: chatId }]);

/** The row alone: what else the device holds of a chat goes with `deleteChat`. */
export const deleteChatRow = (chatId: string) => rows.delete(chatId);

type ChatPatch = { [Name in keyof Chat]?: Chat[Name] | null };

/** What the row says already is not written: each write wakes the chat list. */
const getChanges = (row: Chat, patch: ChatPatch, force: boolean): ChatPatch => {
  const { lastActivityAt, ...rest } = patch;
  const isOlder = lastActivityAt && Number(lastActivityAt) < Number(row.lastActivityAt ?? 0);
  const wanted = isOlder && !force ? rest : patch;
  return pickBy(
    wanted,
    (value, field) => !isEqual(value ?? undefined, row[field as keyof Chat] ?? undefined),
  );
};

interface Update {
  chatId: string;
  patch: ChatPatch;
  force: boolean;
}

const update = createGroups(async (db: LocalDb, updates: Update[]) => {
  const found = await fsChats.getList(uniq(updates.map(({ chatId }) => chatId)));
  const known = new Map(found.flatMap(row => (row ? [[row.key, row]] : [])));
  const changed = new Map<string, ChatPatch>();
  for (const { chatId, patch, force } of updates) {
    const row = known.get(chatId);
    const changes = row && getChanges(row, patch, force);
    if (isEmpty(changes)) continue;
    known.set(chatId, { ...row, ...changes } as Chat);
    changed.set(chatId, { ...changed.get(chatId), ...changes });
  }
  // One that is deleted meanwhile stays so, and holds up none of the others.
  const patches = Array.from(changed, ([key, changes]) => ({ ...prepareUpdateData(changes), key }));
  if (patches.length) await db.bulkUpdate(fsChats.path, patches);
});

/** Writes into a row that exists. */
export const updateChat = (chatId: string, patch: ChatPatch, force = false) =>
  update(deviceDb.db, { chatId, patch, force });

/** A time that comes with another change is that of the change, and counts also when it is earlier. */
const updateWithTime = (chatId: string, patch: ChatPatch, lastActivityAt: Date | undefined) =>
  lastActivityAt ? updateChat(chatId, { ...patch, lastActivityAt }, true) : updateChat(chatId, patch);

export const updateChatName = (chatId: string, name: string, lastActivityAt?: Date) =>
  updateWithTime(chatId, { name }, lastActivityAt);

export const updateChatStatus = (chatId: string, status: ChatStatus, lastActivityAt?: Date) =>
  updateWithTime(chatId, { status }, lastActivityAt);

export const updateChatUserStatus = (
  chatId: string,
  userStatus: UserCampaignStatus | null | undefined,
  lastActivityAt?: Date,
) => updateWithTime(chatId, { userStatus: userStatus ?? null }, lastActivityAt);

export const updateChatLastActivity = (chatId: string, lastActivityAt: Date, force = false) =>
  updateChat(chatId, { lastActivityAt }, force);
