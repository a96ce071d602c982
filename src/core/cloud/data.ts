/**
 * The clients for documents and for the realtime database: half a megabyte of code that only signed-in people need. What
 * the sign-in imports must not lead here.
 */
import {
  connectDatabaseEmulator,
  forceWebSockets,
  goOffline,
  onValue,
  getDatabase as openDatabase,
  ref,
} from 'firebase/database';
import {
  clearIndexedDbPersistence,
  connectFirestoreEmulator,
  type FirestoreSettings,
  initializeFirestore,
  persistentLocalCache,
  persistentMultipleTabManager,
  terminate,
} from 'firebase/firestore';
import { setServerOffset } from '../clock';
import { catchInternalError } from '../errors';
import { keepLoaded } from '../persist';
import { setTimesyncOffset, store, waitPersist } from '../store';
import { type Cloud, getCloud } from '.';
import { watchOtherTabs } from './tabs';

export * from './fieldValues';
export * from './snapshots';

/** After a socket that closed early the client would remember to use a transport that the local server lacks. */
forceWebSockets();

/** One cache for all tabs of a browser; only one of them goes online. Phones and Node keep documents in memory. */
const enableFirestorePersistence = (canStore: boolean): FirestoreSettings =>
  typeof indexedDB === 'undefined' || !canStore
    ? {}
    : { localCache: persistentLocalCache({ tabManager: persistentMultipleTabManager() }) };

const createDocuments = ({ auth, canStore, settings: { local }, onClose }: Cloud) => {
  const { app } = auth();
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
  const tabs = watchOtherTabs(auth(), () => renewFirestore(() => false));
  onClose(async () => {
    tabs.close();
    await terminate(firestore);
  });

  return {
    firestore: () => firestore,
    plainFirestore,
    reset: () => renewFirestore(() => !tabs.isCleared()),
  };
};

/** It also tells the server's time. */
const createDatabase = ({ auth, settings: { local }, onClose }: Cloud) => {
  const database = openDatabase(auth().app);
  if (local.database) connectDatabaseEmulator(database, local.database.host, local.database.port);
  onClose(() => goOffline(database));
  const followClock = async () => {
    // The store takes no saved state over one that has changed.
    await waitPersist();
    onValue(ref(database, '.info/serverTimeOffset'), offset => {
      const milliseconds: unknown = offset.val();
      if (typeof milliseconds !== 'number') return;
      setServerOffset(milliseconds);
      store.dispatch(setTimesyncOffset(milliseconds));
    });
  };
  followClock().catch(catchInternalError('followServerClock'));
  return database;
};

/** One for each cloud, made when it is first asked for. */
const once = <Client>(create: (cloud: Cloud) => Client) => {
  const clients = new WeakMap<Cloud, Client>();
  return (cloud = getCloud()) => {
    const client = clients.get(cloud) ?? create(cloud);
    clients.set(cloud, client);
    return client;
  };
};
const getDocuments = once(createDocuments);

/** Ask anew each time: a logout ends the instance and makes another. */
export const getFirestore = (cloud?: Cloud) => getDocuments(cloud).firestore();
/** Reads by plain requests, past the client and its cache. Loaded when first asked for. */
export const getPlainFirestore = (cloud?: Cloud) => getDocuments(cloud).plainFirestore();
export const getDatabase = once(createDatabase);

/**
 * For the logout: forgets all cached documents and unsent writes. The instance of before is dead afterwards. Use the new
 * one only after the next sign-in: a client whose cache was read by nobody and then by a user breaks those of other tabs.
 */
export const resetFirestore = () => getDocuments().reset();
