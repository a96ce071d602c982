/** Opens a local database: its file, its tables as declared, its descriptor. */
import { internalError } from '../../core/errors';
import { COL_PARAM_PREFIX, DEFAULT_TABLES_COUNT, MANAGER_TABLES } from '../db/localTables';
import { getGenericPath, getPathParams, getTableName } from '../db/paths';
import {
  type CollectionTableMap,
  type Descriptor,
  getDatabase,
  markDamaged,
  setDatabase,
} from './descriptors';
import { type Connection, DamagedFileError, isDamage } from './driver/types';
import {
  createFieldLookup,
  createFieldMappings,
  type GenericMappings,
  type GetCollectionFields,
} from './fieldMappings';
import { reindexTable } from './reindex';
import { rescueAndRebuild } from './rescue';
import { createSchema, getMigrationsConfig, MANAGERS } from './schema';
import type { LocalSettings } from './settings';
import { getJointIndexStatements, getSchemaStatements, MEASURE_TABLES, readLayout } from './sqlSchema';
import { dbManager, readTableMap } from './tableRegistry';
import type { LocalDbOptions } from './types';

export interface Database {
  name: string;
  connection: Connection;
  /** The fields with a column of their own; nothing for a collection that declares none. */
  getCollectionFields: GetCollectionFields;
  /** The collections that had a table when the database was opened. */
  tables: CollectionTableMap;
}

/** Stored tables stay where they are; new collections take the next free ones, in the order of their declaration. */
const assignTables = (genericPaths: string[], stored: CollectionTableMap) => {
  const map = { ...stored };
  const taken = new Set(Object.values(stored).map(({ index }) => index));
  let index = taken.size;
  for (const genericPath of genericPaths) {
    if (map[genericPath]) continue;
    while (taken.has(index)) index++;
    taken.add(index);
    map[genericPath] = { table: getTableName(index), index };
  }
  return map;
};

const getJointIndexes = (
  indexes: LocalDbOptions['indexes'],
  mappings: GenericMappings,
  map: CollectionTableMap,
) =>
  Object.entries(indexes ?? {}).flatMap(([path, lists]) => {
    const genericPath = getGenericPath(path);
    const params = getPathParams(path).map((_, index) => COL_PARAM_PREFIX + index);
    return lists.map(names => {
      const columns = names.map(name => {
        const column = mappings[genericPath]?.find(field => field.name === name)?.column;
        if (!column) throw new Error(`An index needs a mapped field: ${genericPath} -> ${name}`);
        return column;
      });
      return { table: map[genericPath]!.table, columns: [...params, ...columns] };
    });
  });

const isUsedIn = (map: CollectionTableMap) => {
  const tables = new Set([
    ...MANAGERS.map(({ name }) => name),
    ...Object.values(map).map(({ table }) => table),
  ]);
  return (table: string) => tables.has(table);
};

/** With the schema that the code declares. */
const initWithLocalSchema = async (
  connection: Connection,
  options: LocalDbOptions,
  descriptor?: Partial<Descriptor>,
) => {
  const { name, tablesCount = DEFAULT_TABLES_COUNT, indexes } = options;
  const declaration = typeof options.mappings === 'function' ? await options.mappings() : options.mappings;
  const {
    genericPathMappings: mappings,
    mappedTypeCounts,
    getCollectionFields,
  } = createFieldMappings(declaration);

  const layout = await readLayout(connection);
  const stored = layout.tables.has(MANAGER_TABLES) ? await readTableMap(connection) : undefined;
  const map = assignTables(Object.keys(mappings), stored ?? descriptor?.collectionTableMap ?? {});

  const changed = getMigrationsConfig(descriptor, mappings, tablesCount);
  const known = Math.max(descriptor?.version ?? 0, layout.version);
  const version = changed ? known + 1 : known || 1;
  const schema = createSchema(version, mappedTypeCounts, map, tablesCount);
  const { statements, grown } = getSchemaStatements(layout, schema, isUsedIn(map));
  statements.push(...getJointIndexStatements(layout, getJointIndexes(indexes, mappings, map)));
  if (statements.length) await connection.write(statements);

  for (const [genericPath, { table }] of Object.entries(map)) {
    // Changed but with its columns already: the last start ended before it had rewritten the rows.
    if (!grown.has(table) && !changed?.has(genericPath)) continue;
    await reindexTable(connection, genericPath, table, getCollectionFields(genericPath));
  }
  await connection.write([MEASURE_TABLES]);
  const unregistered = Object.entries(map).filter(([genericPath]) => !stored?.[genericPath]);
  if (unregistered.length) await dbManager.initializeTables({ connection }, Object.fromEntries(unregistered));

  await setDatabase(name, {
    name,
    version,
    mappings,
    collectionTableMap: map,
    mappedTypeCounts,
    tablesCount,
    movedDatabase: true,
  });
  return { getCollectionFields, tables: map };
};

/** With the schema of its descriptor, as it came with a content bundle. */
const initWithRemoteSchema = async (connection: Connection, descriptor: Partial<Descriptor>) => {
  const { version, mappings = {}, mappedTypeCounts = {}, collectionTableMap = {}, tablesCount } = descriptor;
  const schema = createSchema(
    version,
    mappedTypeCounts,
    collectionTableMap,
    tablesCount ?? DEFAULT_TABLES_COUNT,
  );
  const { statements } = getSchemaStatements(
    await readLayout(connection),
    schema,
    isUsedIn(collectionTableMap),
  );
  if (statements.length) await connection.write(statements);
  return { getCollectionFields: createFieldLookup(mappings), tables: collectionTableMap };
};

/** Damage may lie where no opening looks, and a file may go while it is open: that is noted when somebody reads there. */
const noteDamage = (name: string, connection: Connection, onLoss: () => void): Connection => {
  const watch =
    <A extends unknown[], R>(call: (...args: A) => Promise<R>) =>
    (...args: A) =>
      call(...args).catch(async (error: unknown) => {
        if (isDamage(error)) await markDamaged(name);
        if (isDamage(error) || /no such table/.test(String(error))) onLoss();
        throw error;
      });
  return { ...connection, read: watch(connection.read), write: watch(connection.write) };
};

const openFile = async (
  options: LocalDbOptions,
  { engine }: LocalSettings,
  onLoss: () => void,
): Promise<Database> => {
  const { name, forceLocalSchema } = options;
  const connection = noteDamage(name, await engine.open(name), onLoss);
  try {
    // Tabs that open the database at the same moment must not build it twice.
    const schema = await connection.alone(async () => {
      const descriptor = await getDatabase(name);
      return descriptor?.remoteSchema && !forceLocalSchema
        ? initWithRemoteSchema(connection, descriptor)
        : initWithLocalSchema(connection, options, descriptor);
    });
    return { name, connection, ...schema };
  } catch (error) {
    await connection.close();
    throw error;
  }
};

/**
 * A damaged file is set aside; what can be rebuilt from the cloud is, what exists only here is searched for. `onLoss` is
 * called when the file shows damage later, or is gone: the next opening sees to it.
 */
export const initDatabase = async (
  options: LocalDbOptions,
  settings: LocalSettings,
  onLoss: () => void = () => undefined,
): Promise<Database> => {
  const open = () => openFile(options, settings, onLoss);
  const openWhole = async () => {
    if ((await getDatabase(options.name))?.isDamaged)
      throw new DamagedFileError('Damaged when it was last used');
    return open();
  };
  const orMend = (mend: () => Promise<Database>) => (error: unknown) => {
    if (!isDamage(error)) throw error;
    internalError(error, 'initDatabase damaged file');
    return mend();
  };
  const inOneTab = settings.engine.inOneTab ?? ((_, task) => task());
  return openWhole().catch(
    orMend(async () => {
      let database: Promise<Database> | undefined;
      // Another tab may have done it by then, and what it saved must not be set aside too.
      await inOneTab(`mend ${options.name}`, async () => {
        database = openWhole().catch(orMend(() => rescueAndRebuild(options, settings, open)));
        await database;
      });
      return database ?? open();
    }),
  );
};
