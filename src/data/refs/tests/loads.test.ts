/*
 * Runs incremental loads of collections and queries on one client while a second device or a seed
 * changes the same documents. `load` notes what a listener hears as short texts, and the tests
 * poll these until the expected changes are in. All tests share one phone, so their order matters:
 * the second test needs the rows a and c that the first one leaves behind.
 */
import { disableNetwork } from 'firebase/firestore';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { CollectionRef, LoadedChange, QueryRef } from '../types';
import { openPhone, type Phone } from './kit';

let phone: Phone;
let other: Awaited<ReturnType<Phone['joinOtherDevice']>>;
beforeAll(async () => {
  phone = await openPhone();
  other = await phone.joinOtherDevice();
});
afterAll(() => phone.close());

const load = (ref: CollectionRef | QueryRef) => {
  const heard: string[][] = [];
  const errors: unknown[] = [];
  // Sorted within one batch alone, so a test can name the documents of a batch in a fixed order
  // while the order of the batches themselves still counts.
  const onChange = (changes: LoadedChange[]) =>
    void heard.push(changes.map(({ type, data }) => `${type} ${data.key} ${String(data.userStatus)}`).sort());
  const stop = (ref as CollectionRef).onLoad(onChange, error => errors.push(error));
  return { heard, errors, stop, flat: () => heard.flat() };
};

test('a load brings everything once, then what others save and delete, also while it did not run', async () => {
  const path = phone.campaigns;
  await phone.seed({
    [`${path}/a`]: { userStatus: 1 },
    [`${path}/b`]: { userStatus: 1 },
    [`${path}/gone`]: { _deleted: true },
  });
  const first = load(phone.db.collection(path));
  await expect.poll(first.flat).toEqual(['added a 1', 'added b 1']);
  await other.update(`${path}/a`, { userStatus: 2 });
  await expect.poll(first.flat).toContain('modified a 2');
  await phone.seed({ [`${path}/b`]: { userStatus: 1, _deleted: true } });
  await expect.poll(first.flat).toContain('removed b 1');
  expect(await phone.db.collection(path).get()).toMatchObject([{ key: 'a', userStatus: 2 }]);
  first.stop();

  // Saved while no load runs. After the restart the second load must report c alone, which shows
  // that the point reached by the first load outlives the client and that a is not brought again.
  await phone.seed({ [`${path}/c`]: { userStatus: 3 } });
  await phone.restart();
  const second = load(phone.db.collection(path));
  await expect.poll(second.flat).toEqual(['added c 3']);
  await other.update(`${path}/c`, { userStatus: 4 });
  await expect.poll(second.flat).toEqual(['added c 3', 'modified c 4']);
  second.stop();
  expect([first.errors, second.errors]).toEqual([[], []]);
});

test('an edit made offline does not hide what others saved before it', async () => {
  const path = phone.campaigns;
  const first = load(phone.db.collection(path));
  await expect.poll(() => first.heard.length).toBeGreaterThan(0);
  // The phone is cut off before c is saved, so its own edit of a is the later of the two. A load
  // that went on from the time of that edit would pass over c.
  await disableNetwork(phone.firestore);
  await other.update(`${path}/c`, { userStatus: 5 });
  expect(await phone.db.doc(`${path}/a`).update({ userStatus: 9 })).toMatchObject({ userStatus: 9 });
  first.stop();

  await phone.restart();
  const second = load(phone.db.collection(path));
  await expect.poll(() => second.flat().sort()).toEqual(['modified a 9', 'modified c 5']);
  second.stop();
  expect((await other.read(`${path}/a`))?.userStatus).toBe(9);
});

test('a first load that ends between two pages starts anew, and a later one misses no page', async () => {
  const path = `users/${phone.uid}/contacts`;
  const ids = Array.from({ length: 700 }, (_, index) => `n${1000 + index}`);
  await phone.seed(Object.fromEntries(ids.map(id => [`${path}/${id}`, {}])));
  const { db } = phone;
  const first = load(db.collection(path));
  // Ends the first load as soon as some rows are stored, which is between two pages of the 700
  // documents.
  await new Promise<void>(resolve => {
    const stop = db.collection(path).onSnapshotLocalCount(count => {
      if (!count) return;
      first.stop();
      resolve();
      // Put off by a microtask because `stop` has no value yet if the callback runs before the
      // subscribing call has returned.
      queueMicrotask(() => stop());
    });
  });
  expect(await db.collection(path).localCount()).toBeLessThan(700);
  // All 700 must be reported, also those whose rows the broken load had already stored: it told
  // its listener nothing, so going on from where it stopped would lose them for good.
  const second = load(db.collection(path));
  await expect.poll(() => second.flat().length).toBe(700);
  expect(await db.collection(path).localCount()).toBe(700);
  expect(first.flat()).toEqual([]);
  second.stop();
});

test('a query keeps a marker of its own; a limit or a version narrows the load', async () => {
  const path = `users/${phone.uid}/activity`;
  await phone.seed({
    [`${path}/1`]: { userStatus: 1, _version: 1 },
    [`${path}/2`]: { userStatus: 1, _version: 2 },
  });
  // Its status is 2, so the query for status 1 never reports it, though it is the newest of the
  // three.
  await phone.seed({ [`${path}/3`]: { userStatus: 2, _version: 2 } });
  const collection = phone.db.collection(path);
  const query = load(collection.where('userStatus', '==', 1));
  await expect.poll(query.flat).toEqual(['added 1 1', 'added 2 1']);
  query.stop();
  // The same query built anew finds its own marker and hears one empty batch instead of both
  // documents again.
  const again = load(collection.where('userStatus', '==', 1));
  await expect.poll(() => again.heard).toEqual([[]]);
  again.stop();
  const heard: string[] = [];
  const note = (changes: LoadedChange[]) => heard.push(...changes.map(({ data }) => data.key));
  const stopLimited = phone.db.collection(path).onLoad({ limitToLast: 1 }, note);
  await expect.poll(() => heard).toEqual(['3']);
  stopLimited();
  // `heard` still holds the 3 of the limited load. Version 2 adds documents 2 and 3 and leaves out
  // 1, which gives 2, 3, 3.
  const stopVersion = collection.where('_deleted', '==', false).onLoad({ version: 2 }, note as never);
  await expect.poll(() => heard.sort()).toEqual(['2', '3', '3']);
  stopVersion();
});
