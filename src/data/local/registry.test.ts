/*
 * Runs whole databases on the Node engine, with their files in a temporary folder, to check what
 * holds across several of them: a logout, a close amid work, names registered at the same time,
 * and two connections to one file. The engine setting and the registry are shared by the module,
 * so the first is put back at the end and the second is cleared before the logout test counts on
 * its contents. Changes that arrive through listeners are awaited with `until`, since they come
 * some time after the write.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { store } from '../../core/store';
import { storage } from '../../platform/storage';
import { getStoredDatabasesNamesMap, setDatabase } from './descriptors';
import { createNodeEngine } from './driver/node';
import { closeLocalDbs, localDbRegistry, resetLocalDbs } from './registry';
import { localSettings } from './settings';
import { createTestDb, until } from './tests/kit';

const folder = mkdtempSync(join(tmpdir(), 'zund-registry-'));
const { engine } = localSettings;
// Has to happen before a test creates a database, as this is also the engine with which
// `resetLocalDbs` deletes files.
localSettings.engine = createNodeEngine(folder);
afterAll(() => {
  localSettings.engine = engine;
  rmSync(folder, { recursive: true });
});

test('a logout empties every database but those to skip, and deletes the files that nobody has open', async () => {
  localDbRegistry.reset();
  const [left, live, kept] = ['left', 'live', 'kept'].map(name => createTestDb({ name }));
  await Promise.all([left, live, kept].map(db => db!.set('notes', 'n', { n: 1 })));
  await closeLocalDbs();
  // From here on 'left' is known by its stored name alone, so the logout has to delete its file
  // instead of emptying a live database.
  localDbRegistry.rem('left');
  const loud = new Set<string>();
  live!.listener('notes', 'n', doc => loud.add(doc ? 'there' : 'gone'));
  // Without this wait the reset could empty the database before the listener had seen the
  // document.
  await until(() => loud.has('there'));

  await resetLocalDbs({ skip: ['kept'] });
  expect(loud).toEqual(new Set(['there', 'gone']));
  // 'live' is emptied in place, yet its stored name goes as well; just the skipped name stays.
  expect(await getStoredDatabasesNamesMap()).toEqual({ kept: true });
  expect(readdirSync(folder).some(file => file.startsWith('left'))).toBe(false);
  expect(store.getState().bundle.localBundles).toHaveProperty('left', undefined);
  expect(await kept!.get('notes', 'n')).toMatchObject({ n: 1 });
  expect(await live!.getAll('notes')).toEqual([]);
  expect(await live!.getVersion()).toBe(1);
});

test('what was begun before a database is closed is done', async () => {
  const db = createTestDb();
  const docs = Array.from({ length: 20 }, (_, i) => ({ key: `m${i}`, seq: i }));
  // Each pass closes the database a little later, after 0 to 29 microtasks, so that the close
  // meets the opening, the write and the read at different points.
  for (let turns = 0; turns < 30; turns++) {
    const writing = db.bulkSet('messages', docs);
    const reading = db.getAllFromDb('notes');
    for (let turn = 0; turn < turns; turn++) await Promise.resolve();
    await Promise.all([db.close(), writing, reading]);
    // Proves that all 20 documents were written despite the close, and clears them so that the
    // next pass cannot count old ones.
    expect(await db.delAllPermanently('messages')).toHaveLength(20);
  }
});

test('a full key-value storage keeps no database from opening', async () => {
  const isFull = vi.spyOn(storage, 'setItem').mockRejectedValue(new Error('QuotaExceededError'));
  const db = createTestDb();
  // The mock is taken back even when the write fails, or the tests after this one would meet the
  // full storage too.
  await db.set('notes', 'n', { n: 1 }).finally(() => isFull.mockRestore());
  await db.close();
  expect(await db.get('notes', 'n')).toMatchObject({ n: 1 });
});

test('databases that open at the same time are all registered', async () => {
  // If each call added its name to the same earlier map, the last one to store it would drop the
  // other two.
  await Promise.all(['a', 'b', 'c'].map(name => setDatabase(name)));
  expect(await getStoredDatabasesNamesMap()).toMatchObject({ a: true, b: true, c: true });
});

test('another connection to the same file hears of each write', async () => {
  const [one, two] = [createTestDb({ name: 'shared' }), createTestDb({ name: 'shared' })];
  await one.set('notes', 'n', { n: 1 });
  expect(await two.get('notes', 'n')).toMatchObject({ n: 1 });
  const heard: unknown[] = [];
  two.listener('notes', 'n', doc => heard.push(doc?.n));
  await until(() => heard.length === 1);
  await one.update('notes', 'n', { n: 2 });
  // Waiting after each write keeps two changes from being heard as one, which the exact list at
  // the end would not allow.
  await until(() => heard.length === 2);
  expect(await two.get('notes', 'n')).toMatchObject({ n: 2 });
  await one.reset();
  await until(() => heard.length === 3);
  // Who still follows it hears of the next user.
  await one.set('notes', 'n', { n: 3 });
  await until(() => heard.length === 4);
  await one.delPermanently('notes', 'n');
  await until(() => heard.length === 5);
  // In order: the first value, the update, the reset, the next user's write and the deletion.
  expect(heard).toEqual([1, 2, undefined, 3, undefined]);
  expect(await two.getAll('notes')).toEqual([]);
  await two.set('messages', 'm', { seq: 3 });
  expect(await one.get('messages', 'm')).toMatchObject({ seq: 3 });
});
