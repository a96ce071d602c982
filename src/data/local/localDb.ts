/** The one way to a local database: its rows, its shared listens, its life. Nothing is opened before the first use. */

import { wait } from '../../core/wait';
import { DEFAULT_TABLES_COUNT } from '../db/vocabulary';
import { createCacheCountListener, createCacheListener } from './cacheListener';
import { getDatabase } from './descriptors';
import { createFeeds } from './feeds';
import {
  startListener,
  startLocalCountListener,
  startLocalListener,
  startRemoteListener,
} from './listenerStarters';
import * as listeners from './listeners';
import { receive, startOver } from './notices';
import { type Database, initDatabase } from './open';
import { prepare } from './places';
import * as reads from './reads';
import { RefCache } from './refCache';
import { closeDatabase, localDbRegistry } from './registry';
import { reset, sync } from './reset';
import { settingsWith } from './settings';
import { dbManager } from './tableRegistry';
import type { DatabaseHandle, LocalDb, LocalDbOptions, RowOperations } from './types';
import * as writes from './writes';

/** A file that breaks again and again is left to the next start. */
const MOST_MENDS = 3;

/**
 * The handle keeps its state in this closure: the shared opening, whether it was ever open, and
 * how often it was mended. The handle outlives its connections: after a close the next getInstance
 * opens the file again, and the listeners and feeds stay the same objects.
 */
export const createDatabase = (options: LocalDbOptions): DatabaseHandle => {
  const settings = settingsWith(options.settings);
  const feeds = createFeeds();
  const getLimit = () => settings.keptResults;
  // Set while an opening runs and for as long as its connection is in use. Callers share this one
  // promise, so the file is not opened once for each of them.
  let opening: Promise<Database> | undefined;
  let wasOpen = false;

  let mends = 0;
  const open = async () => {
    let isOpen = false;
    // A loss reported while initDatabase still runs is ignored here, since isOpen is still false
    // and initDatabase mends on its own. Later the first loss of a connection starts over, and
    // those that follow from the same connection are dropped. The count spans all openings: losses
    // one to three start over, the fourth does not.
    const database = await initDatabase(options, settings, () => {
      if (!isOpen || ++mends > MOST_MENDS) return;
      isOpen = false;
      startOver(db);
    });
    isOpen = true;
    database.connection.listen(notice => receive(db, notice));
    // While it was closed, nobody heard what other tabs wrote.
    if (wasOpen) feeds.refresh();
    // Set only after the check above, so the first opening refreshes nothing and each later one
    // does.
    wasOpen = true;
    return database;
  };

  const db: DatabaseHandle = {
    name: options.name,
    // Read through a getter, so the engine is asked for the path when somebody wants it, not when
    // the handle is made.
    get path() {
      return settings.engine.getDatabasePath(options.name);
    },
    tablesCount: options.tablesCount ?? DEFAULT_TABLES_COUNT,
    settings,
    feeds,
    pathConfigCache: new Map(),
    cacheListener: createCacheListener(feeds, getLimit, {
      // The arrow function looks up db when it is called. The constant has no value yet while this
      // object is being built, so passing it directly here would throw.
      readDocs: (...args) => reads.findDocs(db, ...args),
      readRows: (...args) => reads.findRows(db, ...args),
    }),
    cacheCountListener: createCacheCountListener(feeds, getLimit, (path, query) =>
      query ? reads.queryCountFromDb(db, query) : reads.countAllFromDb(db, path),
    ),
    // Gives the open database, opening it if need be. It rejects while the handle is marked as
    // closing, even if a connection is still there.
    async getInstance() {
      if (db.closing) throw new Error('Database closing...');
      const own = (opening ??= open());
      try {
        const database = await own;
        // A close or a newer opening may have come while this one was awaited. Its field lookup
        // must then not be put back on the handle.
        if (opening === own) db.getCollectionFields = database.getCollectionFields;
        return database;
      } catch (error) {
        // The next one who asks tries again.
        if (opening === own) opening = undefined;
        // The caller still gets the failure; only the kept promise is dropped, and only if no
        // newer opening has replaced it.
        throw error;
      }
    },
    async close() {
      // The promise is taken and cleared before anything is awaited. Whoever asks during the close
      // begins a new opening instead of getting the connection that is about to end, and a second
      // close finds nothing to do.
      const closed = opening;
      opening = undefined;
      delete db.getCollectionFields;
      // One that failed to open has nothing to close.
      const database = await closed?.catch(() => undefined);
      if (!database) return;
      await wait(0); // who has just been given the connection may begin
      await database.connection.close();
    },
  };
  return db;
};

/**
 * Drops the database from the front of each signature: (db, path, id) becomes (path, id), with the
 * same result.
 */
type Bound<T> = {
  [K in keyof T]: T[K] extends (db: DatabaseHandle, ...args: infer A) => infer R ? (...args: A) => R : never;
};

/**
 * Entries pair each name with its function, and the closure supplies the database. The cast is
 * needed because Object.fromEntries loses which name has which signature.
 */
const bind = <T extends Record<string, (db: DatabaseHandle, ...args: never[]) => unknown>>(
  db: DatabaseHandle,
  operations: T,
) =>
  Object.fromEntries(
    Object.entries(operations).map(([name, operation]) => [
      name,
      (...args: never[]) => operation(db, ...args),
    ]),
  ) as Bound<T>;

/**
 * The caches that leave the source to the database's mode get the same life as the remote ones.
 * Those for refs share the realtime life, whatever their source.
 */
const createRefCaches = ({ name, settings }: DatabaseHandle) => {
  const { localListenerLife: local, remoteListenerLife: remote, realtimeListenerLife: realtime } = settings;
  return {
    collectionsRefCache: new RefCache(startListener, `${name}_dbCollections`, remote),
    collectionsLocalRefCache: new RefCache(startLocalListener, `${name}_dbLocalCollections`, local),
    collectionsRemoteRefCache: new RefCache(startRemoteListener, `${name}_dbRemoteCollections`, remote),
    collectionsLocalCountRefCache: new RefCache(
      startLocalCountListener,
      `${name}_dbLocalCountCollections`,
      local,
    ),
    docsRefCache: new RefCache(startListener, `${name}_dbDocs`, remote),
    docsLocalRefCache: new RefCache(startLocalListener, `${name}_dbLocalDocs`, local),
    docsRemoteRefCache: new RefCache(startRemoteListener, `${name}_dbRemoteDocs`, remote),
    refsRefCache: new RefCache(startListener, `${name}_dbRefs`, realtime),
    refsLocalRefCache: new RefCache(startLocalListener, `${name}_dbLocalRefs`, realtime),
    refsRemoteRefCache: new RefCache(startRemoteListener, `${name}_dbRemoteRefs`, realtime),
  };
};

/**
 * Forgets the tables noted under this name before anything is read, because the lookups are shared
 * by name and an earlier handle may have filled them.
 */
export const createLocalDb = (options: LocalDbOptions): LocalDb => {
  const db = createDatabase(options);
  prepare(db);
  const refCaches = createRefCaches(db);
  const stopRefCaches = () => {
    for (const cache of Object.values(refCaches)) cache.stopAll();
  };
  const rows: RowOperations = bind(db, { ...reads, ...writes, ...listeners, sync });

  const localDb: LocalDb = {
    db,
    name: db.name,
    get path() {
      return db.path;
    },
    getInstance: db.getInstance,
    // The lookup is fetched from the handle at each call, since every opening sets a new one and a
    // close removes it. Before the first opening the answer is undefined.
    getCollectionFields: path => db.getCollectionFields?.(path),
    ...rows,
    ...refCaches,
    stopRefCaches,
    // The shared listens are stopped first, so they do not go on while the database is closed.
    close() {
      stopRefCaches();
      return closeDatabase(db);
    },
    reset() {
      stopRefCaches();
      return reset(db);
    },
    // A missing descriptor and one without a version both give -1, while a stored 0 stays 0.
    getVersion: async () => (await getDatabase(db.name))?.version ?? -1,
    getAllDbTables: () => dbManager.getAllDbTables(db),
    cacheListener: db.cacheListener,
    cacheCountListener: db.cacheCountListener,
  };
  localDbRegistry.set(db.name, localDb);
  return localDb;
};
