/** Finds the table of a collection: once for each shape of path, until the database is closed or reset. */
import { getGenericPath, sanitizePath } from '../db/paths';
import { describeTable, locate, type Place, type Table } from './table';
import { dbManager } from './tableRegistry';
import type { DatabaseHandle } from './types';

/** Database name to generic path to table. */
const lookups = new Map<string, Map<string, Promise<Table>>>();

/**
 * Tries the cheapest source first: the tables known at opening, then what the manager has on
 * record, which covers a table added since. Only when both have none is a new table registered.
 */
const getDbTable = async (db: DatabaseHandle, genericPath: string) => {
  const { getCollectionFields, tables } = await db.getInstance();
  const name =
    tables[genericPath]?.table ??
    (await dbManager.getTableByPath(db, genericPath))?.name ??
    (await dbManager.registerNewTable(db, genericPath));
  return describeTable(name, getCollectionFields(genericPath));
};

/**
 * Keeps the promise, not the table, so callers that come at the same moment share one lookup and a
 * new collection is not registered twice by them.
 */
const getTable = (db: DatabaseHandle, genericPath: string) => {
  let tables = lookups.get(db.name);
  if (!tables) lookups.set(db.name, (tables = new Map()));
  let table = tables.get(genericPath);
  if (!table) {
    table = getDbTable(db, genericPath);
    tables.set(genericPath, table);
    // This branch only removes the failed lookup so that the next call tries again; the caller
    // still sees the rejection through the returned promise.
    table.catch(() => tables.delete(genericPath));
  }
  return table;
};

/**
 * The time is noted before the write, so a failed write is not repeated within the interval
 * either.
 */
const registerPathAccess = (db: DatabaseHandle, path: string) => {
  const now = Date.now();
  const noted = db.pathConfigCache.get(path);
  if (noted !== undefined && now - noted < db.settings.accessNoteInterval) return;
  db.pathConfigCache.set(path, now);
  // A note for later tidying: nothing depends on it.
  dbManager.registerCollectionAccess(db, path, new Date(now)).catch(() => undefined);
};

/**
 * Must look for the lookup before getTable creates it, and without an await between the two.
 * Otherwise two simultaneous calls could both count as the first.
 */
export const getPlace = async (db: DatabaseHandle, path: string): Promise<Place> => {
  await db.getInstance();
  const collection = sanitizePath(path);
  const isFirst = !lookups.get(db.name)?.has(getGenericPath(collection));
  const table = await getTable(db, getGenericPath(collection));
  if (isFirst) registerPathAccess(db, collection);
  return locate(collection, table);
};

/**
 * Drops the lookups of this database alone. The cleared access times let the next first use be
 * noted at once.
 */
export const prepare = (db: Pick<DatabaseHandle, 'name' | 'pathConfigCache'>) => {
  lookups.delete(db.name);
  db.pathConfigCache.clear();
};

export const resetInitListeners = () => lookups.clear();
