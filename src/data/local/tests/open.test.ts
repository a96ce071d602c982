/*
 * Checks how a database is opened, laid out, migrated, reset and reopened. Most tests write
 * through one `createTestDb`, close it, and open a second one under the same name with other
 * declarations, so that what is stored meets a changed configuration. Closing first matters,
 * because the second handle is meant to find the finished state of the first. A layout descriptor
 * is kept in platform storage apart from the rows, which is why some tests look at it or destroy
 * it separately.
 */
import { expect, test } from 'vitest';
import { storage } from '../../../platform/storage';
import { DB_STORAGE_KEY } from '../../db/localTables';
import { Q } from '../conditions';
import { getDatabase, getStoredDatabasesNamesMap } from '../descriptors';
import type { Engine } from '../driver/types';
import type { Mappings } from '../fieldMappings';
import { localSettings } from '../settings';
import { createTestDb, keysOf, MAPPINGS, until } from './kit';

const FIELDS = MAPPINGS.messages!;
/**
 * Extends the declaration in both possible ways: one more field at the end of a known collection,
 * and a collection that had no declaration before.
 */
const grown: Mappings = {
  messages: [...FIELDS, { name: 'mood', type: 'string', isIndexed: true }],
  notes: [{ name: 'n', type: 'number', isIndexed: true }],
};

test('declared collections take the first tables, others the next free ones', async () => {
  const db = createTestDb({ mappings: { messages: [], 'campaigns/*/characters': [] } });
  // Asking for the version opens nothing, so there is none yet, and the fields are unknown as
  // well. The write to `drafts` is what opens the database.
  expect(await db.getVersion()).toBe(-1);
  expect(db.getCollectionFields('messages')).toBeUndefined();
  await db.set('drafts', 'd', {});
  // A concrete path finds the fields declared under the wildcard path. There are four even though
  // the declaration lists none.
  expect(db.getCollectionFields('campaigns/c1/characters')).toHaveLength(4);
  expect(
    (await db.getAllDbTables()).map(({ genericPath, name, index }) => [genericPath, name, index]),
  ).toEqual([
    ['messages', 'data00', 0],
    ['campaigns/{p1}/characters', 'data01', 1],
    ['drafts', 'data02', 2],
  ]);
  const descriptor = await getDatabase(db.name);
  expect(descriptor).toMatchObject({ version: 1, movedDatabase: true, tablesCount: 25 });
  expect(Object.keys(descriptor?.collectionTableMap ?? {})).toHaveLength(3);
});

test('a database that uses up its tables gets more', async () => {
  // One table for two collections: the second write can only succeed if tables are added while the
  // database is in use.
  const db = createTestDb({ mappings: {}, tablesCount: 1 });
  await db.set('a', 'x', { n: 1 });
  await db.set('b', 'x', { n: 2 });
  expect(await db.get('b', 'x')).toMatchObject({ n: 2 });
});

test('a declaration may grow: stored values move into the new columns', async () => {
  const first = createTestDb();
  // `mood` is not declared yet, so it is stored in the text of the row and has no column to be
  // queried by.
  await first.bulkSet(
    'messages',
    [
      { key: 'a', mood: 'bold', seq: 1 },
      { key: 'b', mood: 'shy' },
    ],
    'synced',
  );
  await first.set('notes', 'n', { n: 5 });
  await first.close();

  const second = createTestDb({
    name: first.name,
    mappings: grown,
    indexes: { messages: [['mood', 'seq']] },
  });
  await second.getInstance();
  const column = second.getCollectionFields('messages')!.find(({ name }) => name === 'mood')!.column;
  expect(column).toBe('idx_string_2');
  // The row is found through the new column, so its value was moved there. It is still "synced": a
  // migration must not make rows look like local changes.
  expect(await second.queryNative('messages', [Q.where(column, Q.eq('shy'))])).toMatchObject([
    { key: 'b', _syncStatus: 'synced' },
  ]);
  expect(keysOf(await second.queryNative('notes', [Q.where('n', Q.eq(5))]))).toEqual(['n']);
  // Grown declarations raise the version from 1 to 2. Opening with the same mappings again, as
  // `third` does, leaves it at 2.
  expect(await second.getVersion()).toBe(2);
  await second.close();

  const third = createTestDb({ name: first.name, mappings: grown });
  expect(await third.countAll('messages')).toBe(2);
  expect(await third.getVersion()).toBe(2);
});

// The message is also the test's name. The mappings in turn drop the whole collection, drop its
// first field, and turn `seq` from a number into a string.
test.each([
  ['Removing a mapped collection is not possible! messages', {}],
  ['Removing a mapped field is not possible! messages -> campaignId', { messages: FIELDS.slice(1) }],
  [
    'Changing a mapped field is not possible! messages -> seq',
    { messages: FIELDS.map(field => (field.name === 'seq' ? { ...field, type: 'string' as const } : field)) },
  ],
])('%s', async (message, mappings: Mappings) => {
  const first = createTestDb();
  await first.set('messages', 'a', { seq: 1 });
  await first.close();
  const second = createTestDb({ name: first.name, mappings });
  await expect(second.getAll('messages')).rejects.toThrow(message);
  // Asked twice on purpose: the refusal must hold for later calls too, and not only for the one
  // that tried to open.
  await expect(second.getAll('messages')).rejects.toThrow(message);
  // The rows are still there for the right declaration.
  expect(await createTestDb({ name: first.name }).countAll('messages')).toBe(1);
});

test.each(['lost', 'damaged'])('a %s descriptor costs nothing', async kind => {
  // `notes` is declared first here but second in `grown`, so giving out tables by order of
  // declaration would connect `messages` with the wrong rows.
  const first = createTestDb({ mappings: { notes: [], ...MAPPINGS } });
  await first.set('messages', 'a', { seq: 1, mood: 'bold' });
  await first.set('drafts', 'd', { text: 'unsent' });
  await first.close();
  const key = `${DB_STORAGE_KEY}_${first.name}`;
  // Either no descriptor at all, or one cut off in the middle, which is not valid JSON. The layout
  // then has to be recovered from the database itself.
  await (kind === 'lost' ? storage.removeItem(key) : storage.setItem(key, '{"version":'));

  // Declared in another order, and grown.
  const second = createTestDb({ name: first.name, mappings: grown });
  expect(await second.get('messages', 'a')).toMatchObject({ seq: 1, mood: 'bold' });
  expect(await second.get('drafts', 'd')).toMatchObject({ text: 'unsent' });
});

test('a reset empties the database, tells who follows it and lets nobody in meanwhile', async () => {
  // Real waits in place of the zeros of the test kit, so that the reset lasts long enough for the
  // calls below to fall into it.
  const db = createTestDb({ settings: { resetWaits: [20, 20, 20] } });
  await db.set('messages', 'a', { seq: 1 });
  const counts: number[] = [];
  const release = db.listenerAllCount('messages', count => counts.push(count));
  await until(() => counts.length === 1);
  const reset = db.reset();
  // The flag may be set only some time after `reset` was called; without this wait the next calls
  // could still be let in.
  await until(() => db.db.closing);
  await expect(db.getFromDb('messages', 'a')).rejects.toThrow('Database closing...');
  await expect(db.reset()).rejects.toThrow('Database closing...');
  const late: number[] = [];
  const releaseLate = db.listenerAllCount('messages', count => late.push(count));
  await reset;
  // The early listener hears of the emptied collection. The late one, started during the reset, is
  // not refused but gets its first report, 0, by the time the reset is done.
  expect([counts, late]).toEqual([[1, 0], [0]]);
  release();
  releaseLate();
  expect(await db.getAll('messages')).toEqual([]);
  expect(keysOf([await db.set('messages', 'b', {})])).toEqual(['b']);
  expect((await getStoredDatabasesNamesMap())[db.name]).toBe(true);
});

test('a database that failed to open is tried again by the next who asks', async () => {
  let isBroken = true;
  // Keeps the real engine except for `open`, which looks at `isBroken` at each call, so that the
  // same handle can fail first and succeed later.
  const engine: Engine = {
    ...localSettings.engine,
    open: name => (isBroken ? Promise.reject(new Error('No file')) : localSettings.engine.open(name)),
  };
  const db = createTestDb({ settings: { engine } });
  await expect(db.set('notes', 'n', { n: 1 })).rejects.toThrow('No file');
  isBroken = false;
  // Works on the same `db` object, so a rejected opening must not be kept as the one that
  // everybody waits for.
  await db.set('notes', 'n', { n: 2 });
  expect(await db.get('notes', 'n')).toMatchObject({ n: 2 });
});
