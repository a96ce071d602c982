import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth';
import {
  connectFirestoreEmulator,
  doc,
  getDoc,
  getFirestore,
  serverTimestamp,
  updateDoc,
} from 'firebase/firestore';
import { openTestServer, type TestServer } from '../../../../server/testServer';
import { type Cloud, createCloud, setCloud } from '../../../core/cloud';
import { getFirestore as getCloudFirestore, getDatabase } from '../../../core/cloud/data';
import { getLocalServerSettings } from '../../../core/cloud/settings';
import { createDb } from '../../db/createDb';
import { generateId } from '../../db/generateId';
import { MODE, type Mode } from '../../db/vocabulary';
import { remoteAdapter } from '../remoteAdapter';

const HOST = '127.0.0.1';
export const PERSON = ['anna@example.org', 'secret1'] as const;

type Fields = Record<string, unknown>;

const toValue = (value: unknown): object => {
  if (value === null) return { nullValue: 'NULL_VALUE' };
  if (Array.isArray(value)) return { arrayValue: { values: value.map(toValue) } };
  if (typeof value === 'object') return { mapValue: { fields: toFields(value as Fields) } };
  if (typeof value === 'boolean') return { booleanValue: value };
  return typeof value === 'number' ? { doubleValue: value } : { stringValue: value };
};
const toFields = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, toValue(value)]));

/** Writes documents as the server's operations do, past the access rules. */
export const seed = async (port: number, projectId: string, docs: Record<string, Fields>) => {
  const root = `projects/${projectId}/databases/(default)/documents`;
  const writes = Object.entries(docs).map(([path, fields]) => ({
    update: { name: `${root}/${path}`, fields: toFields({ _deleted: false, ...fields }) },
    updateTransforms: [{ fieldPath: '_savedAt', setToServerValue: 'REQUEST_TIME' }],
  }));
  const answer = await fetch(`http://${HOST}:${port}/v1/${root}:commit`, {
    method: 'POST',
    headers: { Authorization: 'Bearer owner' },
    body: JSON.stringify({ writes }),
  });
  if (!answer.ok) throw new Error(await answer.text());
};

/** Another device of the same person, with the bare client. */
const createOtherDevice = async (server: TestServer) => {
  const { app, auth } = server.join();
  const firestore = getFirestore(app);
  connectFirestoreEmulator(firestore, HOST, server.ports.documents);
  await signInWithEmailAndPassword(auth, ...PERSON);
  return {
    read: async (path: string) => (await getDoc(doc(firestore, path))).data(),
    update: (path: string, fields: Fields) =>
      updateDoc(doc(firestore, path), { ...fields, _savedAt: serverTimestamp() }),
  };
};

/** A server with its real access rules, one person, and the app on their phone, which can be started anew. */
export const openPhone = async () => {
  const server = await openTestServer({}, { administrator: true });
  const ports = { ...server.ports };
  const settings = getLocalServerSettings({ projectId: 'demo-zund', ports, remoteConfig: {} }, HOST);
  const name = generateId();
  let cloud: Cloud;

  const start = async (signIn: typeof signInWithEmailAndPassword) => {
    cloud = createCloud(settings, generateId());
    const { user } = await signIn(cloud.auth(), ...PERSON);
    setCloud(cloud);
    return user.uid;
  };
  const createOwnDb = (dbMode: Mode = MODE.OFFLINE_READ, suffix = '') =>
    createDb({ name: name + suffix, dbMode, settings: { resetWaits: [0, 0, 0] } });

  const uid = await start(createUserWithEmailAndPassword);
  let db = createOwnDb();
  return {
    server,
    uid,
    /** Of the person's records, one for each campaign: the documents that an app itself may change. */
    campaigns: `users/${uid}/campaigns`,
    get db() {
      return db;
    },
    get firestore() {
      return getCloudFirestore(cloud);
    },
    get database() {
      return getDatabase(cloud);
    },
    createDb: createOwnDb,
    seed: (docs: Record<string, Fields>) => seed(server.ports.documents, 'demo-zund', docs),
    joinOtherDevice: () => createOtherDevice(server),
    /** Ends the app, with all that its client had in memory, and starts it again on the same local database. */
    async restart() {
      // A real end of the app also ends writes on their way to the client: here they would reach the next one.
      await remoteAdapter.getDocFromCache('users', uid).catch(() => undefined);
      await cloud.close();
      await db.close();
      await start(signInWithEmailAndPassword);
      db = createOwnDb();
    },
    async close() {
      await db.close();
      await cloud.close();
      await server.close();
    },
  };
};
export type Phone = Awaited<ReturnType<typeof openPhone>>;
