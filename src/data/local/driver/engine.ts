/** SQLite of the phone. */
import { File } from 'expo-file-system';
import {
  defaultDatabaseDirectory,
  deleteDatabaseAsync,
  openDatabaseAsync,
  type SQLiteDatabase,
} from 'expo-sqlite';
import { createQueue } from '../../../core/queue';
import { type Connection, type Engine, PRAGMAS, type SqlValue, selectAsText } from './types';

const fileOf = (name: string) => `${name}.db`;
const getDatabasePath = (name: string) => `${defaultDatabaseDirectory}/${fileOf(name)}`;

const connect = (database: SQLiteDatabase): Connection => {
  // A read in the midst of a transaction would see half of it: they share one connection.
  const inTurn = createQueue();
  const alone = createQueue();
  return {
    read: (columns, rest, args = []) =>
      inTurn(async () => {
        const rows = await database.getAllAsync<{ text: string }>(selectAsText(columns, rest), args);
        return JSON.parse(`[${rows.map(({ text }) => text).join()}]`) as SqlValue[][];
      }),
    write: statements =>
      inTurn(() =>
        database.withTransactionAsync(async () => {
          for (const { sql, args = [] } of statements) await database.runAsync(sql, args);
        }),
      ),
    alone,
    // There are no other tabs.
    tell: () => undefined,
    listen: () => undefined,
    close: () => alone(() => inTurn(() => database.closeAsync())),
  };
};

/** The write-ahead log belongs to the file: what it holds would be lost, or land in the next one. */
const PARTS = ['', '-wal', '-shm'];

export const engine: Engine = {
  getDatabasePath,
  async open(name) {
    const database = await openDatabaseAsync(fileOf(name));
    try {
      await database.execAsync(`pragma journal_mode = wal; ${PRAGMAS}`);
    } catch (error) {
      await database.closeAsync(); // a damaged file is moved away next
      throw error;
    }
    return connect(database);
  },
  async deleteDatabase(name) {
    if (new File(`file://${getDatabasePath(name)}`).exists) await deleteDatabaseAsync(fileOf(name));
  },
  async rename(name, newName) {
    for (const part of PARTS) {
      const from = new File(`file://${getDatabasePath(name)}${part}`);
      const to = new File(`file://${getDatabasePath(newName)}${part}`);
      if (to.exists) to.delete();
      if (from.exists) from.moveSync(to);
    }
  },
};
