/** The manager tables: which table holds which collections, how far each was loaded, what each query last found. */
import { createGroups } from '../../core/queue';
import {
  MANAGER_COLLECTIONS,
  MANAGER_QUERIES,
  MANAGER_TABLES,
  TABLE_DOC_ACCESSED_AT,
  TABLE_DOC_LAST_SYNC_AT,
} from '../db/localTables';
import { getTableName, sanitizePath } from '../db/paths';
import type { QueryObj } from '../db/queryObj';
import { SYNC_STATUS } from '../db/vocabulary';
import { type CollectionTableMap, setDatabaseCollectionTable } from './descriptors';
import type { Connection, SqlValue, Statement } from './driver/types';
import type { Database } from './open';
import { getTableStatements } from './sqlSchema';
import type { DatabaseHandle } from './types';

export interface TableRow {
  name: string;
  genericPath: string;
  index: number;
  dbCreatedAt: Date;
  dbUpdatedAt: Date;
}

/** Writes the given columns and leaves the others of an existing row alone. */
const put = (table: string, id: string, values: Record<string, SqlValue>): Statement => {
  const now = Date.now();
  const row = { id, _status: SYNC_STATUS.created, created_at: now, updated_at: now, ...values };
  const names = Object.keys(row).map(name => `"${name}"`);
  const changed = ['updated_at', ...Object.keys(values)].map(name => `"${name}" = excluded."${name}"`);
  return {
    sql: `insert into ${table} (${names.join(', ')}) values (${names.map(() => '?').join(', ')})
      on conflict (id) do update set ${changed.join(', ')}`,
    args: Object.values(row),
  };
};

const readTables = async ({ read }: Pick<Connection, 'read'>): Promise<TableRow[]> => {
  const columns = ['name', 'generic_path', '"index"', 'created_at', 'updated_at'];
  const rows = await read(columns, `from ${MANAGER_TABLES} order by "index"`);
  return rows.map(([name, genericPath, index, created, updated]) => ({
    name: String(name),
    genericPath: String(genericPath),
    index: Number(index),
    dbCreatedAt: new Date(Number(created)),
    dbUpdatedAt: new Date(Number(updated)),
  }));
};

/** Which collection has which table; nothing before the first opening has ended. */
export const readTableMap = async (connection: Connection): Promise<CollectionTableMap | undefined> => {
  const tables = await readTables(connection);
  if (!tables.length) return undefined;
  return Object.fromEntries(
    tables.map(({ genericPath, name, index }) => [genericPath, { table: name, index }]),
  );
};

const putTable = (genericPath: string, table: string, index: number) =>
  put(MANAGER_TABLES, genericPath, { name: table, generic_path: genericPath, index });

/** The first free table, or one more where the file has none left. Call it alone: another tab may ask for the same. */
export const assignTable = async (database: string, connection: Connection, genericPath: string) => {
  const tables = await readTables(connection);
  const known = tables.find(table => table.genericPath === genericPath);
  if (known) return known.name;
  const taken = new Set(tables.map(({ index }) => index));
  let index = 0;
  while (taken.has(index)) index++;
  const name = getTableName(index);
  await connection.write([...getTableStatements(name), putTable(genericPath, name, index)]);
  await setDatabaseCollectionTable(database, genericPath, name, index);
  return name;
};

const connect = async (db: DatabaseHandle) => (await db.getInstance()).connection;

const putAlone = createGroups(async (db: DatabaseHandle, statements: Statement[]) => {
  const connection = await connect(db);
  await connection.alone(() => connection.write(statements));
});

const queryId = (query: QueryObj) => `${query.getPath()} ${query.hashCode()}`;

const readValue = async (db: DatabaseHandle, table: string, id: string, column: string) => {
  const [row] = await (await connect(db)).read([column], `from ${table} where id = ?`, [id]);
  return row?.[0] ?? undefined;
};

const toDate = (value?: SqlValue) => (value === undefined ? undefined : new Date(Number(value)));

const toTime = (marker: Date | number | undefined | null) =>
  marker === undefined || marker === null ? null : new Date(marker).getTime();

export const dbManager = {
  async getTableByPath(db: DatabaseHandle, genericPath: string) {
    return (await dbManager.getAllDbTables(db)).find(table => table.genericPath === genericPath);
  },

  async registerNewTable(db: DatabaseHandle, genericPath: string) {
    const connection = await connect(db);
    return connection.alone(() => assignTable(db.name, connection, genericPath));
  },

  getAllDbTables: async (db: DatabaseHandle) => readTables(await connect(db)),

  initializeTables: ({ connection }: Pick<Database, 'connection'>, map: CollectionTableMap) =>
    connection.write(
      Object.entries(map).map(([genericPath, { table, index }]) => putTable(genericPath, table, index)),
    ),

  /** For later tidying: a fresh note stands, so that a start of the app writes nothing. */
  async registerCollectionAccess(db: DatabaseHandle, path: string, date: Date) {
    const noted = await readValue(db, MANAGER_COLLECTIONS, path, TABLE_DOC_ACCESSED_AT);
    if (date.getTime() - Number(noted ?? 0) < db.settings.accessNoteInterval) return;
    await putAlone(db, put(MANAGER_COLLECTIONS, path, { path, accessed_at: date.getTime() }));
  },

  /** The time up to which the collection was loaded: the next load asks for what was saved after it. */
  getLatestCollectionSync: async (db: DatabaseHandle, path: string) =>
    toDate(await readValue(db, MANAGER_COLLECTIONS, sanitizePath(path), TABLE_DOC_LAST_SYNC_AT)),
  registerLatestCollectionSync: (db: DatabaseHandle, path: string, savedAt?: Date | number | null) => {
    const id = sanitizePath(path);
    return putAlone(db, put(MANAGER_COLLECTIONS, id, { path: id, last_sync_at: toTime(savedAt) }));
  },

  getLatestQuerySync: async (db: DatabaseHandle, query: QueryObj) =>
    toDate(await readValue(db, MANAGER_QUERIES, queryId(query), TABLE_DOC_LAST_SYNC_AT)),
  registerLatestQuerySync: (db: DatabaseHandle, query: QueryObj, savedAt?: Date | number | null) =>
    putAlone(db, putQuery(query, { last_sync_at: toTime(savedAt) })),

  /** The documents that the query last found at the server. */
  async getQueryIds(db: DatabaseHandle, query: QueryObj) {
    const ids = await readValue(db, MANAGER_QUERIES, queryId(query), 'ids');
    return ids === undefined ? undefined : (JSON.parse(String(ids)) as string[]);
  },
  registerQueryIds: (db: DatabaseHandle, query: QueryObj, ids: string[]) =>
    putAlone(db, putQuery(query, { ids: JSON.stringify(ids) })),
};

const putQuery = (query: QueryObj, values: Record<string, SqlValue>) =>
  put(MANAGER_QUERIES, queryId(query), {
    path: query.getPath(),
    hash: query.hashCode(),
    query: query.toString(),
    ...values,
  });
