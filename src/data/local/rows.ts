/** Reads and writes rows of data tables: SQL, but no documents yet. */
import { COL_PARAM_PREFIX, TABLE_DOC_ID, TABLE_DOC_SYNC_STATUS } from '../db/localTables';
import { SYNC_STATUS } from '../db/vocabulary';
import { type Condition, Q, toSql } from './conditions';
import type { Connection, SqlValue, Statement } from './driver/types';
import { type Place, ROW_ID, type Row, type Table } from './table';

const quote = (columns: readonly string[]) => columns.map(column => `"${column}"`);

/** The rows of one collection share a table with those of its sisters; a wildcard stands for any parent. */
export const getCollectionQueries = ({ params, wildcard }: Place): Condition[] =>
  params.flatMap((param, index) => {
    const column = COL_PARAM_PREFIX + index;
    return wildcard && column in wildcard ? [] : [Q.where(column, Q.eq(param))];
  });

const IS_LIVE = Q.where(TABLE_DOC_SYNC_STATUS, Q.notEq(SYNC_STATUS.deleted));

const select = (place: Place, conditions: Condition[]) => {
  const { name, columns } = place.table;
  const { sql, args } = toSql([...getCollectionQueries(place), IS_LIVE, ...conditions], columns);
  return { from: `from ${name}${sql}`, args };
};

export const fetchRows = (
  connection: Connection,
  place: Place,
  conditions: Condition[] = [],
): Promise<Row[]> => {
  const { from, args } = select(place, conditions);
  return connection.read(quote(place.table.columns), from, args);
};

export const fetchIds = async (connection: Connection, place: Place, conditions: Condition[] = []) => {
  const { from, args } = select(place, conditions);
  return (await connection.read([TABLE_DOC_ID], from, args)).map(([id]) => id as string);
};

/** Of a selection with a limit: never more than that. */
export const countRows = async (connection: Connection, place: Place, conditions: Condition[] = []) => {
  const { from, args } = select(place, conditions);
  const [row] = await connection.read(['count(*)'], `from (select 1 ${from})`, args);
  return Number(row?.[0]);
};

/** Finds rows marked deleted too. */
export const fetchRowsById = (connection: Connection, table: Table, ids: string[]): Promise<Row[]> => {
  const which = ids.length === 1 ? '= ?' : 'in (select value from json_each(?))';
  const arg = ids.length === 1 ? (ids[0] as string) : JSON.stringify(ids);
  return connection.read(quote(table.columns), `from ${table.name} where ${ROW_ID} ${which}`, [arg]);
};

/**
 * One statement for any number of rows: few messages to the worker, and few calls into SQLite. Rows that exist take
 * only the columns named last, which spares the indexes of the others.
 */
export const putRows = (
  table: string,
  columns: readonly string[],
  rows: Row[],
  changed = columns,
): Statement => ({
  sql: `insert into ${table} (${quote(columns).join()}) select ${columns.map((_, at) => `value ->> ${at}`).join(', ')}
    from json_each(?) where true
    on conflict (${ROW_ID}) do update set ${changed.map(column => `"${column}" = excluded."${column}"`).join(', ')}`,
  args: [JSON.stringify(rows)],
});

export const removeRows = (table: string, ids: SqlValue[]): Statement => ({
  sql: `delete from ${table} where ${ROW_ID} in (select value from json_each(?))`,
  args: [JSON.stringify(ids)],
});

/**
 * Every row of the table, of all its collections and with those marked deleted, in portions. Where a portion cannot be
 * read, one by one up to the row that cannot.
 */
export async function* readChunks(
  { read }: Connection,
  table: Table,
  order: 'asc' | 'desc',
  portion: number,
) {
  let last: SqlValue | undefined;
  let size = portion;
  for (;;) {
    const where = last === undefined ? '' : `where rowid ${order === 'asc' ? '>' : '<'} ${last}`;
    const rest = `from ${table.name} ${where} order by rowid ${order} limit ${size}`;
    let rows: SqlValue[][];
    try {
      rows = await read(['rowid', ...quote(table.columns)], rest);
    } catch (error) {
      if (size === 1) throw error;
      size = 1;
      continue;
    }
    if (rows.length) yield rows.map(row => row.slice(1));
    if (rows.length < size) return;
    last = rows.at(-1)?.[0];
  }
}
