import Sqlite from 'better-sqlite3';
import type { Clock } from '../clock';
import { addTables, type Database } from '../database';
import { Fault } from './fault';
import { createIndexes, INDEX_TABLES } from './indexes';
import type { Query, StoredDocument } from './query';
import { createRows, DOCUMENT_TABLES } from './rows';
import { createSearch } from './search';
import { type Change, settleWrites, type Write, type WriteCheck, type WriteResult } from './write';

export interface Commit {
  time: number;
  /** The commit before this one. */
  previous: number;
  changes: Change[];
}

export interface DocumentStore {
  get(path: string): StoredDocument | undefined;
  run(query: Query): StoredDocument[];
  /** The results as numbers for `load`: a large result need not be in memory at once. */
  list(query: Query): number[];
  /** A document that was removed has only its path. */
  load(id: number): { path: string; document?: StoredDocument } | undefined;
  /** Numbers of all that was written or removed after the time; with a query only in its collections. */
  changedSince(time: number, query?: Query): number[];
  /** Names of the collections below a document, or of those at the root. */
  collections(parent: string): string[];
  /**
   * All or nothing. It returns when the writes are on disk; watchers hear of them right after.
   * `first` is called before anything is written, in the same transaction, and throws to stop it. `then` hears what the
   * writes change and gives more of them, which nobody checks.
   */
  commit(
    writes: Write[],
    checks?: { first?: () => void; each?: WriteCheck; then?: (changes: Change[]) => Write[] },
  ): { time: number; results: WriteResult[] };
  /** Returns the call that ends it. */
  watch(watcher: (commit: Commit) => void): () => void;
  /** The time of the newest commit. */
  last(): number;
}

export const createDocumentStore = (database: Database, clock: Clock): DocumentStore => {
  addTables(database, 'documents', [`${DOCUMENT_TABLES}; ${INDEX_TABLES}`]);
  const rows = createRows(database);
  const indexes = createIndexes(database);
  const { run, list } = createSearch(database, rows, indexes);
  const watchers = new Set<(commit: Commit) => void>();

  const tell = (commit: Commit) => {
    for (const watcher of watchers) {
      try {
        watcher(commit);
      } catch (error) {
        console.error('A watcher of the documents failed', error);
      }
    }
  };

  return {
    get: rows.get,
    run,
    list,
    load: rows.load,
    changedSince: rows.changedSince,
    collections: rows.collections,
    commit: (writes, { first, each, then } = {}) => {
      const store = database.transaction(() => {
        first?.();
        const previous = clock.last();
        const time = clock.next();
        const { results, ...asked } = settleWrites(writes, time, rows.get, each);
        const added = then?.(asked.changes) ?? [];
        const { changes } = added.length ? settleWrites([...writes, ...added], time, rows.get) : asked;
        for (const { path, before, after } of changes) {
          const { id, collection } = rows.put(path, after, time);
          indexes.update(id, collection, before, after);
        }
        return { results, commit: { time, previous, changes } };
      });
      try {
        const { results, commit } = store.immediate();
        queueMicrotask(() => tell(commit));
        return { time: commit.time, results };
      } catch (error) {
        indexes.forget();
        throw isPassing(error)
          ? new Fault('UNAVAILABLE', 'The data file cannot be written at the moment.')
          : error;
      }
    },
    watch: watcher => {
      watchers.add(watcher);
      return () => watchers.delete(watcher);
    },
    last: () => clock.last(),
  };
};

/** A full disk or a busy file is not the writer's fault: the client keeps the write and tries again. */
const isPassing = (error: unknown) =>
  error instanceof Sqlite.SqliteError &&
  /^SQLITE_(BUSY|FULL|IOERR|LOCKED|READONLY|CANTOPEN)/.test(error.code);
