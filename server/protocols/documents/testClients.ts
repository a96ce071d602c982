import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app';
import * as fs from 'firebase/firestore';
import { makeFolder } from '../../testParts';
import { startDocuments, type TestOptions } from './testDocuments';

/** The document side with a folder of its own, and a client for everybody who joins. */
export const openClients = async (options: Omit<TestOptions, 'dataFolder' | 'port'> = {}) => {
  fs.setLogLevel('silent');
  const folder = makeFolder();
  const apps: FirebaseApp[] = [];
  const start = (port?: number) => startDocuments({ ...options, dataFolder: folder.path, port });
  let server = await start();
  const { port } = server;
  return {
    dataFolder: folder.path,
    port,
    get store() {
      return server.store;
    },
    join: (settings: fs.FirestoreSettings = {}, uid = 'anna') => {
      const app = initializeApp({ projectId: 'demo-zund', apiKey: 'local' }, `client${apps.length}`);
      apps.push(app);
      const firestore = fs.initializeFirestore(app, settings);
      fs.connectFirestoreEmulator(firestore, '127.0.0.1', port, { mockUserToken: uid });
      return firestore;
    },
    stop: () => server.stop(),
    startAgain: async () => {
      server = await start(port);
    },
    close: async () => {
      await Promise.all(apps.map(deleteApp));
      await server.stop();
      folder.remove();
    },
  };
};

let count = 0;

/** An empty collection, for one test alone. */
export const openThings = (db: fs.Firestore) => fs.collection(db, `places/p${++count}/things`);

export const fill = async (things: fs.CollectionReference, data: Record<string, object>) => {
  const batch = fs.writeBatch(things.firestore);
  for (const [id, fields] of Object.entries(data)) batch.set(fs.doc(things, id), fields);
  await batch.commit();
};

/** What a listener shows, one entry for each snapshot that the server has confirmed. */
export const follow = (query: fs.Query) => {
  const shown: string[] = [];
  const stop = fs.onSnapshot(query, { includeMetadataChanges: true }, ({ docs, metadata }) => {
    if (metadata.fromCache || metadata.hasPendingWrites) return;
    shown.push(docs.map(({ id }) => id).join(' '));
  });
  return { shown, stop };
};
