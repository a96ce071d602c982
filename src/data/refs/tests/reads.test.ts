/*
 * Checks one-time reads, live listeners and mirrored queries by changing documents on the server
 * with `seed` and comparing what callers hear with the rows kept on the device. A read without
 * options asks where the mode of the database says; SERVER makes it ask the server. The tests run
 * in order on one phone, and many start from what earlier ones left: a3 and c4, for instance, come
 * from the first two tests.
 */
import {
  disableNetwork,
  doc,
  enableNetwork,
  onSnapshot,
  serverTimestamp,
  updateDoc,
} from 'firebase/firestore';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import firebase from '../../../core/cloud';
import { HOUR } from '../../../core/time';
import { MODE, PLAIN_OPTIONS, SOURCE } from '../../db/vocabulary';
import { remoteAdapter } from '../remoteAdapter';
import type { DocRecord, SyncedChange } from '../types';
import { openPhone, type Phone } from './kit';

let phone: Phone;
let path: string;
const SERVER = { source: SOURCE.SERVER, force: true };
beforeAll(async () => {
  phone = await openPhone();
  path = phone.campaigns;
  await phone.seed({
    [`${path}/a`]: { userStatus: 1 },
    [`${path}/b`]: { userStatus: 1 },
    [`${path}/c`]: { userStatus: 2 },
  });
});
afterAll(() => phone.close());

/**
 * Turns documents into sorted texts such as a1, the key followed by the status. A missing document
 * stays `undefined`, and sorting puts it last wherever it was asked for, as with `none` in the
 * list read below.
 */
const summary = (docs: (DocRecord | undefined)[] | null) =>
  docs?.map(doc => doc && `${doc.key}${String(doc.userStatus)}`).sort();

test('one-time reads ask where the mode and the options say, and keep what they get', async () => {
  const collection = phone.db.collection(`/${path}/`);
  // The documents are on the server already, but the phone's own mode answers from the device,
  // which holds nothing yet. The forced read of a then leaves one row, so the next plain read
  // finds a1 alone.
  expect([await collection.get(), await collection.doc('a').get()]).toEqual([[], undefined]);
  expect(await collection.doc('a').get(SERVER)).toMatchObject({ key: 'a', userStatus: 1 });
  expect(summary(await collection.get())).toEqual(['a1']);
  expect(summary(await collection.get(SERVER))).toEqual(['a1', 'b1', 'c2']);
  // One document changes and one is marked as deleted, to show that a later server read refreshes
  // the row of a and drops that of b.
  await phone.seed({ [`${path}/a`]: { userStatus: 3 }, [`${path}/b`]: { _deleted: true } });
  expect(summary(await collection.getList(['a', 'none', 'c'], SERVER))).toEqual(['a3', 'c2', undefined]);
  expect(summary(await collection.get(SERVER))).toEqual(['a3', 'c2']);

  const first = phone.createDb(MODE.OFFLINE_FIRST, ' first');
  // The new database has no rows. Asked for its cache it says so; asked without options it turns
  // to the server.
  expect(summary(await first.collection(path).get({ source: SOURCE.CACHE }))).toEqual([]);
  expect(summary(await first.collection(path).get())).toEqual(['a3', 'c2']);
  await first.close();
  await expect(phone.db.collection('users/{id}/campaigns').get(SERVER)).rejects.toThrow(
    '[TESSARO DB] Error while trying to read remote collection with wildcard path (users/{id}/campaigns)',
  );
});

test('a live query shows what it finds, and a document that leaves it keeps its row', async () => {
  const collection = phone.db.collection(path);
  let found: DocRecord[] = [];
  const note = (docs: DocRecord[]) => {
    found = docs;
  };
  // Two listeners with different windows on the same rows. The limited one holds c2 at first, the
  // lowest status, until document 0 takes its place; c must not lose its row through that.
  const stops = [
    collection.where('userStatus', '==', 2).onSnapshot(SERVER, note),
    collection
      .orderBy('userStatus')
      .limit(1)
      .onSnapshot(SERVER, () => undefined),
  ];
  await expect.poll(() => summary(found)).toEqual(['c2']);
  await phone.seed({ [`${path}/d`]: { userStatus: 2 }, [`${path}/0`]: { userStatus: 0 } });
  await expect.poll(() => summary(found)).toEqual(['c2', 'd2']);
  // Status 4 takes c out of the first query. Its row must stay and also move to 4, though the
  // query itself no longer brings the document.
  await phone.seed({ [`${path}/c`]: { userStatus: 4 } });
  await expect.poll(() => summary(found)).toEqual(['d2']);
  expect(summary(await collection.get())).toEqual(['00', 'a3', 'c4', 'd2']);
  // A deletion looks to the limited query just like leaving it, yet here the row has to go.
  await phone.seed({ [`${path}/0`]: { _deleted: true } });
  await expect.poll(async () => summary(await collection.get())).toEqual(['a3', 'c4', 'd2']);
  for (const stop of stops) stop();

  // The same between two one-time reads, also for a client that has never seen the document.
  const query = () => phone.db.collection(path).where('userStatus', '==', 2);
  expect(summary(await query().get(SERVER))).toEqual(['d2']);
  await phone.restart();
  // After this the query answers with nothing, while the device still has d2 from the read before.
  // The read has to find out what became of d: deleting the row or leaving it at 2 would both be
  // wrong.
  await phone.seed({ [`${path}/d`]: { userStatus: 5 } });
  expect(await query().get(SERVER)).toEqual([]);
  expect(await phone.db.doc(`${path}/d`).get()).toMatchObject({ userStatus: 5 });
});

test('live documents and collections follow the server', async () => {
  const collection = phone.db.collection(path);
  const seen: Record<string, unknown> = {};
  const stops = [
    collection.doc('a').onSnapshot(SERVER, doc => {
      seen.doc = doc?.userStatus;
    }),
    collection.onSnapshotList(['a', 'late'], SERVER, docs => {
      seen.list = docs.map(doc => doc?.userStatus);
    }),
    collection.onSnapshot(SERVER, docs => {
      seen.count = docs.length;
    }),
    collection.onSnapshot({ syncOnly: true, ...SERVER }, (docs, changes) => {
      seen.synced = [docs, ...changes.map(({ data }) => data.key)];
    }),
  ];
  // Three documents are left by now: a3, c4 and d5. What the first batch of changes holds is left
  // open; the exact check follows after the next save.
  const first = { doc: 3, list: [3, undefined], count: 3, synced: expect.any(Array) as unknown };
  await expect.poll(() => seen).toMatchObject(first);
  await phone.seed({ [`${path}/late`]: { userStatus: 8 } });
  await expect.poll(() => seen).toEqual({ doc: 3, list: [3, 8], count: 4, synced: [null, 'late'] });
  // The list keeps one place for each id asked for, so the deleted a becomes `undefined` there
  // instead of moving `late` forward, and the count falls from 4 to 3.
  await phone.seed({ [`${path}/a`]: { _deleted: true } });
  await expect.poll(() => seen).toMatchObject({ doc: undefined, list: [undefined, 8], count: 3 });
  for (const stop of stops) stop();
  const errors: unknown[] = [];
  // A refused document reaches the error callback with its code, not the value callback as a
  // missing one.
  phone.db.doc('campaigns/foreign').onSnapshot(
    SERVER,
    () => undefined,
    error => errors.push(error),
  );
  await expect.poll(() => errors).toMatchObject([{ code: 'permission-denied' }]);
});

test('a collection on the device mirrors a query of the cloud', async () => {
  const device = phone.createDb(MODE.OFFLINE_ONLY, ' device');
  const mirrored = device.collection('mine');
  // This row exists on the device alone. The first answer of the query must remove it, since the
  // mirror is to hold what the query finds and nothing else.
  await mirrored.set('left over', { userStatus: 0 });
  const heard: string[] = [];
  const note = (changes: SyncedChange[]) => heard.push(...changes.map(({ id, type }) => `${type} ${id}`));
  const query = phone.db.collection(path).where('userStatus', '>=', 5);
  const stop = mirrored.onQuerySync(query, note);
  await expect.poll(() => heard.sort()).toEqual(['added d', 'added late', 'removed left over']);
  // Emptied in place, because `note` goes on writing into this same array.
  heard.length = 0;
  // Answers that follow each other closely must not be compared with rows of before.
  for (let userStatus = 10; userStatus < 15; userStatus++)
    await phone.seed({ [`${path}/d`]: { userStatus } });
  await phone.seed({ [`${path}/late`]: { userStatus: 1 } });
  await expect.poll(() => heard.at(-1)).toBe('removed late');
  expect(summary(await mirrored.get())).toEqual(['d14']);
  // How many times d was reported as modified is left open. What may not appear is d added or
  // removed again, which a comparison with outdated rows would produce.
  expect(heard.filter(text => text !== 'modified d')).toEqual(['removed late']);
  stop();
  await device.close();
});

test('a plain read of an empty collection is followed by what is saved and deleted later', async () => {
  const contacts = phone.db.collection(`users/${phone.uid}/contacts`);
  expect(await contacts.get(PLAIN_OPTIONS)).toEqual([]);
  await phone.seed({ [`${contacts.path}/x`]: { userStatus: 1 }, [`${contacts.path}/y`]: { _deleted: true } });
  // The empty answer before must not count as the final state: x was saved after it and has to be
  // found by both ways of reading. y was already marked as deleted when it was saved and never
  // shows.
  for (const options of [PLAIN_OPTIONS, SERVER]) expect(summary(await contacts.get(options))).toEqual(['x1']);
  await phone.seed({ [`${contacts.path}/x`]: { _deleted: true } });
  expect(await contacts.get(PLAIN_OPTIONS)).toEqual([]);
});

test.each(['runQueryREST', 'runPlainQuery'] as const)(
  '%s keeps order and limit, page by page',
  async name => {
    const at = `users/${phone.uid}/contacts`;
    await phone.seed(Object.fromEntries(Array.from({ length: 7 }, (_, seq) => [`${at}/n${seq}`, { seq }])));
    // Of the statuses 0 to 6 this leaves 6, 5, 4, 3, 2. With pages of two that makes 2, 2 and 1;
    // the last page must stop at the limit, though 1 would match as well.
    const query = phone.db.collection(at).where('seq', '>=', 1).orderBy('seq', 'desc').limit(5);
    const pages: unknown[][] = [];
    const all = await remoteAdapter[name](query, 2, async (page, paths) => {
      // The page is noted a moment later, so a reader that does not wait for its callback may
      // return before the last page is in.
      await Promise.resolve();
      pages.push(page.map(({ seq }, i) => [seq, paths[i]]));
    });
    const read = [6, 5, 4, 3, 2].map(seq => [seq, `${at}/n${seq}`]);
    expect(pages).toEqual([read.slice(0, 2), read.slice(2, 4), read.slice(4)]);
    expect(all.map(({ seq, _savedAt }) => [seq, _savedAt])).toEqual(
      read.map(([seq]) => [seq, expect.any(Date)]),
    );
  },
);

test("the client's own copy does not come over what was loaded past it", async () => {
  // As in a browser, where the client keeps what it has heard once.
  const ids = ['known', 'edited', 'missing', 'deleted'];
  const seedAll = (userStatus: number, ...seeded: string[]) =>
    phone.seed(Object.fromEntries(seeded.map(id => [`${path}/${id}`, { userStatus }])));
  await seedAll(1, 'known', 'edited', 'deleted');
  // These listeners go straight to the Firestore client, so that it holds a copy of its own:
  // status 1 for three documents, and the knowledge that `missing` does not exist.
  const stops = ids.map(id => onSnapshot(doc(phone.firestore, path, id), () => undefined));
  const collection = phone.db.collection(path);
  await collection.getList(ids, SERVER);
  await collection.get(PLAIN_OPTIONS);
  // From here on the client hears nothing new, while the plain read below still gets through and
  // brings the rows to status 5, past the client's copy.
  await disableNetwork(phone.firestore);
  await seedAll(5, 'known', 'edited', 'missing');
  await phone.seed({ [`${path}/deleted`]: { _deleted: true } });
  await collection.get(PLAIN_OPTIONS);
  // By the page before a reload, with this device's time, which goes before.
  const now = Date.now;
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now() + HOUR);
  const edit = { showRollResult: true, _savedAt: serverTimestamp() };
  // Not awaited here, since the promise settles only when the server has taken the write, and the
  // network is off until `enableNetwork` below.
  const sent = updateDoc(doc(phone.firestore, path, 'edited'), edit);

  const heard: Record<string, unknown[]> = Object.fromEntries(ids.map(id => [id, []]));
  for (const id of ids) {
    const note = (row?: DocRecord) => void heard[id]?.push(row?.userStatus);
    stops.push(phone.db.doc(`${path}/${id}`).onSnapshot(SERVER, note));
  }
  // Each listener starts with the loaded 5, not the client's older 1 or its missing document. For
  // `deleted` nothing is heard yet, although the client still has it with status 1.
  await expect.poll(() => heard).toEqual({ known: [5], edited: [5], missing: [5], deleted: [] });
  clock.mockRestore();
  await enableNetwork(phone.firestore);
  // Once connected, the listeners follow the server again: 6 for the two saved anew, `undefined`
  // for the deleted one, and 5 once more for `edited`, whose edit left the status alone.
  await sent;
  await seedAll(6, 'known', 'missing');
  await expect
    .poll(() => heard)
    .toEqual({ known: [5, 6], edited: [5, 5], missing: [5, 6], deleted: [undefined] });
  for (const stop of stops) stop();
});

test('a plain read says when there is no connection', async () => {
  // A failed `fetch` gives only a `TypeError`; callers need the code `unavailable` to tell a lost
  // connection from a refusal.
  const lost = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await expect(
    remoteAdapter.runPlainQuery(phone.db.collection(path).where('a', '==', 1)),
  ).rejects.toMatchObject({
    code: 'unavailable',
  });
  lost.mockRestore();
});

test('what somebody has stored is no command to this device', async () => {
  const record = phone.db.collection(path).doc('odd');
  // The texts look like the commands that writes use for fields. Obeyed, they would damage m1 and
  // m2; what matters is that `name` and `value` survive the read and also the later update, which
  // handles the stored data once more.
  const macros = { m1: { type: '__DELETE__', name: 'Hit' }, m2: { type: '__INCREMENT__', value: '1' } };
  await phone.seed({ [`${path}/odd`]: { macros } });
  const kept = { macros: { m1: { name: 'Hit' }, m2: { value: '1' } } };
  expect(await record.get(SERVER)).toMatchObject(kept);
  await record.update({ userStatus: 9 });
  expect(await record.get()).toMatchObject({ ...kept, userStatus: 9 });
});

test('a document that nobody could ask for is not taken for a missing one', async () => {
  await phone.seed({ [`${path}/far`]: { userStatus: 1 } });
  await disableNetwork(phone.firestore);
  const heard: (string | undefined)[] = [];
  const far = phone.db.collection(path).doc('far');
  const stop = far.onSnapshot(SERVER, found => void heard.push(found?.key));
  // The reads give `undefined` because nobody could answer. None of them may be kept as proof that
  // the document is missing, or the listener would report that before it hears of `far`.
  for (let i = 0; i < 3; i++) expect(await far.get(SERVER)).toBeUndefined();
  await enableNetwork(phone.firestore);
  await expect.poll(() => heard).toEqual(['far']);
  stop();
});

test('a live query that has failed begins again by itself, unless it was refused', async () => {
  await phone.seed({ [`${path}/late`]: { userStatus: 77 } });
  const errors: string[] = [];
  const onError = (error: unknown) => void errors.push(String((error as { code?: string }).code));
  const found: unknown[] = [];
  const lost = Object.assign(new Error(), { code: 'resource-exhausted' });
  // Lets two attempts in a row fail before the real function takes over. Only one error may reach
  // the listener for both, and the query has to recover without a new call.
  vi.spyOn(firebase.auth(), 'authStateReady').mockRejectedValueOnce(lost).mockRejectedValueOnce(lost);
  const late = phone.db.collection(path).where('userStatus', '==', 77);
  const releases = [late.onSnapshot(SERVER, docs => void found.push(summary(docs)), onError)];
  // Waits far longer than usual, as the new attempts may come with pauses between them.
  await expect.poll(() => found.at(-1), { timeout: 30_000 }).toEqual(['late77']);
  // A refusal is different: it is told once and ends the matter, because asking again would change
  // nothing.
  const other = phone.db.collection('users/somebody/campaigns');
  releases.push(other.onSnapshot(SERVER, () => undefined, onError));
  // Who knows of the failure was not told again.
  await expect.poll(() => errors).toEqual(['resource-exhausted', 'permission-denied']);
  for (const release of releases) release();
});
