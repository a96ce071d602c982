/** The tables of a local database file and how they grow. Files on devices have this form. */
import isEqual from 'lodash/isEqual';
import omit from 'lodash/omit';
import { type Column, getBaseColumns } from '../db/columns';
import { MANAGER_COLLECTIONS, MANAGER_QUERIES, MANAGER_TABLES } from '../db/localTables';
import { getTableName } from '../db/paths';
import type { CollectionTableMap, Descriptor } from './descriptors';
import { type CollectionField, FIELD_KINDS, type GenericMappings, type KindCounts } from './fieldMappings';

interface TableSchema {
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

const gainsFields = (genericPath: string, stored: CollectionField[], declared: CollectionField[]) => {
  const byName = new Map(declared.map(field => [field.name, field]));
  for (const field of stored) {
    const next = byName.get(field.name);
    const place = `${genericPath} -> ${field.name}`;
    if (!next) throw new Error(`Removing a mapped field is not possible! ${place}`);
    if (!isEqual(omit(field, 'column'), omit(next, 'column'))) {
      throw new Error(`Changing a mapped field is not possible! ${place}`);
    }
  }
  return declared.length > stored.length;
};

/**
 * The collections that gain columns, by generic path; nothing when the schema is what it was. Declarations only grow:
 * another change fails.
 */
export const getMigrationsConfig = (
  descriptor: Partial<Descriptor> | undefined,
  mappings: GenericMappings,
  tablesCount: number,
): Set<string> | undefined => {
  const stored = descriptor?.mappings;
  if (!stored) return undefined;

  for (const genericPath of Object.keys(stored)) {
    if (!mappings[genericPath])
      throw new Error(`Removing a mapped collection is not possible! ${genericPath}`);
  }
  const changed = Object.entries(mappings).flatMap(([genericPath, fields]) =>
    gainsFields(genericPath, stored[genericPath] ?? [], fields) ? [genericPath] : [],
  );
  const hasMoreTables = tablesCount > (descriptor.tablesCount ?? tablesCount);
  return changed.length || hasMoreTables ? new Set(changed) : undefined;
};
