/*
 * Loads the generated rules into the official emulator and compares its decisions with the shared
 * tables of access cases. The setup stores the documents through a client that the rules don't
 * bind, then opens one client for each person and one without a sign-in. Reads, queries and
 * updates are then tried one after another, and each must be allowed or refused as its table row
 * says. The write test puts every document back after its row, so rows don't depend on each other.
 */
import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app';
import * as cloud from 'firebase/firestore/lite';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { PEOPLE, QUERIES, READERS, STORED, WRITES } from '../../rules/accessCases';
import { createDocumentRules } from './documentRules';
import { emulatorFile, startEmulator } from './officialEmulator';

/** A start of Java on a busy machine, and some hundred requests. */
const LONG = 300_000;

/** The cloud's own judgement: these tests need its emulator. */
describe.skipIf(!emulatorFile)('the documents of a real project', { timeout: LONG }, () => {
  let emulator: Awaited<ReturnType<typeof startEmulator>>;
  const apps: FirebaseApp[] = [];
  // The emulator takes the token "owner" as an administrator whom no rule binds; an object signs
  // in as its `sub`, and no token leaves the client signed out. Each app needs a name of its own,
  // hence the running number.
  const join = (mockUserToken?: string | { sub: string }) => {
    const app = initializeApp({ projectId: 'demo-zund', apiKey: 'local' }, `rules${apps.length}`);
    apps.push(app);
    const documents = cloud.getFirestore(app);
    cloud.connectFirestoreEmulator(documents, '127.0.0.1', emulator.port, { mockUserToken });
    return documents;
  };
  let host: cloud.Firestore;
  let people: Record<string, cloud.Firestore>;
  let stranger: cloud.Firestore;

  beforeAll(async () => {
    cloud.setLogLevel('silent');
    emulator = await startEmulator(createDocumentRules());
    host = join('owner');
    stranger = join();
    people = Object.fromEntries(PEOPLE.map(uid => [uid, join({ sub: uid })]));
    for (const [path, data] of Object.entries(STORED)) await cloud.setDoc(cloud.doc(host, path), data);
  }, LONG);
  afterAll(async () => {
    await Promise.all(apps.map(deleteApp));
    await emulator.stop();
  });

  // Only a refusal by the rules counts as closed. Another error, such as a lost connection, must
  // fail the test, or it would pass for a correct refusal.
  const isOpen = async (request: Promise<unknown>) => {
    try {
      await request;
      return true;
    } catch (error) {
      if ((error as { code?: string }).code === 'permission-denied') return false;
      throw error;
    }
  };
  const of = (uid: string) => people[uid] ?? stranger;

  test('are read by those whom they concern', async () => {
    for (const [path, readers] of READERS) {
      const read = (client: cloud.Firestore) => isOpen(cloud.getDoc(cloud.doc(client, path)));
      const open = await Promise.all(PEOPLE.map(uid => read(of(uid))));
      // The readers are compared as one text in the order of `PEOPLE`, so a row must list them in
      // that order too. The path stands on both sides just to show up in a failure.
      expect([path, PEOPLE.filter((_, i) => open[i]).join(' ')]).toEqual([path, readers]);
      expect([path, await read(stranger)]).toEqual([path, false]);
    }
  });

  test('are found only by queries that can find nothing else', async () => {
    for (const [from, where, expected, group] of QUERIES) {
      const ask = (client: cloud.Firestore) =>
        cloud.getDocs(
          cloud.query(
            group ? cloud.collectionGroup(client, from) : cloud.collection(client, from),
            ...where.map(condition => cloud.where(...condition)),
          ),
        );
      expect([from, where, await isOpen(ask(of('anna')))]).toEqual([from, where, expected]);
      expect([from, where, await isOpen(ask(stranger))]).toEqual([from, where, false]);
    }
  });

  test('are changed by those who may, in what the table names', async () => {
    for (const [uid, path, changes, expected] of WRITES) {
      const write = (more: object) =>
        isOpen(cloud.updateDoc(cloud.doc(of(uid), path), { ...changes, ...more }));
      // Without the server's time even a permitted change must be refused. This attempt comes
      // first, while the document is still as stored.
      expect([uid, path, changes, await write({})]).toEqual([uid, path, changes, false]);
      const isStored = await write({ _savedAt: cloud.serverTimestamp() });
      expect([uid, path, changes, isStored]).toEqual([uid, path, changes, expected]);
      // `setDoc` without options replaces the whole document, so fields that the row has added
      // vanish as well.
      await cloud.setDoc(cloud.doc(host, path), STORED[path] ?? {});
    }
    // Even in her own folder a person can neither delete a document nor create one.
    const own = 'users/anna/campaigns/c1';
    expect(await isOpen(cloud.deleteDoc(cloud.doc(of('anna'), own)))).toBe(false);
    const record = { _savedAt: cloud.serverTimestamp() };
    expect(await isOpen(cloud.setDoc(cloud.doc(of('anna'), `${own}x`), record))).toBe(false);
  });
});
