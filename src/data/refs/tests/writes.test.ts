import { signInWithEmailAndPassword, signOut } from 'firebase/auth';
import { disableNetwork } from 'firebase/firestore';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import firebase from '../../../core/cloud';
import { resetFirestore } from '../../../core/cloud/data';
import { wait } from '../../../core/wait';
import { FieldValue } from '../../db/vocabulary';
import { onRefusedWrite } from '../refusals';
import { remoteAdapter } from '../remoteAdapter';
import { openPhone, PERSON, type Phone } from './kit';

const macro = (value: string) => ({ value });

let phone: Phone;
let other: Awaited<ReturnType<Phone['joinOtherDevice']>>;
let path: string;
beforeAll(async () => {
  phone = await openPhone();
  other = await phone.joinOtherDevice();
  path = phone.campaigns;
  await phone.seed({
    [`${path}/a`]: {
      macros: { m1: macro('old'), m2: macro('old') },
      userStatus: 1,
      protected: { initialSeq: 7 },
    },
    [`${path}/b`]: { userStatus: 1 },
  });
  await phone.db.collection(path).get({ source: 'server' });
});
afterEach(() => {
  phone.server.test.refuseWrites = [];
});
afterAll(() => phone.close());

const getRow = (id: string) => phone.db.collection(path).doc(id).get();

test('a write is in the row at once and at the server soon, within what the access rules allow', async () => {
  const a = phone.db.doc(`${path}/a`);
  const [row] = await Promise.all([
    a.update({ 'macros.m1': macro('new'), userStatus: FieldValue.increment(1) }),
    a.update({ lastNPCs: ['x'] }),
  ]);
  expect(row).toMatchObject({
    macros: { m1: macro('new'), m2: macro('old') },
    userStatus: 2,
    _syncStatus: 'synced',
  });
  expect(await getRow('a')).toMatchObject({ userStatus: 2, lastNPCs: ['x'], protected: { initialSeq: 7 } });
  await expect
    .poll(() => other.read(`${path}/a`))
    .toMatchObject({ macros: { m1: macro('new'), m2: macro('old') }, userStatus: 2, lastNPCs: ['x'] });
  // Two at once keep their order, whichever has more to read first.
  phone.db.localDb.cacheListener.resetAll();
  const b = phone.db.doc(`${path}/b`);
  await Promise.all([b.update({ userStatus: 1 }), b.set({ userStatus: 4 })]);
  expect(await getRow('b')).toMatchObject({ userStatus: 4 });
  const before = (await getRow('a'))?._savedAt;
  await a.update({ showRollResult: true });
  // The server's time comes with its answer.
  await expect.poll(async () => ((await getRow('a'))?._savedAt as Date) > (before as Date)).toBe(true);
});

test("after a refusal the rows hold the server's values, and no load hears that they were gone", async () => {
  await phone.restart(); // the new client's cache is empty
  const heard: string[] = [];
  const stop = phone.db.collection(path).onLoad(changes => heard.push(...changes.map(({ type }) => type)));
  phone.server.test.refuseWrites = ['users'];
  const { db } = phone;
  const refused: unknown[] = [];
  const stopHearing = onRefusedWrite(({ ref, data }) => refused.push([ref.id, data.userStatus]));
  expect(await db.doc(`${path}/b`).update({ userStatus: 5 })).toMatchObject({ userStatus: 5 });
  await expect.poll(async () => (await getRow('b'))?.userStatus).toBe(1);
  expect(refused).toEqual([['b', 5]]);
  stopHearing();

  expect(await db.doc(`${path}/b`).delete()).toMatchObject({ userStatus: 1 });
  await expect.poll(async () => (await getRow('b'))?.userStatus).toBe(1);

  expect(await db.doc(`${path}/unknown`).create({ userStatus: 1 })).toMatchObject({ userStatus: 1 });
  await expect.poll(() => getRow('unknown')).toBeUndefined();

  const merged = await db.doc(`${path}/a`).set({ macros: { m2: macro('x') } }, { merge: true });
  expect(merged).toMatchObject({
    macros: { m1: macro('new'), m2: macro('x') },
    protected: { initialSeq: 7 },
  });
  await expect.poll(async () => (await getRow('a'))?.macros).toEqual({ m1: macro('new'), m2: macro('old') });

  const batch = db.collection(path).batch();
  batch.update('a', { userStatus: 9 });
  batch.delete('b');
  await batch.commit();
  expect(await getRow('b')).toBeUndefined();
  await expect
    .poll(async () => [(await getRow('a'))?.userStatus, (await getRow('b'))?.userStatus])
    .toEqual([2, 1]);
  expect(heard).not.toContain('removed');
  stop();
});

test('an answer that a write has overtaken does not come over the rows', async () => {
  const { runQuery } = remoteAdapter;
  const all = phone.db.collection(path);
  const reads = { collection: all, query: all.where('userStatus', '>', 0) };
  for (const [lastNPC, read] of Object.entries(reads)) {
    await other.update(`${path}/a`, { userStatus: 2 });
    vi.spyOn(remoteAdapter, 'runQuery').mockImplementationOnce(async query => {
      const answer = await runQuery(query);
      expect(answer.docs.map(({ key }) => key)).toContain('a');
      const before = (await getRow('a'))?._savedAt as Date;
      await phone.db.doc(`${path}/a`).update({ lastNPCs: [lastNPC] });
      await expect.poll(async () => ((await getRow('a'))?._savedAt as Date) > before).toBe(true);
      return answer;
    });
    await read.get({ source: 'server' });
    expect(await getRow('a')).toMatchObject({ lastNPCs: [lastNPC] });
  }
});

test('a write that found no connection before the app ended arrives once after the next start', async () => {
  const { getDoc } = remoteAdapter;
  const before = await getDoc(path, 'b');
  await disableNetwork(phone.firestore);
  const at = new Date(1_700_000_000_123);
  const { db } = phone;
  await db.doc(`${path}/b`).update({ userStatus: FieldValue.increment(10), userStatusAt: at });
  const batch = db.batch();
  batch.update(`${path}/b`, { macros: { first: macro('2024-01-02T03:04:05.678Z') } });
  await batch.commit();
  // The app's end can overtake a write on its way to the client.
  const cut = new Error('The client has already been terminated.');
  vi.spyOn(remoteAdapter, 'batchWrite').mockRejectedValueOnce(cut);
  await db.doc(`${path}/b`).update({ 'macros.second': macro('2') });
  const expected = { userStatus: 11, macros: { second: macro('2') } };
  expect(await getRow('b')).toMatchObject(expected);

  await phone.restart();
  expect(await getRow('b')).toMatchObject(expected);
  // What the server still has must not come over the rows meanwhile, nor an answer that the writes have overtaken.
  vi.spyOn(remoteAdapter, 'getDoc').mockImplementationOnce(async (...place) => {
    await getDoc(...place);
    await expect.poll(() => phone.db.localDb.countAll('_unsentWrites')).toBe(0);
    return before;
  });
  expect(await phone.db.doc(`${path}/b`).get({ source: 'server' })).toMatchObject(expected);
  await expect.poll(() => other.read(`${path}/b`)).toMatchObject(expected);
  expect((await other.read(`${path}/b`))?.userStatusAt.toDate()).toEqual(at);
  expect((await other.read(`${path}/b`))?.macros.first).toEqual(macro('2024-01-02T03:04:05.678Z'));

  await expect.poll(() => phone.db.localDb.countAll('_unsentWrites')).toBe(0);
  await phone.restart();
  // Own writes at the start of a run are not to be taken for those of an earlier one, however late these are read.
  const first = phone.db;
  const { getAll } = first.localDb;
  first.localDb.getAll = async all => {
    await wait(50);
    return getAll(all);
  };
  await Promise.all(
    [1, 2, 3].map(() => first.doc(`${path}/b`).update({ userStatus: FieldValue.increment(1) })),
  );
  await expect.poll(() => first.localDb.countAll('_unsentWrites')).toBe(0);
  expect(await other.read(`${path}/b`)).toMatchObject({ ...expected, userStatus: 14 });
});

test('a write that a logout cut off does not shut its document out after the next sign-in', async () => {
  const b = phone.db.doc(`${path}/b`);
  await disableNetwork(phone.firestore);
  await b.update({ userStatus: 5 });
  await phone.db.reset();
  await resetFirestore();
  await signOut(firebase.auth());
  await signInWithEmailAndPassword(firebase.auth(), ...PERSON);
  expect(await b.get({ source: 'server' })).toMatchObject({ userStatus: 14 });
});
