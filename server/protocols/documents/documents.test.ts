import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app';
import * as fs from 'firebase/firestore';
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { createClock } from '../../store/clock';
import { openDatabase } from '../../store/database';
import { createDocumentStore } from '../../store/documents';
import { parentOf } from '../../store/documents/query';
import { makeFolder } from '../../testParts';
import { startDocuments } from './testDocuments';

const folder = makeFolder();
const apps: FirebaseApp[] = [];
let server: Awaited<ReturnType<typeof startDocuments>>;
let db: fs.Firestore;
let other: fs.Firestore;

/** One more person with a client of their own. */
const join = (settings: fs.FirestoreSettings = {}, { port = server.port, uid = 'anna' } = {}) => {
  const app = initializeApp({ projectId: 'demo-zund', apiKey: 'local' }, `client${apps.length}`);
  apps.push(app);
  const firestore = fs.initializeFirestore(app, settings);
  fs.connectFirestoreEmulator(firestore, '127.0.0.1', port, { mockUserToken: uid });
  return firestore;
};

/** What a listener shows, one entry for each snapshot that the server has confirmed. */
const follow = (query: fs.Query) => {
  const shown: string[] = [];
  const failures: string[] = [];
  const stop = fs.onSnapshot(
    query,
    { includeMetadataChanges: true },
    ({ docs, metadata }) => {
      if (metadata.fromCache || metadata.hasPendingWrites) return;
      shown.push(docs.map(({ id }) => id).join(' '));
    },
    ({ code }) => failures.push(code),
  );
  return { shown, failures, stop };
};

let count = 0;
let things: fs.CollectionReference;
const fill = async (data: Record<string, object>) => {
  const batch = fs.writeBatch(db);
  for (const [id, fields] of Object.entries(data)) batch.set(fs.doc(things, id), fields);
  await batch.commit();
};

beforeAll(async () => {
  fs.setLogLevel('silent');
  server = await startDocuments({ dataFolder: folder.path });
  db = join();
  other = join();
});
beforeEach(() => {
  things = fs.collection(db, `places/p${++count}/things`);
});
afterAll(async () => {
  await Promise.all(apps.map(deleteApp));
  await server.stop();
  folder.remove();
});

test('writes are worked out by the server and read back by others', async () => {
  const mine = fs.doc(things, 'a');
  const theirs = fs.doc(other, mine.path);
  const date = new Date('2027-01-02T03:04:05.678Z');
  const values = {
    text: 'é😀',
    nan: Number.NaN,
    big: 2 ** 53,
    low: -0.5,
    none: null,
    date,
    list: [1, { deep: true }],
    map: {},
  };
  await fs.setDoc(mine, { ...values, n: 1, map: { keep: 1, drop: 2 }, tags: ['x', 'y'], 'odd.name': 1 });
  await fs.updateDoc(mine, {
    n: fs.increment(2),
    'map.drop': fs.deleteField(),
    'map.new': 3,
    tags: fs.arrayUnion('y', 'z'),
    _savedAt: fs.serverTimestamp(),
  });
  await fs.updateDoc(mine, { tags: fs.arrayRemove('x') });
  await fs.setDoc(mine, { map: { merged: true }, fresh: fs.increment(0.5) }, { merge: true });
  const data = (await fs.getDoc(theirs)).data();
  expect(data).toMatchObject({
    text: 'é😀',
    nan: Number.NaN,
    big: 2 ** 53,
    low: -0.5,
    none: null,
    list: [1, { deep: true }],
    n: 3,
    map: { keep: 1, new: 3, merged: true },
    tags: ['y', 'z'],
    'odd.name': 1,
    fresh: 0.5,
  });
  expect(data?.date.toDate()).toEqual(date);
  expect(data?.map).not.toHaveProperty('drop');
  expect(data?._savedAt.nanoseconds % 1_000_000).toBe(0);

  await fs.deleteDoc(mine);
  expect((await fs.getDoc(theirs)).exists()).toBe(false);
});

test('a refused write is given up, and the ones behind it go through', async () => {
  const failed = fs.updateDoc(fs.doc(things, 'none'), { n: 1 });
  const nested = fs.setDoc(fs.doc(things, 'deep'), JSON.parse(`${'{"a":'.repeat(30)}1${'}'.repeat(30)}`));
  const large = fs.setDoc(fs.doc(things, 'large'), { text: 'x'.repeat(1024 * 1024) });
  const good = fs.setDoc(fs.doc(things, 'good'), { n: 1 });
  await expect(failed).rejects.toMatchObject({ code: 'not-found' });
  await expect(nested).rejects.toMatchObject({ code: 'invalid-argument' });
  await expect(large).rejects.toMatchObject({ code: 'invalid-argument' });
  await good;
  expect((await fs.getDocs(things)).size).toBe(1);
});

test('queries', async () => {
  await fill({
    a: { n: 1, s: 'x', tags: ['red'], at: { x: 1 } },
    b: { n: 2, s: 'x', tags: ['red', 'blue'], at: { x: 2 } },
    c: { n: 3, s: 'y', tags: [], at: { x: 3 } },
    d: { n: 4, s: 'y', tags: ['blue'] },
    e: { n: null, s: null },
    f: { s: 'z' },
  });
  const { where, orderBy, limit, limitToLast, startAfter, startAt, endBefore, endAt, documentId, or, and } =
    fs;
  const cases: [string, fs.QueryConstraint[]][] = [
    ['a b c d e f', []],
    ['f e d c b a', [orderBy(documentId(), 'desc')]],
    ['a b', [where('s', '==', 'x')]],
    ['c d f', [where('s', '>', 'x')]],
    ['a b c d f', [where('s', '!=', null)]],
    ['c d f', [where('s', 'not-in', ['x'])]],
    ['a b f', [where('s', 'in', ['x', 'z'])]],
    ['b d', [where('tags', 'array-contains', 'blue')]],
    ['a b d', [where('tags', 'array-contains-any', ['blue', 'red'])]],
    ['b c', [where('at.x', '>=', 2)]],
    ['e a b c d', [orderBy('n')]],
    ['d c', [orderBy('n', 'desc'), limit(2)]],
    ['c d', [orderBy('n'), limitToLast(2)]],
    ['c d', [orderBy('n'), startAfter(2)]],
    ['b c', [orderBy('n'), startAt(2), endBefore(4)]],
    ['c b a', [orderBy('n', 'desc'), startAfter(4), endAt(1)]],
    ['b a d c', [orderBy('s'), orderBy('n', 'desc'), startAfter(null), limit(4)]],
    ['b d', [where(documentId(), 'in', ['d', 'b', 'none'])]],
    ['d b', [where('tags', 'array-contains', 'blue'), where('n', '>', 1), orderBy('n', 'desc')]],
  ];
  const found = await Promise.all(
    cases.map(([, constraints]) => fs.getDocs(fs.query(things, ...constraints))),
  );
  expect(found.map(({ docs }) => docs.map(({ id }) => id).join(' '))).toEqual(cases.map(([ids]) => ids));
  const either = fs.query(things, or(where('n', '==', 1), and(where('s', '==', 'y'), where('n', '>', 3))));
  expect((await fs.getDocs(either)).docs.map(({ id }) => id)).toEqual(['a', 'd']);

  const numbers = { count: fs.count(), sum: fs.sum('n'), average: fs.average('n') };
  const totals = await fs.getAggregateFromServer(things, numbers);
  expect(totals.data()).toEqual({ count: 6, sum: 10, average: 2.5 });
});

describe('listeners', () => {
  test('hear what enters, changes and leaves, over all collections of a name', async () => {
    await fill({ a: { to: ['me'], n: 1 }, b: { to: ['you'], n: 2 } });
    const group = fs.query(
      fs.collectionGroup(other, 'things'),
      fs.where('to', 'array-contains', 'me'),
      fs.where('n', '>', 0),
      fs.orderBy('n'),
    );
    const { shown, stop } = follow(group);
    await expect.poll(() => shown.at(-1)).toBe('a');
    await fs.updateDoc(fs.doc(things, 'b'), { to: ['me'], n: 0.5 });
    await expect.poll(() => shown.at(-1)).toBe('b a');
    await fs.setDoc(fs.doc(db, `places/elsewhere${count}/things/c`), { to: ['me'], n: 3 });
    await expect.poll(() => shown.at(-1)).toBe('b a c');
    await fs.updateDoc(fs.doc(things, 'a'), { n: 9 });
    await expect.poll(() => shown.at(-1)).toBe('b c a');
    await fs.updateDoc(fs.doc(things, 'b'), { n: 0 });
    await fs.deleteDoc(fs.doc(things, 'a'));
    await expect.poll(() => shown.at(-1)).toBe('c');
    stop();
  });

  test('with a limit are filled up again', async () => {
    await fill({ a: { n: 1 }, b: { n: 2 }, c: { n: 3 } });
    const { shown, stop } = follow(
      fs.query(fs.collection(other, things.path), fs.orderBy('n', 'desc'), fs.limit(2)),
    );
    await expect.poll(() => shown.at(-1)).toBe('c b');
    await fs.setDoc(fs.doc(things, 'd'), { n: 4 });
    await expect.poll(() => shown.at(-1)).toBe('d c');
    await fs.deleteDoc(fs.doc(things, 'c'));
    await expect.poll(() => shown.at(-1)).toBe('d b');
    stop();
  });

  test('work by long polling too', async () => {
    const polling = join({ experimentalForceLongPolling: true });
    const { shown, stop } = follow(fs.collection(polling, things.path));
    await expect.poll(() => shown.at(-1)).toBe('');
    for (const id of ['a', 'b', 'c']) await fs.setDoc(fs.doc(things, id), {});
    await expect.poll(() => shown.at(-1)).toBe('a b c');
    stop();
  });

  test('that were away are told what they missed, also after a restart of the server', async () => {
    await fill({ a: { n: 1 }, b: { n: 1 }, c: { n: 1 }, d: { n: 1 } });
    const query = fs.query(fs.collection(other, things.path), fs.where('n', '==', 1));
    const before = follow(query);
    await expect.poll(() => before.shown.at(-1)).toBe('a b c d');
    await fs.disableNetwork(other);
    await fs.updateDoc(fs.doc(things, 'a'), { n: 2 });
    await fs.deleteDoc(fs.doc(things, 'b'));
    await fs.updateDoc(fs.doc(things, 'c'), { more: true });
    await fs.setDoc(fs.doc(things, 'e'), { n: 1 });
    await fs.enableNetwork(other);
    await expect.poll(() => before.shown.at(-1)).toBe('c d e');

    const { port } = server;
    await server.stop();
    const waiting = fs.setDoc(fs.doc(things, 'f'), { n: 1 });
    server = await startDocuments({ dataFolder: folder.path, port });
    await waiting;
    await expect.poll(() => before.shown.at(-1)).toBe('c d e f');
    before.stop();
  });

  test('that stop reading do not hold the server up, and get everything in the end', async () => {
    // Much more than a client may leave unread.
    const text = 'x'.repeat(100_000);
    for (let i = 0; i < 4; i++)
      await fill(Object.fromEntries([...'abcdefghij'].map(id => [`${id}${i}`, { text }])));
    const { shown, stop } = follow(fs.collection(other, things.path));
    const writes = Promise.all([...'abcdefghij'].map(id => fs.setDoc(fs.doc(things, `${id}4`), { text })));
    await expect.poll(() => shown.at(-1)?.split(' ').length).toBe(50);
    await writes;
    stop();
  });
});

test('what another process writes is heard too', async () => {
  const { shown, stop } = follow(fs.collection(other, things.path));
  await expect.poll(() => shown.at(-1)).toBe('');
  const database = openDatabase(folder.path);
  createDocumentStore(database, createClock(database)).commit([
    { kind: 'update', path: `${things.path}/a`, fields: {}, transforms: [] },
  ]);
  database.close();
  await expect.poll(() => shown.at(-1)).toBe('a');
  stop();
});

const listenAddress = (port: number) =>
  `http://127.0.0.1:${port}/google.firestore.v1.Firestore/Listen/channel`;

/** Listens to all things by plain requests. Gives the channel's address. */
const openChannel = async (port: number) => {
  const address = listenAddress(port);
  const root = 'projects/demo-zund/databases/(default)';
  const query = {
    parent: `${root}/documents/${parentOf(things.path)}`,
    structuredQuery: { from: [{ collectionId: 'things' }] },
  };
  const listen = JSON.stringify({ database: root, addTarget: { targetId: 2, query } });
  const body = new URLSearchParams({ count: '1', ofs: '0', req0___data__: listen });
  const greeting = await (await fetch(address, { method: 'POST', body })).text();
  return `${address}?SID=${/"c","([^"]+)"/.exec(greeting)?.[1]}`;
};

test('one client cannot open any number of channels', async () => {
  const { port, stop } = await startDocuments({ dataFolder: folder.path, limits: { perClient: 2 } });
  const open = async () => (await fetch(listenAddress(port), { method: 'POST' })).status;
  expect([await open(), await open(), await open()]).toEqual([200, 200, 429]);
  await stop();
});

test('a compressed channel holds nothing back', async () => {
  const back = await fetch(`${await openChannel(server.port)}&AID=0`, {
    headers: { 'accept-encoding': 'gzip' },
  });
  expect(back.headers.get('content-encoding')).toBe('gzip');
  const reader = back.body?.pipeThrough(new TextDecoderStream()).getReader();
  for (const id of ['first', 'second', 'third']) {
    await fill({ [id]: {} });
    let heard = '';
    while (!heard.includes(`/${id}"`)) heard += (await reader?.read())?.value ?? '';
  }
  await reader?.cancel();
});

test('each snapshot has a later time, also without a commit in between and after a restart', async () => {
  const readTime = async (port: number) => {
    const back = await fetch(`${await openChannel(port)}&AID=0`);
    const reader = back.body?.pipeThrough(new TextDecoderStream()).getReader();
    let heard = '';
    while (!heard.includes('NO_CHANGE')) heard += (await reader?.read())?.value ?? '';
    await reader?.cancel();
    return /NO_CHANGE.*?"readTime":"([^"]+)"/.exec(heard)?.[1] ?? '';
  };
  const times = [await readTime(server.port), await readTime(server.port)];
  const next = await startDocuments({ dataFolder: folder.path });
  times.push(await readTime(next.port));
  await next.stop();
  expect(times).toEqual([...new Set(times)].toSorted());
  expect(times).toHaveLength(3);
});

test('a client that never reads costs little memory, and no more after a while', async () => {
  const text = 'x'.repeat(100_000);
  for (let i = 0; i < 4; i++)
    await fill(Object.fromEntries([...'abcdefghij'].map(id => [`${id}${i}`, { text }])));
  const { port, store, stop } = await startDocuments({
    dataFolder: folder.path,
    limits: { idle: 100, heartbeat: 50 },
  });
  const load = vi.spyOn(store, 'load');
  const channel = await openChannel(port);
  await expect.poll(() => load.mock.calls.length).toBeGreaterThan(10);
  await expect
    .poll(async () => (await fetch(channel, { method: 'POST' })).text(), { interval: 200 })
    .toContain('Unknown SID');
  expect(load.mock.calls.length).toBeLessThan(30);
  await stop();
});

test('transactions of two clients count every step', async () => {
  await fill({ counter: { n: 0 } });
  const step = (firestore: fs.Firestore) =>
    fs.runTransaction(firestore, async transaction => {
      const counter = fs.doc(firestore, things.path, 'counter');
      const { n } = (await transaction.get(counter)).data() as { n: number };
      transaction.update(counter, { n: n + 1 });
    });
  await Promise.all([step(db), step(other), step(db)]);
  expect((await fs.getDoc(fs.doc(things, 'counter'))).data()).toEqual({ n: 3 });
});

test('what leaves the results of a listener shows nothing to those who may not read it', async () => {
  const own = makeFolder();
  const { port, store, stop } = await startDocuments({
    dataFolder: own.path,
    guard: { readDocument: (caller, _path, data) => data?.owner === caller?.uid },
  });
  const write = (id: string, owner: string) =>
    store.commit([
      { kind: 'update', path: `notes/${id}`, fields: { owner: { stringValue: owner } }, transforms: [] },
    ]);
  for (const id of ['a', 'b', 'c']) write(id, 'eve');
  const localCache = fs.memoryLocalCache({ garbageCollector: fs.memoryLruGarbageCollector() });
  const eve = join({ localCache }, { port, uid: 'eve' });
  const mine = fs.query(fs.collection(eve, 'notes'), fs.where('owner', '==', 'eve'));
  const { shown, stop: leave } = follow(mine);
  /** What the client was told, also of documents that it does not show. */
  const getKnown = async () => {
    const all = await fs.getDocsFromCache(fs.collection(eve, 'notes'));
    return all.docs.map(found => `${found.id} ${found.data().owner}`);
  };

  await expect.poll(() => shown.at(-1)).toBe('a b c');
  write('a', 'adam');
  await expect.poll(() => shown.at(-1)).toBe('b c');
  expect(await getKnown()).toEqual(['b eve', 'c eve']);

  await fs.disableNetwork(eve);
  write('b', 'adam');
  write('d', 'adam');
  await fs.enableNetwork(eve);
  await expect.poll(() => shown.at(-1)).toBe('c');
  expect(await getKnown()).toEqual(['c eve']);
  leave();
  await stop();
  own.remove();
});

test('the rules are asked about every access, with all that they need to know', async () => {
  const asked: unknown[] = [];
  const hidden = new Set<string>();
  const own = makeFolder();
  const strict = await startDocuments({
    dataFolder: own.path,
    guard: {
      readDocument: (_caller, path) => !hidden.has(path),
      queryDocuments: (caller, query) => {
        asked.push([caller?.uid, query]);
        return query.where.some(([field]) => field === 'owner');
      },
      writeDocument: (caller, write) => {
        asked.push([caller?.uid, write]);
        return !write.fields.some(field => field.startsWith('protected'));
      },
    },
  });
  const eve = join({}, { port: strict.port, uid: 'eve' });
  const mine = fs.doc(eve, 'notes/mine');
  const denied = { code: 'permission-denied' };

  await fs.setDoc(mine, { owner: 'eve', _savedAt: fs.serverTimestamp() });
  const after = { owner: 'eve', _savedAt: expect.any(Date) };
  const write = {
    path: 'notes/mine',
    before: undefined,
    after,
    fields: ['owner', '_savedAt'],
    stamped: ['_savedAt'],
  };
  expect(asked.pop()).toEqual(['eve', write]);
  await expect(fs.updateDoc(mine, { 'protected.banned': false })).rejects.toMatchObject(denied);
  strict.store.commit([
    { kind: 'update', path: 'notes/mine', fields: { protected: { mapValue: {} } }, transforms: [] },
  ]);
  await expect(fs.setDoc(mine, { owner: 'eve' })).rejects.toMatchObject(denied);

  // By hand a client can set the server's time, and something else right after it.
  const root = 'projects/demo-zund/databases/(default)/documents';
  const updateTransforms = [{ setToServerValue: 'REQUEST_TIME' }, { increment: { integerValue: '1' } }];
  const sent = {
    update: { name: `${root}/notes/mine` },
    updateMask: {},
    updateTransforms: updateTransforms.map(one => ({ fieldPath: '_savedAt', ...one })),
  };
  const commitAddress = `http://127.0.0.1:${strict.port}/v1/${root}:commit`;
  await fetch(commitAddress, { method: 'POST', body: JSON.stringify({ writes: [sent] }) });
  expect(asked.pop()).toMatchObject([undefined, { fields: ['_savedAt'], stamped: [] }]);

  await expect(fs.getDocs(fs.collection(eve, 'notes'))).rejects.toMatchObject(denied);
  await expect(fs.getCountFromServer(fs.collection(eve, 'notes'))).rejects.toMatchObject(denied);
  await fs.getDocs(fs.query(fs.collection(eve, 'notes'), fs.where('owner', '==', 'eve')));
  expect(asked.pop()).toEqual(['eve', { from: 'notes', group: false, where: [['owner', '==', 'eve']] }]);

  const lost = new Promise(resolve => fs.onSnapshot(mine, () => undefined, resolve));
  await fs.getDoc(mine);
  hidden.add('notes/mine');
  strict.store.commit([{ kind: 'update', path: 'notes/mine', fields: {}, transforms: [] }]);
  expect(await lost).toMatchObject(denied);
  await strict.stop();
  own.remove();
});
