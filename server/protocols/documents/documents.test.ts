import * as fs from 'firebase/firestore';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { fill, openClients, openThings } from './testClients';

let server: Awaited<ReturnType<typeof openClients>>;
let db: fs.Firestore;
let other: fs.Firestore;
beforeAll(async () => {
  server = await openClients();
  [db, other] = [server.join(), server.join()];
});
afterAll(() => server.close());

test('writes are worked out by the server and read back by others', async () => {
  const things = openThings(db);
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
  const things = openThings(db);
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
  const things = openThings(db);
  await fill(things, {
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

test('transactions of two clients count every step', async () => {
  const things = openThings(db);
  await fill(things, { counter: { n: 0 } });
  const step = (firestore: fs.Firestore) =>
    fs.runTransaction(firestore, async transaction => {
      const counter = fs.doc(firestore, things.path, 'counter');
      const { n } = (await transaction.get(counter)).data() as { n: number };
      transaction.update(counter, { n: n + 1 });
    });
  await Promise.all([step(db), step(other), step(db)]);
  expect((await fs.getDoc(fs.doc(things, 'counter'))).data()).toEqual({ n: 3 });
});
