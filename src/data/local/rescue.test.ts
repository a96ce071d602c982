/*
 * Fills a database, closes it, ruins chosen bytes or tables of its file from outside, and opens it
 * again under the same name to see what comes back. Which page is hit decides the case: one needed
 * for opening, the very first, or one in the midst of the rows. The file has to be closed before
 * it is damaged, which is why `fill` closes it and hands back its name and path.
 */
import { closeSync, mkdtempSync, openSync, readFileSync, rmSync, writeSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Sqlite from 'better-sqlite3';
import { afterAll, expect, test } from 'vitest';
import { createNodeEngine } from './driver/node';
import { createTestDb } from './tests/kit';

const folder = mkdtempSync(join(tmpdir(), 'zund-rescue-'));
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * Has to equal the page size of the files, since both the place of the damage and a size check
 * rest on it.
 */
const PAGE = 4096;

/** Writes rubbish over the head of one page. */
const damage = (path: string, page = 1) => {
  const rubbish = Buffer.alloc(100, 0xff);
  const file = openSync(path, 'r+');
  // SQLite counts pages from 1, so page 3 begins at byte 8192. Page 1 begins with the file header,
  // which the 100 bytes cover exactly.
  writeSync(file, rubbish, 0, rubbish.length, (page - 1) * PAGE);
  closeSync(file);
};

const findPage = (path: string, sql: string) => {
  const file = new Sqlite(path, { readonly: true });
  const page = file.prepare(sql).pluck().get() as number;
  file.close();
  return page;
};

const open = (name?: string) =>
  createTestDb({
    ...(name && { name }),
    settings: { engine: createNodeEngine(folder) },
    rescue: { messages: ({ status }) => status === 'unsent', 'drafts/*/texts': () => true },
  });

const fill = async () => {
  const db = open();
  const rows = Array.from({ length: 500 }, (_, i) => ({
    key: `m${i}`,
    seq: i,
    status: i % 100 ? 'sent' : 'unsent',
  }));
  // `i % 100` is 0 for 0, 100, 200, 300 and 400, so five of the 500 rows are unsent and worth
  // rescuing.
  await db.bulkSet('messages', rows, 'synced');
  await db.set('drafts/c1/texts', 'd', { text: 'half a sen' });
  await db.close();
  return db;
};

test('a file that does not open is set aside and built anew, with what existed only there', async () => {
  const { name, path } = await fill();
  // Hits the root page of `_tables` and leaves the pages of the data tables as they were, so their
  // rows can still be read.
  damage(path, findPage(path, `select rootpage from sqlite_master where name = '_tables'`));
  const db = open(name);
  expect((await db.getAll('messages')).map(({ seq }) => seq)).toEqual([0, 100, 200, 300, 400]);
  // The draft was written without a status of its own, and the 'created' it got then survives the
  // move into the new file.
  expect(await db.get('drafts/c1/texts', 'd')).toMatchObject({ text: 'half a sen', _syncStatus: 'created' });
  expect(readFileSync(join(folder, `${name}-damaged.db`)).length).toBeGreaterThan(PAGE);
  await db.reset();
  expect(() => readFileSync(join(folder, `${name}-damaged.db`))).toThrow();
});

test('one that is no database at all only starts again', async () => {
  const { name, path } = await fill();
  damage(path);
  const db = open(name);
  // With the header gone the search fails as well, so nothing is restored and the count is 0, not
  // 5.
  expect(await db.countAll('messages')).toBe(0);
  expect(await db.set('messages', 'm', { seq: 1 })).toMatchObject({ seq: 1 });
});

test('damage that shows itself later is mended under the open app', async () => {
  const { name, path } = await fill();
  // A page below the root of the table: the database still opens, and the rows before and behind
  // it can be reached from both ends.
  damage(path, findPage(path, `select pageno from dbstat where name = 'data00' and path like '/003/'`));
  const db = open(name);
  // The read that meets the damage still fails; the one after it finds the rebuilt database.
  await expect(db.getAll('messages')).rejects.toThrow('malformed');
  expect((await db.getAll('messages')).map(({ seq }) => seq)).toEqual([0, 100, 200, 300, 400]);
  expect(await db.countAll('drafts/c1/texts')).toBe(1);
});

test('a database that is emptied from outside under the open app makes its tables again', async () => {
  const { name, path } = await fill();
  const db = open(name);
  expect(await db.countAll('messages')).toBe(500);
  // A second connection drops the table, so the open database learns of it only when a statement
  // fails.
  const file = new Sqlite(path);
  file.exec('drop table data00');
  file.close();
  await expect(db.getAllFromDb('messages')).rejects.toThrow('no such table');
  expect(await db.set('messages', 'm', { seq: 1 })).toMatchObject({ seq: 1 });
});

test('a logout leaves nothing of a damaged file to the next user', async () => {
  const { name, path } = await fill();
  damage(path, findPage(path, `select pageno from dbstat where name = 'data00' and path like '/003/'`));
  const db = open(name);
  await db.reset();
  // Empty, not the five unsent rows: a reset must not rescue anything.
  expect(await db.getAll('messages')).toEqual([]);
});
