import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, initializeAuth } from 'firebase/auth';
import { connectDatabaseEmulator, forceWebSockets, getDatabase, goOffline } from 'firebase/database';
import {
  clearIndexedDbPersistence,
  connectFirestoreEmulator,
  type FirestoreSettings,
  initializeFirestore,
  persistentLocalCache,
  persistentMultipleTabManager,
  terminate,
} from 'firebase/firestore';
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions';
import { keepLoaded } from '../persist';
import { authPersistence } from './authPersistence';
import { createRemoteConfig } from './remoteConfig';
import type { CloudSettings } from './settings';
import { watchOtherTabs } from './tabs';

/** After a socket that closed early the client would remember to use a transport that the local server lacks. */
forceWebSockets();

/** One cache for all tabs of a browser; only one of them goes online. Phones and Node keep documents in memory. */
const enableFirestorePersistence = (canStore: boolean): FirestoreSettings =>
  typeof indexedDB === 'undefined' || !canStore
    ? {}
    : { localCache: persistentLocalCache({ tabManager: persistentMultipleTabManager() }) };

/** `name` tells several clouds in one process apart; the app's own has none. */
export const createCloud = (settings: CloudSettings, name?: string, canStore = true) => {
  const { options, local } = settings;
  const app = initializeApp(options, name);

  const auth = initializeAuth(app, { persistence: authPersistence });
  if (local.auth) {
    connectAuthEmulator(auth, `http://${local.auth.host}:${local.auth.port}/`, { disableWarnings: true });
  }

  const database = getDatabase(app);
  if (local.database) connectDatabaseEmulator(database, local.database.host, local.database.port);

  const functions = getFunctions(app);
  if (local.functions) connectFunctionsEmulator(functions, local.functions.host, local.functions.port);

  const openFirestore = () => {
    const instance = initializeFirestore(app, enableFirestorePersistence(canStore));
    if (local.firestore) connectFirestoreEmulator(instance, local.firestore.host, local.firestore.port);
    return instance;
  };
  let firestore = openFirestore();

  const plainFirestore = keepLoaded(async () => {
    const client = await import('firebase/firestore/lite');
    // It logs each failure that it also throws.
    client.setLogLevel('silent');
    const instance = client.getFirestore(app);
    if (local.firestore) {
      client.connectFirestoreEmulator(instance, local.firestore.host, local.firestore.port);
    }
    return { client, instance };
  });

  let renewal = Promise.resolve();
  /** One after the other: two at once would both open the next instance. */
  const renewFirestore = (clear: () => boolean) => {
    const renew = async () => {
      const old = firestore;
      try {
        await terminate(old);
        if (clear() && canStore && typeof indexedDB !== 'undefined') {
          await clearIndexedDbPersistence(old);
          tabs.tellCleared();
        }
      } finally {
        firestore = openFirestore();
      }
    };
    const current = renewal.then(renew);
    renewal = current.catch(() => undefined);
    return current;
  };
  const tabs = watchOtherTabs(auth, () => renewFirestore(() => false));

  const remoteConfig = createRemoteConfig(app, settings.remoteConfig);

  return {
    settings,
    auth: () => auth,
    database: () => database,
    functions: () => functions,
    /** Ask anew each time: a logout ends the instance and makes another. */
    firestore: () => firestore,
    remoteConfig: () => remoteConfig,
    /** Reads by plain requests, past the client and its cache. Loaded when first asked for. */
    plainFirestore,
    /** Loaded when first asked for. */
    async storage() {
      const { connectStorageEmulator, getStorage } = await import('firebase/storage');
      const storage = getStorage(app);
      if (local.storage) connectStorageEmulator(storage, local.storage.host, local.storage.port);
      return storage;
    },
    /** Forgets every cached document and unsent write. */
    resetFirestore: () => renewFirestore(() => !tabs.isCleared()),
    async close() {
      tabs.close();
      goOffline(database);
      await terminate(firestore);
      await deleteApp(app);
    },
  };
};
export type Cloud = ReturnType<typeof createCloud>;
