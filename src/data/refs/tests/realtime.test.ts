/*
 * Checks nodes of the Realtime Database on two layers: `phone.db.ref`, which keeps copies on the
 * device and holds writes until they are sent, and `databaseCRUD`, which the tests use as the
 * other device and to see what has reached the server. Server time offset and patience are shared
 * settings, so a test that changes them sets them back.
 */
import { goOffline, goOnline, ref } from 'firebase/database';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setServerOffset } from '../../../core/clock';
import firebase from '../../../core/cloud';
import { ServerValue, SOURCE } from '../../db/vocabulary';
import { databaseCRUD } from '../databaseCRUD';
import { realtimeSettings } from '../realtimeRef';
import { UNSENT_NODES, writeNode } from '../unsentNodes';
import { openPhone, type Phone } from './kit';

let phone: Phone;
beforeAll(async () => {
  phone = await openPhone();
});
afterAll(() => phone.close());

const SERVER = { source: SOURCE.SERVER, force: true };

test('nodes are read from their copy unless the server is asked, and a part counts as read with the whole', async () => {
  const status = () => phone.db.ref('usersStatus').child(phone.uid);
  await databaseCRUD.ref('usersStatus', phone.uid).set({ o: true, lo: 2 });
  // The node exists on the server, but without options only the copy on the device is asked, and
  // there is none yet.
  expect(await status().get()).toBeUndefined();
  expect(await status().get(SERVER)).toEqual({ key: phone.uid, o: true, lo: 2 });
  await phone.restart();
  // Only the whole node was ever read. Its part is answered from that copy, even after a restart,
  // and the write to the part below must show in the whole too.
  expect(await status().child('lo').get()).toBe(2);
  await status().child('lo').set(3);
  const whole = { key: phone.uid, o: true, lo: 3 };
  expect([await status().get(), await status().get(SERVER)]).toEqual([whole, whole]);

  const heard: unknown[] = [];
  const stops = [
    status()
      .child('lo')
      .onSnapshot(value => heard.push(value)),
    status().onSnapshot(SERVER, () => undefined),
  ];
  await expect.poll(() => heard).toEqual([3]);
  // The listener on `lo` names no source. It hears of the removal because the listener on the
  // whole node keeps the copy up to date.
  await databaseCRUD.ref('usersStatus', phone.uid).child('lo').remove();
  await expect.poll(() => heard).toEqual([3, undefined]);
  for (const stop of stops) stop();
});

test('a newer copy of the whole counts, also after the clock has gone back', async () => {
  const status = phone.db.ref('usersStatus').child(phone.uid);
  const plain = databaseCRUD.ref('usersStatus', phone.uid);
  await plain.set({ o: true, lo: 1 });
  // Puts the clock an hour ahead, so the copy of `lo` gets a time that lies in the future once the
  // offset is gone. The whole node read afterwards has the earlier time but is newer, so 2 must
  // win over 1.
  setServerOffset(3_600_000);
  expect(await status.child('lo').get(SERVER)).toBe(1);
  setServerOffset(0);
  await plain.set({ o: true, lo: 2 });
  await status.get(SERVER);
  expect(await status.child('lo').get()).toBe(2);
  // The same the other way round: the newer knowledge about the part has to take `lo` out of the
  // older whole.
  await plain.child('lo').remove();
  await status.child('lo').get(SERVER);
  expect(await status.get()).toEqual({ key: phone.uid, o: true });
});

test('the server fills in its time, and a refused write leaves no trace', async () => {
  const status = phone.db.ref(`usersStatus/${phone.uid}`, { source: SOURCE.SERVER });
  // The `key` given here is not stored as data; reading gives the name of the node itself.
  await status.set({ o: true, lo: ServerValue.TIMESTAMP, key: 'x' });
  expect(await status.get()).toEqual({ key: phone.uid, o: true, lo: expect.any(Number) });
  // The write is refused by the server, so the copy has to return to true. That may come after the
  // rejection, hence the poll.
  await expect(status.child('o').set('text')).rejects.toThrow();
  await expect.poll(() => phone.db.ref(status.path).child('o').get()).toBe(true);
  const errors: unknown[] = [];
  phone.db.ref('usersPrivate/foreign').onSnapshot(
    SERVER,
    () => undefined,
    error => errors.push(error),
  );
  await expect.poll(() => errors.length).toBe(1);
});

test('a fresh value is asked for once, an old one is better than none', async () => {
  const path = `usersStatus/${phone.uid}`;
  // With a `ttl` of 0 the server is asked again, with 3600 the copy still counts as fresh, and
  // `force` goes past even that.
  const read = (ttl: number, wait = true) => phone.db.ref(path, { source: SOURCE.SERVER, ttl, wait }).get();
  await databaseCRUD.ref(path).set({ lo: 1 });
  expect(await read(0)).toMatchObject({ lo: 1 });
  await databaseCRUD.ref(path).set({ lo: 2 });
  expect(await read(3600)).toMatchObject({ lo: 1 });
  const forced = phone.db.ref(path, { source: SOURCE.SERVER, ttl: 3600, wait: true }).get({ force: true });
  expect(await forced).toMatchObject({ lo: 2 });
  await databaseCRUD.ref(path).set({ lo: 3 });
  // The copy is out of date, but without `wait` the caller gets it at once: 2, although the server
  // already has 3.
  expect(await read(0.000001, false)).toMatchObject({ lo: 2 });
  expect(await read(0)).toMatchObject({ lo: 3 });
  goOffline(phone.database);
  // Shortens the wait for an answer that cannot come, after which the old copy is given.
  realtimeSettings.patience = 10;
  expect(await read(0)).toMatchObject({ lo: 3 });
  const first: unknown[] = [];
  // Stopped in the same breath, this listener must stay silent; the single value expected below
  // belongs to the second one.
  phone.db.ref(path, { source: SOURCE.SERVER }).onSnapshot(value => first.push(value))();
  const stop = phone.db.ref(path, { source: SOURCE.SERVER }).onSnapshot(value => first.push(value));
  await expect.poll(() => first).toMatchObject([{ lo: 3 }]);
  stop();
  goOnline(phone.database);
  realtimeSettings.patience = 3000;
});

test('what was written without a connection is sent at the next start, unless another device is further', async () => {
  const position = (name: string) => phone.db.ref<number>(`usersGuides/${phone.uid}/${name}`);
  const plain = databaseCRUD.ref('usersGuides', phone.uid);
  await plain.child('behind').set(1);
  await plain.child('ahead').set(9);
  await plain.child('first').set(2);
  goOffline(phone.database);
  // On a weak network the client learns late who is signed in.
  vi.spyOn(firebase.auth(), 'authStateReady').mockReturnValueOnce(new Promise(() => undefined));
  // Waits for `whenHeld`, not for the write itself, which cannot finish without a connection. From
  // then on the number is stored on the device and survives a restart.
  await new Promise<void>(whenHeld => void position('behind').raise(5, whenHeld));
  expect([await position('behind').get(), await phone.db.localDb.countAll(UNSENT_NODES)]).toEqual([5, 1]);
  // Lower than the 5 already held, so it changes nothing. The five unsent entries are one for each
  // name, not one for each call.
  void position('behind').raise(4);
  void position('ahead').raise(5);
  void position('done').set(1);
  void position('first').set(3, { onlyFirst: true });
  void position('new').set(4, { onlyFirst: true });
  await expect.poll(() => phone.db.localDb.countAll(UNSENT_NODES)).toBe(5);
  expect(await position('behind').get()).toBe(5);
  // The restart sends what is held, each entry by its own rule: 5 beats the server's 1, 9 stays
  // above 5, and `first` keeps its 2 because something was there, while `new` gets its 4.
  await phone.restart();
  // An answer from before it was sent does not undo it.
  expect(await position('behind').get(SERVER)).toBe(5);
  expect(await position('behind').get()).toBe(5);
  await expect
    .poll(() => databaseCRUD.ref('usersGuides', phone.uid).get())
    .toEqual({ behind: 5, ahead: 9, done: 1, first: 2, new: 4 });
  await expect.poll(() => phone.db.localDb.countAll(UNSENT_NODES)).toBe(0);
});

test('an answer that was asked for before a write does not undo it', async () => {
  const guides = phone.db.ref(`usersGuides/${phone.uid}`);
  const position = phone.db.ref<number>(`usersGuides/${phone.uid}/late`);
  // Both reads are started but not awaited, so their answers may still carry the state from before
  // the raise. Neither the number nor the whole node may fall back to it.
  const asked = [position.get(SERVER), guides.get(SERVER)];
  await Promise.all([...asked, position.raise(5)]);
  expect([await position.get(), await guides.get()]).toMatchObject([5, { late: 5 }]);

  // Another device is further: its number holds.
  await databaseCRUD.ref('usersGuides', phone.uid).child('late').set(9);
  // The server has 9 by now, so raising to 7 must not lower it, and the copy has to end at 9 too.
  const overtaken = position.raise(7);
  await position.get(SERVER);
  await overtaken;
  expect(await position.get()).toBe(9);
});

test('a number that waits for its turn is held, and the server hears of the last one alone', async () => {
  const position = phone.db.ref<number>(`usersGuides/${phone.uid}/often`);
  const told: unknown[] = [];
  const stop = databaseCRUD
    .ref('usersGuides', phone.uid)
    .child('often')
    .onSnapshot(value => told.push(value));
  let start: (() => void) | undefined;
  // A promise the test settles by hand. Until `start` is called, no raise may be sent, though each
  // one can be read on the device at once.
  const turn = new Promise<void>(resolve => {
    start = resolve;
  });
  const raised: Promise<void>[] = [];
  for (const seq of [1, 2, 3]) {
    await new Promise<void>(whenHeld => raised.push(position.raise(seq, whenHeld, turn)));
    expect(await position.get()).toBe(seq);
  }
  start?.();
  await Promise.all(raised);
  await expect.poll(() => told.at(-1)).toBe(3);
  // The filter drops the empty value heard before the node existed. That 3 is all that remains
  // shows that 1 and 2 were never sent.
  expect(told.filter(Boolean)).toEqual([3]);
  stop();
});

test('what the server says meanwhile does not undo a number that waits for its turn', async () => {
  const position = phone.db.ref<number>(`usersGuides/${phone.uid}/followed`);
  const heard: unknown[] = [];
  const stop = position.onSnapshot(SERVER, value => heard.push(value));
  const first = position.raise(1);
  let start: (() => void) | undefined;
  const turn = new Promise<void>(resolve => {
    start = resolve;
  });
  let second: Promise<void> | undefined;
  await new Promise<void>(whenHeld => {
    // Held on the device as 2 while the first raise is still on its way, so the server's 1 arrives
    // after the higher number.
    second = position.raise(2, whenHeld, turn);
  });
  await first;
  await expect.poll(() => heard.at(-1)).toBe(1);
  // The copy is written after that was heard.
  await phone.db.localDb.countAll(UNSENT_NODES);
  // The server has just said 1, but the number still waiting to be sent is higher and must stay
  // readable.
  expect(await position.get()).toBe(2);
  start?.();
  await second;
  await expect.poll(() => heard.at(-1)).toBe(2);
  stop();
});

test('a number that was on its way when the connection broke arrives later', async () => {
  const raised = writeNode(ref(phone.database, `usersGuides/${phone.uid}/tunnel`), {
    value: 7,
    onlyUp: true,
  });
  // Breaks the connection right after the write has begun. The promise must still settle once the
  // client is back, with the 7 on the server.
  goOffline(phone.database);
  goOnline(phone.database);
  await raised;
  expect(await databaseCRUD.ref('usersGuides', phone.uid).child('tunnel').get()).toBe(7);
});

test('the plain layer knows its nodes and ends its own listens alone', async () => {
  const root = databaseCRUD.ref();
  expect([root.path, root.key]).toEqual(['', undefined]);
  const node = databaseCRUD.ref('usersDevices', phone.uid).child('d1');
  expect([node.path, node.key]).toEqual([`usersDevices/${phone.uid}/d1`, 'd1']);
  const heard: unknown[][] = [[], []];
  // Two listeners on the same node. Stopping the first must leave the second running, which the
  // lists show: the first ends with its one empty value, the second goes on to the last write.
  const [stop, stopOther] = heard.map(list => node.onSnapshot(value => list.push(value)));
  await expect.poll(() => heard).toEqual([[undefined], [undefined]]);
  stop?.();
  // On this layer the text is plain data: it comes back unchanged instead of turning into a time.
  await node.set({ t: '__TIMESTAMP__' });
  expect(await node.transaction(value => ({ ...(value as object), v: '1' }))).toEqual({
    t: '__TIMESTAMP__',
    v: '1',
  });
  await databaseCRUD.dbUpdate({ [`${node.path}/v`]: '2' });
  await expect.poll(() => heard[1]?.at(-1)).toEqual({ t: '__TIMESTAMP__', v: '2' });
  expect(heard[0]).toEqual([undefined]);
  stopOther?.();
});
