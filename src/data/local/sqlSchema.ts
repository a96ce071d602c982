/** Brings a file to its schema. What a file lacks is read from the file itself: descriptors may be lost or old. */
import { type Column, getBaseColumns } from '../db/columns';
import { COL_PARAM_PREFIX } from '../db/localTables';
import type { Connection, Statement } from './driver/types';
import type { Schema } from './schema';

const TYPES: Record<Column['type'], string> = { string: 'text', number: 'numeric', boolean: 'integer' };

const define = ({ name, type, isOptional }: Column) =>
  `"${name}" ${TYPES[type]}${isOptional ? '' : ` not null default ${type === 'string' ? "''" : '0'}`}`;

/** An index on a yes or no finds half of the table; without one, SQLite cannot choose it over a better one. */
const getIndexes = (table: string, columns: Column[]) =>
  columns
    .filter(({ type, isIndexed }) => isIndexed && type !== 'boolean')
    .map(({ name }) => {
      // Most collections leave most of their parameter columns empty: no place in the index for those rows.
      const where = name.startsWith(COL_PARAM_PREFIX) ? ` where "${name}" is not null` : '';
      return {
        name: `${table}_${name}`,
        sql: `create index if not exists "${table}_${name}" on ${table} ("${name}")${where}`,
      };
    });

const createTable = (table: string, columns: Column[]): Statement => ({
  sql: `create table if not exists ${table} (id text primary key not null, _status text not null, ${columns.map(define).join(', ')})`,
});

/** Of a data table that takes its first collection. */
export const getTableStatements = (table: string): Statement[] => [
  createTable(table, getBaseColumns()),
  ...getIndexes(table, getBaseColumns()).map(({ sql }) => ({ sql })),
];

/**
 * Without figures about its tables SQLite picks any index that fits: for the unread messages of one chat the one of all
 * unread messages. Tables that have not grown much cost nothing here.
 */
export const MEASURE_TABLES: Statement = { sql: 'pragma optimize = 0x10012' };

export interface Layout {
  version: number;
  /** Table to the names of its columns. */
  tables: Map<string, Set<string>>;
  indexes: Set<string>;
}

export const readLayout = async ({ read }: Pick<Connection, 'read'>): Promise<Layout> => {
  // A row for each column would take a good part of the app's start.
  const [tables, version, indexes] = await Promise.all([
    read(
      ['m.name', '(select group_concat(name) from pragma_table_info(m.name))'],
      `from sqlite_master m where m.type = 'table'`,
    ),
    read(['user_version'], 'from pragma_user_version'),
    read(['name'], `from sqlite_master where type = 'index'`),
  ]);
  return {
    version: Number(version[0]?.[0]),
    tables: new Map(tables.map(([table, columns]) => [String(table), new Set(String(columns).split(','))])),
    indexes: new Set(indexes.map(([name]) => String(name))),
  };
};

/**
 * With the tables that gained columns: their rows hold those fields in their text still. Tables that no collection uses
 * yet get no indexes: each would make every opening slower.
 */
export const getSchemaStatements = (
  layout: Layout,
  { version, tables }: Schema,
  isUsed: (table: string) => boolean,
) => {
  const statements: Statement[] = [];
  const grown = new Set<string>();
  for (const { name, columns } of tables) {
    const known = layout.tables.get(name);
    const missing = known ? columns.filter(column => !known.has(column.name)) : [];
    if (!known) statements.push(createTable(name, columns));
    if (missing.length) grown.add(name);
    for (const column of missing)
      statements.push({ sql: `alter table ${name} add column ${define(column)}` });
    if (!isUsed(name)) continue;
    for (const index of getIndexes(name, columns)) {
      if (!layout.indexes.has(index.name)) statements.push({ sql: index.sql });
    }
  }
  if (layout.version !== version) statements.push({ sql: `pragma user_version = ${version}` });
  return { statements, grown };
};

/** Marks the indexes over several columns, which come and go with their declarations. */
const JOINT = 'joint_';

export const getJointIndexStatements = (
  layout: Layout,
  wanted: { table: string; columns: string[] }[],
): Statement[] => {
  const byName = new Map(wanted.map(index => [[JOINT + index.table, ...index.columns].join('_'), index]));
  const old = [...layout.indexes].filter(name => name.startsWith(JOINT) && !byName.has(name));
  const missing = [...byName].filter(([name]) => !layout.indexes.has(name));
  return [
    ...old.map(name => ({ sql: `drop index if exists "${name}"` })),
    ...missing.map(([name, { table, columns }]) => ({
      sql: `create index if not exists "${name}" on ${table} (${columns.map(column => `"${column}"`).join(', ')})`,
    })),
  ];
};

/** The tables stay, with nothing in them; the file counts as a new one. */
export const getEmptyStatements = (layout: Layout): Statement[] => [
  ...[...layout.tables.keys()]
    .filter(name => !name.startsWith('sqlite_'))
    .map(name => ({ sql: `delete from ${name}` })),
  { sql: 'pragma user_version = 0' },
];
