import { existsSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Sqlite from 'better-sqlite3';
import { afterAll, expect, test, vi } from 'vitest';
import { queryObj } from '../../db/queryObj';
import { FieldValue } from '../../db/vocabulary';
import { createTestDb } from '../tests/kit';
import type { Engine } from './types';

// The phone's engine over SQLite in Node: its native half is the only thing that differs.

const folder = mkdtempSync(join(tmpdir(), 'zund-phone-'));
afterAll(() => rmSync(folder, { recursive: true }));

vi.mock('expo-sqlite', () => {
  const connect = (file: Sqlite.Database) => ({
    execAsync: async (sql: string) => void file.exec(sql),
    getAllAsync: async (sql: string, args: unknown[]) => file.prepare(sql).all(args),
    runAsync: async (sql: string, args: unknown[]) => void file.prepare(sql).run(args),
    closeAsync: async () => void file.close(),
    withTransactionAsync: async (task: () => Promise<void>) => {
      file.exec('begin');
      try {
        await task();
        file.exec('commit');
      } catch (error) {
        file.exec('rollback');
        throw error;
      }
    },
  });
  return {
    defaultDatabaseDirectory: folder,
    openDatabaseAsync: async (name: string) => connect(new Sqlite(join(folder, name))),
    deleteDatabaseAsync: async (name: string) => rmSync(join(folder, name)),
  };
});
vi.mock('expo-file-system', () => ({
  File: class {
    path: string;
    constructor(uri: string) {
      this.path = uri.replace('file://', '');
    }
    get exists() {
      return existsSync(this.path);
    }
    delete() {
      rmSync(this.path);
    }
    moveSync(to: { path: string }) {
      renameSync(this.path, to.path);
    }
  },
}));

// By its whole name, else the browser's twin is found.
const phone = './engine.ts';
const { engine } = (await import(phone)) as { engine: Engine };

test('reads, writes, failed writes and a file that is set aside', async () => {
  const db = createTestDb({ settings: { engine }, rescue: { messages: () => true } });
  await db.bulkSet('messages', [{ key: 'a', seq: 0, text: 'é "x", 🎲' }, { key: 'b' }]);
  const writes = Array.from({ length: 10 }, () =>
    db.update('messages', 'a', { seq: FieldValue.increment(1) }),
  );
  const counts = await Promise.all(writes.map(() => db.countAllFromDb('messages')));
  await Promise.all(writes);
  expect(counts).toEqual(counts.map(() => 2));
  expect(await db.query(queryObj('messages').where('seq', '==', 10))).toMatchObject([{ text: 'é "x", 🎲' }]);

  const { connection } = await db.getInstance();
  await expect(connection.write([{ sql: 'delete from data00' }, { sql: 'nonsense' }])).rejects.toThrow(
    'syntax',
  );
  expect(await db.countAllFromDb('messages')).toBe(2);

  await db.close();
  await engine.rename(db.name, 'aside');
  expect(await db.countAll('messages')).toBe(0);
  expect(existsSync(engine.getDatabasePath('aside'))).toBe(true);
  await engine.deleteDatabase('aside');
  await engine.deleteDatabase('aside');
  expect(existsSync(engine.getDatabasePath('aside'))).toBe(false);
});
