/** SQLite in Node, for tests and measurements. No module of the app may import it. */
import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import Sqlite from 'better-sqlite3';
import { createQueue } from '../../../core/queue';
import { type Connection, type Engine, PRAGMAS, type SqlValue } from './types';

/** With the write-ahead log and its index. */
const FILES = ['', '-wal', '-shm'];

interface Listener {
  onNotice(notice?: object): void;
}

/** Keeps its databases in the folder; without one, in memory as long as the engine lives. */
export const createNodeEngine = (folder?: string): Engine => {
  if (folder) mkdirSync(folder, { recursive: true });
  const memory = new Map<string, Sqlite.Database>();
  const queues = new Map<string, ReturnType<typeof createQueue>>();
  const listeners = new Map<string, Set<Listener>>();
  const getDatabasePath = (name: string) => (folder ? join(folder, `${name}.db`) : ':memory:');

  const openFile = (name: string) => {
    const file = new Sqlite(getDatabasePath(name));
    file.pragma('journal_mode = wal');
    return file;
  };

  return {
    getDatabasePath,
    async open(name) {
      const file = folder ? openFile(name) : (memory.get(name) ?? new Sqlite(':memory:'));
      if (!folder) memory.set(name, file);
      const queue = queues.get(name) ?? createQueue();
      queues.set(name, queue);
      const others = listeners.get(name) ?? new Set<Listener>();
      listeners.set(name, others);
      return connect(file, queue, others, () => {
        if (folder) file.close();
      });
    },
    async deleteDatabase(name) {
      memory.delete(name);
      if (folder) for (const end of FILES) rmSync(getDatabasePath(name) + end, { force: true });
    },
    async rename(name, newName) {
      for (const end of FILES) {
        rmSync(getDatabasePath(newName) + end, { force: true });
        if (existsSync(getDatabasePath(name) + end))
          renameSync(getDatabasePath(name) + end, getDatabasePath(newName) + end);
      }
    },
  };
};

/** What tests get in place of the platform's engine. */
export const engine = createNodeEngine();

const connect = (
  file: Sqlite.Database,
  alone: Connection['alone'],
  listeners: Set<Listener>,
  close: () => void,
): Connection => {
  file.exec(PRAGMAS);
  const statements = new Map<string, Sqlite.Statement>();
  const prepare = (sql: string) => {
    const statement = statements.get(sql) ?? file.prepare(sql);
    statements.set(sql, statement);
    return statement;
  };
  const own = new Set<Listener>();
  return {
    async read(columns, rest, args = []) {
      return prepare(`select ${columns.join()} ${rest}`).raw().all(args) as SqlValue[][];
    },
    async write(list) {
      file.transaction(() => {
        for (const { sql, args = [] } of list) prepare(sql).run(args);
      })();
    },
    alone,
    // Connections of one engine stand for the tabs of a browser.
    tell(notice) {
      for (const listener of listeners) if (!own.has(listener)) listener.onNotice(structuredClone(notice));
    },
    listen(onNotice) {
      const listener = { onNotice };
      own.add(listener);
      listeners.add(listener);
    },
    close: () =>
      alone(async () => {
        for (const listener of own) listeners.delete(listener);
        close();
      }),
  };
};
