/** The writes that the row store offers. */

import type { Doc, DocData } from '../db/doc';
import { sanitizePath } from '../db/paths';
import type { QueryObj } from '../db/queryObj';
import { type SyncStatus, TYPE, type WriteType } from '../db/vocabulary';
import { commit, type Operation, type Options, store } from './commit';
import type { Connection } from './driver/types';
import { announce } from './notices';
import { getPlace } from './places';
import { queryRunRowsRaw } from './query';
import { fetchRows, putRows } from './rows';
import { getDocData, markDeleted, type Place, type Row, rawRow } from './table';
import { dbManager } from './tableRegistry';
import type { BatchOperation, DatabaseHandle } from './types';

/**
 * Sends one operation through commit as a list of one, so single and bulk writes share the same
 * path. The result is the document read back from the row that commit gives; when commit gives no
 * row, nothing is read and the result is empty.
 */
const write = async (db: DatabaseHandle, operation: Operation, options: Options) => {
  const [done] = await commit(db, [operation], options);
  return done?.row && getDocData(done.place, done.row);
};

export const set = (db: DatabaseHandle, path: string, id: string, data: DocData, status?: SyncStatus) =>
  write(db, { path, id, type: TYPE.SET, data }, { status }) as Promise<Doc>;
export const update = (db: DatabaseHandle, path: string, id: string, data: DocData, status?: SyncStatus) =>
  write(db, { path, id, type: TYPE.UPDATE, data }, { status }) as Promise<Doc>;
export const del = (db: DatabaseHandle, path: string, id: string) =>
  write(db, { path, id, type: TYPE.DELETE }, {});
export const delPermanently = (db: DatabaseHandle, path: string, id: string) =>
  write(db, { path, id, type: TYPE.DELETE }, { permanent: true });

type Keyed = DocData & { key: string };

/**
 * The id of each operation is the document's own key, and the data is passed on with the key still
 * in it.
 */
const toOperations = (path: string, type: WriteType, docs: Keyed[]) =>
  docs.map((data): Operation => ({ path, id: data.key, type, data }));

export const bulkSet = async (db: DatabaseHandle, path: string, docs: Keyed[], status?: SyncStatus) => {
  await commit(db, toOperations(path, TYPE.SET, docs), { status });
};
export const bulkUpdate = async (db: DatabaseHandle, path: string, patches: Keyed[], status?: SyncStatus) => {
  // Unlike the single update, this passes skipMissing, so commit can treat ids without a row
  // differently here.
  await commit(db, toOperations(path, TYPE.UPDATE, patches), { status, skipMissing: true });
};

/**
 * Completes with the ids as they were given, whether or not rows existed for them. The deletes
 * that search, further down, complete with the ids of the rows they found.
 */
const bulkDelWith = (permanent: boolean) => async (db: DatabaseHandle, path: string, ids: string[]) => {
  const operations = ids.map((id): Operation => ({ path, id, type: TYPE.DELETE }));
  await commit(db, operations, { permanent });
  return ids;
};
export const bulkDel = bulkDelWith(false);
export const bulkDelPermanently = bulkDelWith(true);

export const batch = async (
  db: DatabaseHandle,
  list: BatchOperation[],
  status?: SyncStatus,
  permanent?: boolean,
) => {
  // Paths are sanitized here because the refs come from the caller; the writes above take their
  // path as given. The status and the permanent flag hold for the whole list, so one call cannot
  // mix them.
  const operations = list.map(({ ref, type, data }) => ({
    path: sanitizePath(ref.colPath),
    id: ref.id,
    type,
    data,
  }));
  await commit(db, operations, { status, permanent });
};

/** Deletes what `find` finds, which no other write can change in between; completes with the document ids. */
const delFound = async (
  db: DatabaseHandle,
  path: string,
  permanent: boolean,
  find: (connection: Connection, place: Place) => Promise<Row[]>,
) => {
  const place = await getPlace(db, path);
  const { connection } = await db.getInstance();
  return connection.alone(async () => {
    const rows = await find(connection, place);
    // Each found row becomes a pair of what was there and what comes now. With permanent, now is
    // undefined and the row goes; otherwise the row marked by markDeleted takes its place. Two
    // rows found give two pairs in one store call.
    await store(
      db,
      connection,
      new Map([[place, rows.map(before => ({ before, now: permanent ? undefined : markDeleted(before) }))]]),
    );
    // Read from the rows as they were found, so the ids are known even when the rows themselves
    // are gone. When nothing was found the list is empty.
    return rows.map(row => getDocData(place, row).key);
  });
};

export const delAll = (db: DatabaseHandle, path: string) => delFound(db, path, false, fetchRows);

/** The next load of the collection brings all of it again, and not only what was saved since the last one. */
export const delAllPermanently = async (db: DatabaseHandle, path: string) => {
  // Cleared before the rows go. If the deletion then fails, the next load merely brings too much;
  // in the other order a failure could leave an empty collection with an old mark, and the
  // documents from before it would not come again.
  await dbManager.registerLatestCollectionSync(db, path, null);
  return delFound(db, path, true, fetchRows);
};

/**
 * The collection comes from the query itself. Its rows are searched on the same connection and in
 * the same turn as the deletion.
 */
const delQueryWith = (permanent: boolean) => (db: DatabaseHandle, query: QueryObj) =>
  delFound(db, query.getPath(), permanent, (connection, place) => queryRunRowsRaw(connection, place, query));
export const delQuery = delQueryWith(false);
export const delQueryPermanently = delQueryWith(true);

/** Rows given by their columns. */
export const rawInsert = async (db: DatabaseHandle, path: string, records: Record<string, unknown>[]) => {
  const place = await getPlace(db, path);
  const { connection } = await db.getInstance();
  const rows = records.map(record => rawRow(place.table, record));
  // The rows go straight to the connection, past commit and store, so no status or operation type
  // plays a part. That is also why announce is called here, and only once the write has succeeded.
  await connection.alone(() => connection.write([putRows(place.table.name, place.table.columns, rows)]));
  announce(db, connection, place.path);
};
