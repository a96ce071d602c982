/** Every local database of this run, so that a logout can empty them all. */
import { setLocalBundle, store } from '../../core/store';
import { getStoredDatabasesNamesMap, resetStoredDatabases } from './descriptors';
import { prepare, resetInitListeners } from './places';
import { localSettings } from './settings';
import type { DatabaseHandle, LocalDb } from './types';

const localDbs = new Map<string, LocalDb>();

/** In the order of their registration; one of the same name takes the place of the earlier one. */
export const localDbRegistry = {
  set: (name: string, localDb: LocalDb) => void localDbs.set(name, localDb),
  get: (name: string) => localDbs.get(name),
  getAll: () => [...localDbs.values()],
  rem: (name: string) => void localDbs.delete(name),
  reset: () => localDbs.clear(),
};

export const closeDatabase = (db: DatabaseHandle) => {
  prepare(db);
  db.cacheListener.resetAll();
  db.cacheCountListener.resetAll();
  return db.close();
};

export const closeLocalDbs = async () => {
  await Promise.all(localDbRegistry.getAll().map(({ db }) => closeDatabase(db)));
};

/** Until the returned function is called, they can neither be read nor written: not even by what is under way. */
export const shutLocalDbs = () => {
  const shut = (closing: boolean) => {
    for (const { db } of localDbRegistry.getAll()) db.closing = closing;
  };
  shut(true);
  return () => shut(false);
};

/** Empties all databases but those named in `skip`, and deletes the files that no live database covers. */
export const resetLocalDbs = async ({ skip = [] }: { skip?: string[] } = {}) => {
  const storedNames = Object.keys(await getStoredDatabasesNamesMap());
  const live = localDbRegistry.getAll().filter(({ name }) => !skip.includes(name));
  await Promise.all(
    live.map(localDb => {
      localDb.cacheListener.resetAll();
      localDb.cacheCountListener.resetAll();
      return localDb.reset();
    }),
  );

  const covered = new Set([...skip, ...live.map(({ name }) => name)]);
  await Promise.all(
    storedNames
      .filter(name => !covered.has(name))
      .map(async name => {
        await localSettings.engine.deleteDatabase(name);
        store.dispatch(setLocalBundle(name));
      }),
  );

  resetInitListeners();
  await resetStoredDatabases(skip);
};
