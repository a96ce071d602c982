/**
 * What the key-value storage knows of each local database. It only helps: a lost or damaged descriptor counts as a
 * missing one, and the file itself tells the rest.
 */
import { catchInternalError } from '../../core/errors';
import { createQueue } from '../../core/queue';
import { storage } from '../../platform/storage';
import { DB_STORAGE_KEY, ID_SEP } from '../db/localTables';
import type { GenericMappings, KindCounts } from './fieldMappings';

export type CollectionTableMap = Record<string, { table: string; index: number }>;

export interface Descriptor {
  name: string;
  version: number;
  mappings: GenericMappings;
  collectionTableMap: CollectionTableMap;
  mappedTypeCounts: Record<string, KindCounts>;
  tablesCount: number;
  movedDatabase: boolean;
  /** The database opens as the descriptor has it, whatever the code declares. */
  remoteSchema?: unknown;
  /** SQLite met a damaged place: the next opening sets the file aside. */
  isDamaged?: boolean;
}

const keyOf = (name: string) => DB_STORAGE_KEY + ID_SEP + name;

const read = async <T extends object>(key: string) => {
  try {
    const value = JSON.parse((await storage.getItem(key)) ?? 'null') as unknown;
    return typeof value === 'object' && value !== null ? (value as Partial<T>) : undefined;
  } catch {
    return undefined;
  }
};
/** Where there is no room left, the file must do. */
const write = (key: string, value: object) =>
  storage.setItem(key, JSON.stringify(value)).catch(catchInternalError('descriptors write'));

/** Databases that open side by side change the same entries: one after the other. */
const inTurn = createQueue();

export const getStoredDatabasesNamesMap = async () =>
  (await read<Record<string, true>>(DB_STORAGE_KEY)) ?? {};

export const getDatabase = (name: string) => read<Descriptor>(keyOf(name));

const store = async (name: string, descriptor: Partial<Descriptor>) => {
  await write(DB_STORAGE_KEY, { ...(await getStoredDatabasesNamesMap()), [name]: true });
  await write(keyOf(name), descriptor);
};

export const setDatabase = (name: string, descriptor: Partial<Descriptor> = {}) =>
  inTurn(() => store(name, descriptor));

export const markDamaged = (name: string) =>
  inTurn(async () => store(name, { ...(await getDatabase(name)), isDamaged: true }));

export const setDatabaseCollectionTable = (name: string, genericPath: string, table: string, index: number) =>
  inTurn(async () => {
    const descriptor = await getDatabase(name);
    const collectionTableMap = { ...descriptor?.collectionTableMap, [genericPath]: { table, index } };
    await store(name, { ...descriptor, collectionTableMap });
  });

export const removeDatabase = (name: string) =>
  inTurn(async () => {
    const { [name]: _, ...names } = await getStoredDatabasesNamesMap();
    await write(DB_STORAGE_KEY, names);
    await storage.removeItem(keyOf(name));
  });

export const resetStoredDatabases = (keep: string[] = []) =>
  inTurn(async () => {
    const names = Object.keys(await getStoredDatabasesNamesMap());
    await Promise.all(
      names.filter(name => !keep.includes(name)).map(name => storage.removeItem(keyOf(name))),
    );
    await write(DB_STORAGE_KEY, Object.fromEntries(keep.map(name => [name, true])));
  });
