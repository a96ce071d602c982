/*
 * Connects one official client to the local ports that `settings.json` names and wraps it in calls
 * with plain values. The two watch calls write their newest result into one shared record, which a
 * test polls through `seen`. Reads, writes and function calls answer a refusal as text instead of
 * throwing, so that a test can compare it.
 */
import { initializeApp } from 'firebase/app';
import {
  connectAuthEmulator,
  createUserWithEmailAndPassword,
  indexedDBLocalPersistence,
  initializeAuth,
  inMemoryPersistence,
  sendEmailVerification,
} from 'firebase/auth';
import {
  connectDatabaseEmulator,
  forceWebSockets,
  get,
  getDatabase,
  goOffline,
  goOnline,
  serverTimestamp as nodeTime,
  onDisconnect,
  onValue,
  ref,
  set,
} from 'firebase/database';
import {
  collection,
  connectFirestoreEmulator,
  disableNetwork,
  doc,
  enableNetwork,
  getDoc,
  initializeFirestore,
  onSnapshot,
  persistentLocalCache,
  persistentMultipleTabManager,
  serverTimestamp,
  terminate,
  updateDoc,
} from 'firebase/firestore';
import { connectFunctionsEmulator, getFunctions, httpsCallable } from 'firebase/functions';
import type { LocalSettings } from '../../src/core/cloud/localSettings';

// Has to run before the first database connection, as it decides how the client connects.
forceWebSockets();

/**
 * One person with the official client, in Node or in a browser. Every call takes and gives plain values, so that a
 * test can make it from outside the page.
 */
export const createPerson = async (address: string) => {
  const { projectId, ports } = (await (await fetch(`${address}/settings.json`)).json()) as LocalSettings;
  const host = '127.0.0.1';
  const isBrowser = 'indexedDB' in globalThis;
  const databaseURL = `http://${host}:${ports.realtime}?ns=${projectId}`;
  // In a browser the stored sign-in is kept under the app's name, so the name must be the same
  // after a page load. People in Node share one process, where a fixed name would give them all
  // the same app.
  const name = isBrowser ? 'person' : `person-${Math.random()}`;
  const app = initializeApp({ projectId, apiKey: 'local', appId: '1:1:web:1', databaseURL }, name);

  const auth = initializeAuth(app, {
    persistence: isBrowser ? indexedDBLocalPersistence : inMemoryPersistence,
  });
  connectAuthEmulator(auth, `http://${host}:${ports.accounts}`, { disableWarnings: true });
  // This cache needs IndexedDB. It carries a write that `changeDocument` made offline over a page
  // load.
  const cache = { localCache: persistentLocalCache({ tabManager: persistentMultipleTabManager() }) };
  const documents = initializeFirestore(app, isBrowser ? cache : {});
  connectFirestoreEmulator(documents, host, ports.documents);
  const database = getDatabase(app);
  connectDatabaseEmulator(database, host, ports.realtime);
  const functions = getFunctions(app);
  connectFunctionsEmulator(functions, host, ports.functions);
  // Waits until a stored sign-in is read, so that `whoAmI` knows the user right after a page load.
  await auth.authStateReady();

  const seen: Record<string, unknown> = {};
  const codeOf = (error: unknown) => (error as { code?: string }).code ?? String(error);
  /** "done", or the code of the refusal. */
  const attempt = (work: Promise<unknown>) => work.then(() => 'done', codeOf);

  return {
    signUp: async (email: string) =>
      (await createUserWithEmailAndPassword(auth, email, 'long enough')).user.uid,
    askForVerification: async () => {
      if (auth.currentUser) await sendEmailVerification(auth.currentUser);
    },
    whoAmI: async () => auth.currentUser?.uid,
    call: async (type: string, args: object = {}) => {
      try {
        return (await httpsCallable(functions, 'callableGrouped')({ _groupedType: type, ...args })).data;
      } catch (error) {
        return (error as Error).message;
      }
    },

    /** What the collection holds now and later stands in `seen`, by document id. */
    watchCollection: async (path: string) => {
      // The call ends once the listener is attached, before any data has come, so a test has to
      // poll.
      onSnapshot(
        collection(documents, path),
        ({ docs }) => {
          seen[path] = Object.fromEntries(docs.map(found => [found.id, found.data()]));
        },
        error => {
          // A refused listener gets no further events, so the code stays under its path.
          seen[path] = codeOf(error);
        },
      );
    },
    watchNode: async (path: string) => {
      onValue(ref(database, path), node => {
        seen[path] = node.val();
      });
    },
    // Flattens timestamps and other client classes to plain JSON. A path without a value becomes
    // null, because `JSON.parse` would fail on undefined.
    seen: async (path: string) => JSON.parse(JSON.stringify(seen[path] ?? null)) as unknown,

    readDocument: (path: string) => attempt(getDoc(doc(documents, path))),
    // Answers the whole error text, not a code as `readDocument` does.
    readNode: (path: string) => get(ref(database, path)).then(() => 'done', String),
    writeNode: (path: string, value: unknown) => attempt(set(ref(database, path), value)),
    updateDocument: (path: string, changes: object) =>
      attempt(updateDoc(doc(documents, path), { ...changes, _savedAt: serverTimestamp() })),
    loseNetwork: async () => {
      goOffline(database);
      await disableNetwork(documents);
    },
    findNetwork: async () => {
      goOnline(database);
      await enableNetwork(documents);
    },
    /** Does not wait for the server, which may be out of reach. */
    changeDocument: async (path: string, changes: object) => {
      // The client queues the change and shows it to its own listeners at once. `updateDocument`
      // would wait here until the server confirms.
      void updateDoc(doc(documents, path), { ...changes, _savedAt: serverTimestamp() });
    },

    appear: async () => {
      const status = ref(database, `usersStatus/${auth.currentUser?.uid}`);
      // The farewell must be confirmed before the person appears. In the other order, a connection
      // lost between the two steps would leave `o: true` standing.
      await onDisconnect(status).set({ o: false, lo: nodeTime() });
      await set(status, { o: true, lo: nodeTime() });
    },
    leave: async () => {
      // Closing this connection also makes the server carry out the farewell from `appear`.
      goOffline(database);
      await terminate(documents);
    },
  };
};

export type Person = Awaited<ReturnType<typeof createPerson>>;
