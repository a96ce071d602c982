/*
 * Checks through real Firestore clients that listeners are told of what changes on a running
 * server. The tests share that server and two of its clients: `db` does the writing and `other`
 * the listening, so news has to travel through the server to be seen. Each test follows a query
 * and polls the last entry of `shown`, a text with the ids of the current results in order.
 * Polling is needed because a finished write says nothing about when the other client hears of it.
 */
import * as fs from 'firebase/firestore';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createClock } from '../../store/clock';
import { openDatabase } from '../../store/database';
import { createDocumentStore } from '../../store/documents';
import { fill, follow, openClients, openThings } from './testClients';

let server: Awaited<ReturnType<typeof openClients>>;
let db: fs.Firestore;
let other: fs.Firestore;
beforeAll(async () => {
  server = await openClients();
  [db, other] = [server.join(), server.join()];
});
afterAll(() => server.close());

test('listeners hear what enters, changes and leaves, over all collections of a name', async () => {
  const things = openThings(db);
  await fill(things, { a: { to: ['me'], n: 1 }, b: { to: ['you'], n: 2 } });
  const group = fs.query(
    fs.collectionGroup(other, 'things'),
    fs.where('to', 'array-contains', 'me'),
    fs.where('n', '>', 0),
    fs.orderBy('n'),
  );
  const { shown, stop } = follow(group);
  await expect.poll(() => shown.at(-1)).toBe('a');
  // This write makes 'b' match `to` and also sorts it before 'a', since 0.5 < 1.
  await fs.updateDoc(fs.doc(things, 'b'), { to: ['me'], n: 0.5 });
  await expect.poll(() => shown.at(-1)).toBe('b a');
  await fs.setDoc(fs.doc(openThings(db), 'c'), { to: ['me'], n: 3 });
  await expect.poll(() => shown.at(-1)).toBe('b a c');
  // Now 'a' moves behind 'c', as 9 > 3, without entering or leaving the results.
  await fs.updateDoc(fs.doc(things, 'a'), { n: 9 });
  await expect.poll(() => shown.at(-1)).toBe('b c a');
  // Two ways to leave: 'b' still exists but fails `n > 0`, while 'a' is deleted.
  await fs.updateDoc(fs.doc(things, 'b'), { n: 0 });
  await fs.deleteDoc(fs.doc(things, 'a'));
  await expect.poll(() => shown.at(-1)).toBe('c');
  stop();
});

test('listeners with a limit are filled up again', async () => {
  const things = openThings(db);
  await fill(things, { a: { n: 1 }, b: { n: 2 }, c: { n: 3 } });
  const { shown, stop } = follow(
    fs.query(fs.collection(other, things.path), fs.orderBy('n', 'desc'), fs.limit(2)),
  );
  await expect.poll(() => shown.at(-1)).toBe('c b');
  // With n = 4 this goes to the front, and 'b' falls out of the two places.
  await fs.setDoc(fs.doc(things, 'd'), { n: 4 });
  await expect.poll(() => shown.at(-1)).toBe('d c');
  // Nothing is written to 'b' here, yet it has to come back into the place that 'c' leaves.
  await fs.deleteDoc(fs.doc(things, 'c'));
  await expect.poll(() => shown.at(-1)).toBe('d b');
  stop();
});

test('listeners work by long polling too', async () => {
  const things = openThings(db);
  const polling = server.join({ experimentalForceLongPolling: true });
  const { shown, stop } = follow(fs.collection(polling, things.path));
  // The empty result has to arrive first, so that the writes below reach a listener that is
  // already running.
  await expect.poll(() => shown.at(-1)).toBe('');
  for (const id of ['a', 'b', 'c']) await fs.setDoc(fs.doc(things, id), {});
  await expect.poll(() => shown.at(-1)).toBe('a b c');
  stop();
});

test('listeners that were away are told what they missed, also after a restart of the server', async () => {
  const things = openThings(db);
  await fill(things, { a: { n: 1 }, b: { n: 1 }, c: { n: 1 }, d: { n: 1 } });
  const query = fs.query(fs.collection(other, things.path), fs.where('n', '==', 1));
  const before = follow(query);
  await expect.poll(() => before.shown.at(-1)).toBe('a b c d');
  // While `other` is offline, 'a' stops matching, 'b' is deleted, 'c' changes but still matches
  // and 'e' is new. Only 'd' stays untouched.
  await fs.disableNetwork(other);
  await fs.updateDoc(fs.doc(things, 'a'), { n: 2 });
  await fs.deleteDoc(fs.doc(things, 'b'));
  await fs.updateDoc(fs.doc(things, 'c'), { more: true });
  await fs.setDoc(fs.doc(things, 'e'), { n: 1 });
  await fs.enableNetwork(other);
  await expect.poll(() => before.shown.at(-1)).toBe('c d e');

  await server.stop();
  // Not awaited yet: with the server stopped it cannot be confirmed, and waiting here would keep
  // `startAgain` from being reached.
  const waiting = fs.setDoc(fs.doc(things, 'f'), { n: 1 });
  await server.startAgain();
  await waiting;
  await expect.poll(() => before.shown.at(-1)).toBe('c d e f');
  before.stop();
});

test('listeners that stop reading do not hold the server up, and get everything in the end', async () => {
  const things = openThings(db);
  // Much more than a client may leave unread.
  const text = 'x'.repeat(100_000);
  // Four rounds of ten documents make 40, or 4 million characters, before the listener starts. The
  // ten writes below bring the results to 50.
  for (let i = 0; i < 4; i++)
    await fill(things, Object.fromEntries([...'abcdefghij'].map(id => [`${id}${i}`, { text }])));
  const { shown, stop } = follow(fs.collection(other, things.path));
  const writes = Promise.all([...'abcdefghij'].map(id => fs.setDoc(fs.doc(things, `${id}4`), { text })));
  await expect.poll(() => shown.at(-1)?.split(' ').length).toBe(50);
  await writes;
  stop();
});

test('what another process writes is heard too', async () => {
  const things = openThings(db);
  const { shown, stop } = follow(fs.collection(other, things.path));
  await expect.poll(() => shown.at(-1)).toBe('');
  // A second connection to the same folder plays the other process: its commit does not pass
  // through the server's own store object.
  const database = openDatabase(server.dataFolder);
  createDocumentStore(database, createClock(database)).commit([
    { kind: 'update', path: `${things.path}/a`, fields: {}, transforms: [] },
  ]);
  database.close();
  await expect.poll(() => shown.at(-1)).toBe('a');
  stop();
});
