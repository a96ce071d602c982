/** The tables of a local database file and how they grow. Files on devices have this form. */
import isEqual from 'lodash/isEqual';
import omit from 'lodash/omit';
import { type Column, getBaseColumns } from '../db/columns';
import { FIELD_TYPE, MANAGER_COLLECTIONS, MANAGER_QUERIES, MANAGER_TABLES } from '../db/localTables';
import { getTableName } from '../db/paths';
import type { CollectionTableMap, Descriptor } from './descriptors';
import { type CollectionField, FIELD_KINDS, type GenericMappings, type KindCounts } from './fieldMappings';

export interface TableSchema {
  name: string;
  columns: Column[];
}

export interface Schema {
  version: number;
  tables: TableSchema[];
}

const text = (name: string, flags: Partial<Column> = {}): Column => ({ name, type: 'string', ...flags });
const time = (name: string, flags: Partial<Column> = {}): Column => ({ name, type: 'number', ...flags });
const isIndexed = true;
const isOptional = true;

export const MANAGERS: TableSchema[] = [
  {
    name: MANAGER_TABLES,
    columns: [
      text('name', { isIndexed }),
      text('generic_path', { isIndexed }),
      { name: 'index', type: 'number' },
      time('created_at'),
      time('updated_at'),
    ],
  },
  {
    name: MANAGER_COLLECTIONS,
    columns: [
      text('path', { isIndexed }),
      text('config', { isOptional }),
      time('created_at'),
      time('updated_at'),
      time('accessed_at'),
      time('last_sync_at', { isOptional }),
    ],
  },
  {
    name: MANAGER_QUERIES,
    columns: [
      text('path', { isIndexed }),
      text('hash', { isIndexed }),
      text('query', { isOptional }),
      text('ids', { isOptional }),
      time('created_at'),
      time('updated_at'),
      time('accessed_at'),
      time('last_sync_at', { isOptional }),
    ],
  },
];

const getKindColumns = (counts: KindCounts): Column[] =>
  FIELD_KINDS.flatMap(kind => {
    const [use, type] = kind.split('_') as ['var' | 'idx', 'string' | 'number' | 'boolean' | 'date'];
    return Array.from({ length: counts[kind] }, (_, index) => ({
      name: `${kind}_${index}`,
      type: type === 'date' ? 'number' : type,
      isIndexed: use === 'idx',
      isOptional,
    }));
  });

export const createSchema = (
  version: number | undefined,
  mappedTypeCounts: Record<string, KindCounts>,
  collectionTableMap: CollectionTableMap,
  tablesCount: number,
): Schema => {
  const mapped = Object.entries(mappedTypeCounts).map(([genericPath, counts]) => ({
    name: collectionTableMap[genericPath]!.table,
    columns: [...getBaseColumns(), ...getKindColumns(counts)],
  }));
  const taken = new Set(mapped.map(({ name }) => name));
  const names = new Set(Object.values(collectionTableMap).map(({ table }) => table));
  for (let index = 0; index < tablesCount; index++) names.add(getTableName(index));
  const others = [...names]
    .filter(name => !taken.has(name))
    .map(name => ({ name, columns: getBaseColumns() }));
  return { version: version ?? 1, tables: [...MANAGERS, ...mapped, ...others] };
};

const toColumn = ({ column, type, isIndexed = false }: CollectionField): Column => ({
  name: column,
  type: type === FIELD_TYPE.DATE ? 'number' : type === FIELD_TYPE.JSON ? 'string' : type,
  isIndexed,
  isOptional,
});

type Step =
  | { type: 'add_columns'; table: string; columns: Column[] }
  | { type: 'create_table'; table: string; columns: Column[] };

export interface MigrationsConfig {
  migrations: { toVersion: number; steps: Step[] }[];
  /** Generic path to table, of the collections that gain columns. */
  changedCollectionsMap: Record<string, string>;
}

const getNewFields = (genericPath: string, stored: CollectionField[], declared: CollectionField[]) => {
  const byName = new Map(declared.map(field => [field.name, field]));
  for (const field of stored) {
    const next = byName.get(field.name);
    const place = `${genericPath} -> ${field.name}`;
    if (!next) throw new Error(`Removing a mapped field is not possible! ${place}`);
    if (!isEqual(omit(field, 'column'), omit(next, 'column'))) {
      throw new Error(`Changing a mapped field is not possible! ${place}`);
    }
    byName.delete(field.name);
  }
  return [...byName.values()];
};

/** Nothing when the file is right as it is. Declarations only grow: another change fails. */
export const getMigrationsConfig = (
  descriptor: Partial<Descriptor> | undefined,
  mappings: GenericMappings,
  collectionTableMap: CollectionTableMap,
  tablesCount: number,
): MigrationsConfig | undefined => {
  const stored = descriptor?.mappings;
  if (!stored) return undefined;
  const steps: Step[] = [];
  const changedCollectionsMap: Record<string, string> = {};

  for (const genericPath of Object.keys(stored)) {
    if (!mappings[genericPath])
      throw new Error(`Removing a mapped collection is not possible! ${genericPath}`);
  }
  for (const [genericPath, fields] of Object.entries(mappings)) {
    const added = getNewFields(genericPath, stored[genericPath] ?? [], fields);
    if (!added.length) continue;
    const { table } = collectionTableMap[genericPath]!;
    changedCollectionsMap[genericPath] = table;
    steps.push({ type: 'add_columns', table, columns: added.map(toColumn) });
  }
  for (let index = descriptor.tablesCount ?? tablesCount; index < tablesCount; index++) {
    steps.push({ type: 'create_table', table: getTableName(index), columns: getBaseColumns() });
  }

  const toVersion = (descriptor.version ?? 0) + 1;
  return steps.length ? { migrations: [{ toVersion, steps }], changedCollectionsMap } : undefined;
};
