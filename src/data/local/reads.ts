/** One-time reads of the row store. Those without "FromDb" answer from the kept results where they can. */
import { internalError } from '../../core/errors';
import type { Doc } from '../db/doc';
import { TABLE_DOC_ID } from '../db/localTables';
import { sanitizePath } from '../db/paths';
import type { QueryObj } from '../db/queryObj';
import { type Condition, Q } from './conditions';
import type { Connection } from './driver/types';
import { getPlace } from './places';
import { type Found, queryCountRunRows, queryRunRows, queryRunRowsIds, toFound } from './query';
import { countRows, fetchRows, fetchRowsById } from './rows';
import { getDocData, getRowId, isMarkedDeleted, isSameContent, type Place } from './table';
import { getMappedQueries } from './translate';
import type { DatabaseHandle } from './types';

/** Kept results lie under document ids and these, which no id can be. */
const ALL = '/';
/**
 * A query with the hash 42 is kept under "/42", which differs from the key of the whole
 * collection.
 */
const keyOf = (query: QueryObj) => `/${query.hashCode()}`;

/**
 * The connection is asked for after the place is known, as finding the place may take time and the
 * database may have been reopened meanwhile.
 */
const open = async (db: DatabaseHandle, path: string) => {
  const place = await getPlace(db, path);
  return { place, connection: (await db.getInstance()).connection };
};

const getDocs = (found: Found[]) => found.map(({ doc }) => doc);

/**
 * A row id can be formed only where the path names its collection in full. With a wildcard the
 * document id column is searched instead, and several rows may match one id.
 */
const fetchDocRows = (connection: Connection, place: Place, ids: string[]) => {
  if (place.wildcard) return fetchRows(connection, place, [Q.where(TABLE_DOC_ID, Q.oneOf(ids))]);
  const rowIds = ids.map(id => getRowId(place, id));
  return fetchRowsById(connection, place.table, rowIds);
};

/** Finds a row marked deleted too, as long as it is asked for by its whole path. */
export const getFromDb = async (db: DatabaseHandle, path: string, id: string): Promise<Doc | undefined> => {
  // Outside the catch below: a database that cannot be opened rejects the call, while a failed
  // fetch is reported and answered like a missing document.
  const { place, connection } = await open(db, path);
  const [row] = await fetchDocRows(connection, place, [id]).catch(error => {
    internalError(
      error,
      place.wildcard ? 'databaseApi getCollectionWildcardDoc' : 'databaseApi getCollectionDoc',
    );
    return [];
  });
  return row && getDocData(place, row);
};

/** Aligned with the ids, without rows marked deleted. */
export const findDocs = async (
  db: DatabaseHandle,
  path: string,
  ids: string[],
  last?: (Found | undefined)[],
) => {
  // Answers before the database is touched, so an empty list does not open it.
  if (!ids.length) return [];
  const { place, connection } = await open(db, path);
  const rows = await fetchDocRows(connection, place, ids);
  const live = rows.filter(row => !isMarkedDeleted(row));
  // Keyed by document key, since that is what the callers ask with, not by row id. Asked for a, x,
  // a with no x stored, the result is the entry of a, undefined, and the same entry again. If two
  // rows share a key under a wildcard, the later one counts.
  const found = new Map(toFound(place, live, last).map(entry => [entry.doc.key, entry]));
  return ids.map(id => found.get(id));
};

/** All rows of a collection, or those of a query. */
export const findRows = async (db: DatabaseHandle, path: string, query?: QueryObj, last?: Found[]) => {
  // Passing the last result on lets unchanged rows keep their entries, so a listener can tell by
  // identity what is new.
  const { place, connection } = await open(db, path);
  return queryRunRows(connection, place, query, last);
};

/**
 * Counts what findRows would return, but loads rows only if part of the query must run in memory.
 */
const countFound = async (db: DatabaseHandle, path: string, query?: QueryObj) => {
  const { place, connection } = await open(db, path);
  return queryCountRunRows(connection, place, query);
};

const idsOf = async (db: DatabaseHandle, path: string, query?: QueryObj) => {
  const { place, connection } = await open(db, path);
  return queryRunRowsIds(connection, place, query);
};

/**
 * The path is cleaned for the cache key, so different spellings of one path share a kept result;
 * getPlace cleans it again for the read.
 */
export const get = (db: DatabaseHandle, path: string, id: string) =>
  db.cacheListener.get<Doc | undefined>(sanitizePath(path), id, () => getFromDb(db, path, id));

/**
 * The reader may be given only some of the ids and must answer in their order, which findDocs does
 * by leaving undefined in the gaps. Unlike getFromDb, it leaves out rows marked deleted.
 */
export const bulkGet = async (db: DatabaseHandle, path: string, ids: string[]) => {
  const read = async (missing: string[]) => (await findDocs(db, path, missing)).map(found => found?.doc);
  return (await db.cacheListener.getMany(sanitizePath(path), ids, read)) as (Doc | undefined)[];
};

/**
 * Always reads the rows anew and builds new documents, as no last result is passed.
 */
export const getAllFromDb = async (db: DatabaseHandle, path: string) => getDocs(await findRows(db, path));
export const getAll = async (db: DatabaseHandle, path: string) =>
  copy(await db.cacheListener.get(sanitizePath(path), ALL, () => getAllFromDb(db, path)));
export const getAllIds = (db: DatabaseHandle, path: string) => idsOf(db, path);
export const countAllFromDb = (db: DatabaseHandle, path: string) => countFound(db, path);
/**
 * Counts are kept apart from lists, in a cache of their own, so the same key can serve both.
 */
export const countAll = (db: DatabaseHandle, path: string) =>
  db.cacheCountListener.get(sanitizePath(path), ALL, () => countAllFromDb(db, path));

export const queryFromDb = async (db: DatabaseHandle, query: QueryObj) =>
  getDocs(await findRows(db, query.getPath(), query));
/**
 * Kept by the hash of the query under its path, so two query objects with the same hash share one
 * result. The copy protects the list, not the documents in it, which stay shared.
 */
export const query = async (db: DatabaseHandle, query: QueryObj) =>
  copy(await db.cacheListener.get(sanitizePath(query.getPath()), keyOf(query), () => queryFromDb(db, query)));
export const queryIds = (db: DatabaseHandle, query: QueryObj) => idsOf(db, query.getPath(), query);
export const queryCountFromDb = (db: DatabaseHandle, query: QueryObj) =>
  countFound(db, query.getPath(), query);
export const queryCount = (db: DatabaseHandle, query: QueryObj) =>
  db.cacheCountListener.get(sanitizePath(query.getPath()), keyOf(query), () => queryCountFromDb(db, query));

/** Kept lists are shared, and callers may sort what they get. */
const copy = (docs: Doc[]) => [...docs];

/**
 * Turns the conditions of a caller into those for the table, by the fields the collection
 * declares. No part of them is left to run in memory.
 */
const native = (place: Place, conditions?: Condition[]) => getMappedQueries(place.table.declared, conditions);

/**
 * Compares by content where the other reads compare whole rows. A row whose sync status alone
 * changed keeps its old entry, so queryNativeListener sees the same list and does not report; the
 * kept entry then still holds the older row.
 */
export const findNative = async (
  db: DatabaseHandle,
  path: string,
  conditions?: Condition[],
  last?: Found[],
) => {
  const { place, connection } = await open(db, path);
  return toFound(place, await fetchRows(connection, place, native(place, conditions)), last, isSameContent);
};

export const queryNative = async (db: DatabaseHandle, path: string, conditions?: Condition[]) =>
  getDocs(await findNative(db, path, conditions));

/**
 * Uses the same conditions as findNative but counts in the database, without loading a row or
 * building a document.
 */
export const queryNativeCount = async (db: DatabaseHandle, path: string, conditions?: Condition[]) => {
  const { place, connection } = await open(db, path);
  return countRows(connection, place, native(place, conditions));
};
