import { createUserWithEmailAndPassword, signInWithEmailAndPassword, signOut } from 'firebase/auth';
import { goOffline } from 'firebase/database';
import { collection, doc, getDoc, getDocFromCache, getDocs, onSnapshot, setDoc } from 'firebase/firestore';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { getSyncTimestamp, setServerOffset } from '../clock';
import { setTimesyncOffset, store } from '../store';
import firebase, {
  type Cloud,
  createCloud,
  fetchRemoteConfig,
  getDownloadUrl,
  getReachableUrl,
  getRemoteConfig,
  type LocalSettings,
  loadAuth,
  setCloud,
} from '.';
import {
  firestoreServerTimestamp,
  getDatabase,
  getDataFromSnapshot,
  getFirestore,
  resetFirestore,
} from './data';
import { getLocalServerSettings } from './settings';

const HOST = '127.0.0.1';
const AHEAD = 3_600_000;
const ANN = ['ann@example.org', 'secret1'] as const;

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  server = await openTestServer(
    {
      guard: {
        readDocument: caller => !!caller,
        queryDocuments: caller => !!caller,
        writeDocument: caller => !!caller,
        readNode: () => true,
        writeNode: () => true,
      },
    },
    { now: () => Date.now() + AHEAD },
  );
  const answer = await fetch(`http://${HOST}:${server.ports.page}/settings.json`);
  const settings = getLocalServerSettings((await answer.json()) as LocalSettings, HOST);
  cloud = createCloud({ ...settings, remoteConfig: { VERSION_MIN: '2.0.0', VERSION_LATEST: '' } }, 'cloud');
  setCloud(cloud);
  await createUserWithEmailAndPassword(firebase.auth(), ...ANN);
});
afterAll(async () => {
  await cloud.close();
  setServerOffset(0);
  store.dispatch(setTimesyncOffset(0));
  await server.close();
});

it('knows the first authentication state', async () => {
  await signOut(firebase.auth());
  expect(await loadAuth()).toBeNull();
  const { user } = await signInWithEmailAndPassword(firebase.auth(), ...ANN);
  expect((await loadAuth())?.uid).toBe(user.uid);
});

it('turns snapshots into plain records', async () => {
  const games = collection(getFirestore(), 'games');
  expect(getDataFromSnapshot(await getDocs(games))).toEqual([]);
  const game = doc(games, 'g1');
  expect(getDataFromSnapshot(await getDoc(game))).toBeNull();

  const first = new Promise<unknown>(resolve => {
    const unsubscribe = onSnapshot(game, { includeMetadataChanges: true }, snapshot => {
      if (!snapshot.exists()) return;
      unsubscribe();
      resolve(getDataFromSnapshot(snapshot));
    });
  });
  const at = new Date(1_700_000_000_123);
  await setDoc(game, { key: 'other', at, savedAt: firestoreServerTimestamp(), list: [{ at }] });
  const record = { key: 'g1', at, savedAt: expect.any(Date), list: [{ at }] };
  expect(await first).toEqual(record); // the server's time is estimated until it is known
  expect(getDataFromSnapshot(await getDocs(games))).toEqual([record]);
  expect(getDataFromSnapshot(undefined)).toBeUndefined();
});

it("follows the server's clock", async () => {
  const getDeviation = () => Math.abs(getSyncTimestamp().getTime() - Date.now() - AHEAD);
  getDatabase();
  await expect.poll(getDeviation).toBeLessThan(2000);

  // The next run starts without a connection.
  setServerOffset(0);
  const next = createCloud(cloud.settings, 'next');
  goOffline(getDatabase(next));
  setCloud(next);
  await expect.poll(getDeviation).toBeLessThan(2000);
  setCloud(cloud);
  await next.close();
});

it('forgets cached documents at a logout and goes on with a new client', async () => {
  const before = getFirestore();
  await setDoc(doc(before, 'saved/s1'), {});
  await expect(getDocFromCache(doc(before, 'saved/s1'))).resolves.toBeDefined();
  await resetFirestore();
  const after = getFirestore();
  expect(after).not.toBe(before);
  await expect(getDocFromCache(doc(after, 'saved/s1'))).rejects.toMatchObject({ code: 'unavailable' });
  expect((await getDoc(doc(after, 'saved/s1'))).exists()).toBe(true);
});

it('reads remote configuration, and defaults for empty and absent values', async () => {
  await fetchRemoteConfig();
  expect(getRemoteConfig('VERSION_MIN', '0.0.0')).toBe('2.0.0');
  expect(getRemoteConfig('VERSION_LATEST', '1.0.0')).toBe('1.0.0');
  expect(getRemoteConfig('OTHER', 'x')).toBe('x');
});

it('makes the public link of a stored file, and finds the way to one that the local server made', () => {
  const { projectId, storageBucket } = firebase.auth().app.options;
  expect(storageBucket).toBe(projectId);
  const path = `/v0/b/${storageBucket}/o/images%2Fc1%2Fa%20b.jpg?alt=media&token=t-1`;
  const link = `http://${HOST}:${server.ports.files}${path}`;
  expect(getDownloadUrl('images/c1/a b.jpg', 't-1')).toBe(link);
  expect(getReachableUrl(`http://localhost:1${path}`)).toBe(link);
  expect(getReachableUrl('http://localhost:1/inviteByLink/abc')).toBe(`http://${HOST}:1/inviteByLink/abc`);
  expect(getReachableUrl('http://localhost:1/other.jpg')).toBe('http://localhost:1/other.jpg');
});
