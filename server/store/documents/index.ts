import type { Clock } from '../clock';
import { addTables, type Database } from '../database';
import { Fault, invalid } from './fault';
import { createIndexes, GROUP, INDEX_TABLES, prepareScans, type Row, readRow } from './indexes';
import { type Plan, planEverything, planQuery } from './plan';
import { lastName, matches, parentOf, type Query, sortBy, type StoredDocument } from './query';
import { sizeOf, type Value } from './value';
import { applyUpdate, checkCondition, type Write } from './write';

export interface Change {
  path: string;
  before?: StoredDocument;
  after?: StoredDocument;
}

export interface Commit {
  time: number;
  /** The commit before this one. */
  previous: number;
  changes: Change[];
}

export interface WriteResult {
  /** Missing for a removal. */
  updated?: number;
  transforms: Value[];
}

export interface CommitChecks {
  /** Called inside the transaction, before anything is written; throws to stop it. */
  first?: () => void;
  /** Called for each write with the document before and after it; throws to stop all of them. */
  each?: (write: Write, before: StoredDocument | undefined, after: StoredDocument | undefined) => void;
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
  /** All or nothing. It returns when the writes are on disk; watchers hear of them right after. */
  commit(writes: Write[], checks?: CommitChecks): { time: number; results: WriteResult[] };
  /** Returns the call that ends it. */
  watch(watcher: (commit: Commit) => void): () => void;
  /** The newest commit. */
  last(): number;
}

// A removed document keeps its row without fields, so that clients which were away can be told.
const TABLES = [
  `create table collections (id integer primary key, path text not null unique, name text not null);
   create index collectionsByName on collections (name);
   create table documents (
     id integer primary key, collection integer not null, path text not null unique,
     created integer not null, updated integer not null, fields text
   );
   create index documentsByTime on documents (updated, collection);
   ${INDEX_TABLES}`,
];

const MAX_SIZE = 1024 * 1024;

/** What lies below a path: "/" is directly followed by "0", so this range holds nothing else. */
const BELOW = "path > @path || '/' and path < @path || '0'";

export const createDocumentStore = (database: Database, clock: Clock): DocumentStore => {
  addTables(database, 'documents', TABLES);
  const indexes = createIndexes(database);
  const watchers = new Set<(commit: Commit) => void>();

  type StoredRow = Omit<Row, 'fields'> & { fields: string | null };
  const selectByPath = database.prepare<[string], StoredRow>('select * from documents where path = ?');
  const selectById = database.prepare<[number], StoredRow>('select * from documents where id = ?');
  const selectBelow = database.prepare<{ path: string }, Row>(
    `select * from documents where (@path = '' or ${BELOW}) and fields is not null`,
  );
  const selectCollection = database.prepare<[string], number>('select id from collections where path = ?').pluck();
  const selectCollectionsBelow = database
    .prepare<{ path: string }, string>(
      `select path from collections c where (@path = '' or ${BELOW}) and exists (
         select 1 from documents d where d.path > c.path || '/' and d.path < c.path || '0' and d.fields is not null
       )`,
    )
    .pluck();
  const insertCollection = database.prepare('insert into collections (path, name) values (?, ?)');
  const insertDocument = database.prepare(
    'insert into documents (collection, path, created, updated, fields) values (?, ?, ?, ?, ?)',
  );
  const updateDocument = database.prepare('update documents set created = ?, updated = ?, fields = ? where id = ?');
  const selectChanged = database.prepare<[number], number>('select id from documents where updated > ? order by updated').pluck();
  const selectChangedIn = (condition: string) =>
    database
      .prepare<[number, string], number>(
        `select id from documents where updated > ? and collection in (select id from collections where ${condition})`,
      )
      .pluck();
  const selectChangedInCollection = selectChangedIn('path = ?');
  const selectChangedInGroup = selectChangedIn('name = ?');
  const getScan = prepareScans(database);

  const get = (path: string): StoredDocument | undefined => {
    const row = selectByPath.get(path);
    return row?.fields ? readRow(row as Row) : undefined;
  };

  /** Where the answer lies; undefined when there can be none. */
  const locate = ({ collection = '', ...query }: Query) => {
    const path = query.parent ? `${query.parent}/${collection}` : collection;
    const scope = query.group ? GROUP : selectCollection.get(path);
    if (scope === undefined) return undefined;
    const find = (plan: Plan) => ({ plan, scope, index: indexes.find(collection, query.group, plan.parts) });
    const stretches = planQuery({ ...query, collection }).map(find);
    const isIndexed = stretches.every(({ index }) => index !== undefined);
    return { isIndexed, stretches: isIndexed ? stretches : [find(planEverything())] };
  };

  const run = (query: Query): StoredDocument[] => {
    const end = query.limit === undefined ? Infinity : query.offset + query.limit;
    const found = new Map<string, StoredDocument>();
    const take = (rows: Iterable<Row>, isExact: boolean, most: number) => {
      let count = 0;
      for (const row of rows) {
        const document = readRow(row);
        if (!isExact && !matches(query, document)) continue;
        found.set(document.path, document);
        if (++count >= most) return;
      }
    };
    if (end === 0) return [];
    const place = query.collection === undefined ? undefined : locate(query);
    if (query.collection === undefined) take(selectBelow.iterate({ path: query.parent }), false, Infinity);
    for (const { plan, scope, index = 0 } of place?.stretches ?? []) {
      const rows = getScan(plan).documents.iterate(index, scope, plan.from, plan.to);
      take(rows, plan.exact, place?.isIndexed ? end : Infinity);
    }
    const results = [...found.values()];
    if (!place?.isIndexed || place.stretches.length > 1) sortBy(query.order, results);
    return results.slice(query.offset, end);
  };

  /** Spares reading the documents where the index alone knows the answer. */
  const list = (query: Query): number[] => {
    const place = query.collection === undefined ? undefined : locate(query);
    const [only, ...others] = place?.stretches ?? [];
    if (!only?.plan.exact || others.length) return run(query).flatMap(({ path }) => selectByPath.get(path)?.id ?? []);
    const { plan, scope, index = 0 } = only;
    return getScan(plan).numbers.all(index, scope, plan.from, plan.to, query.limit ?? -1, query.offset);
  };

  const store = ({ path, before, after }: Change, time: number) => {
    const row = selectByPath.get(path);
    const collection = row?.collection ?? findCollection(parentOf(path));
    const fields = after ? JSON.stringify(after.fields) : null;
    if (after && fields && fields.length > MAX_SIZE && sizeOf(after.fields) > MAX_SIZE) {
      throw invalid(`Document '${path}' cannot be written because it exceeds the maximum allowed size of 1,048,576 bytes.`);
    }
    if (row) updateDocument.run(after?.created ?? row.created, time, fields, row.id);
    const id = row?.id ?? Number(insertDocument.run(collection, path, time, time, fields).lastInsertRowid);
    indexes.update(id, collection, before, after);
  };
  const findCollection = (path: string) =>
    selectCollection.get(path) ?? Number(insertCollection.run(path, lastName(path)).lastInsertRowid);

  /** Works the writes out one after the other, each on what the earlier ones left. */
  const settle = (writes: Write[], time: number, each: CommitChecks['each']) => {
    const changes = new Map<string, Change>();
    const results = writes.map((write): WriteResult => {
      const { path } = write;
      const change = changes.get(path) ?? { path, before: get(path) };
      const old = 'after' in change ? change.after : change.before;
      checkCondition(write, old);
      if (write.kind === 'verify') {
        each?.(write, old, old);
        return { updated: old?.updated, transforms: [] };
      }
      if (write.kind === 'delete') {
        each?.(write, old, undefined);
        changes.set(path, { ...change, after: undefined });
        return { transforms: [] };
      }
      const { fields, results } = applyUpdate(write, old?.fields, time);
      const after = { path, fields, created: old?.created ?? time, updated: time };
      each?.(write, old, after);
      changes.set(path, { ...change, after });
      return { updated: time, transforms: results };
    });
    return { results, changes: [...changes.values()].filter(({ before, after }) => before ?? after) };
  };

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
    get,
    run,
    list,
    load: id => {
      const row = selectById.get(id);
      return row && { path: row.path, document: row.fields ? readRow(row as Row) : undefined };
    },
    changedSince: (time, query) => {
      if (query?.collection === undefined) return selectChanged.all(time);
      if (query.group) return selectChangedInGroup.all(time, query.collection);
      return selectChangedInCollection.all(time, query.parent ? `${query.parent}/${query.collection}` : query.collection);
    },
    collections: parent => {
      const depth = parent ? parent.split('/').length : 0;
      const names = selectCollectionsBelow.all({ path: parent }).map(path => path.split('/')[depth] ?? '');
      return [...new Set(names)].sort();
    },
    commit: (writes, checks = {}) => {
      let commit: Commit | undefined;
      try {
        const results = database
          .transaction(() => {
            checks.first?.();
            const previous = clock.last();
            const time = clock.next();
            const settled = settle(writes, time, checks.each);
            for (const change of settled.changes) store(change, time);
            commit = { time, previous, changes: settled.changes };
            return settled.results;
          })
          .immediate();
        const done = commit;
        if (!done) throw new Fault('INTERNAL', 'The commit has no time');
        queueMicrotask(() => tell(done));
        return { time: done.time, results };
      } catch (error) {
        indexes.forget();
        throw error;
      }
    },
    watch: watcher => {
      watchers.add(watcher);
      return () => watchers.delete(watcher);
    },
    last: () => clock.last(),
  };
};
