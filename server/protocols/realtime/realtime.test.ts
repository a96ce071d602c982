/*
 * Drives the realtime protocol end to end, mostly with the Firebase client against one test server
 * that all but one test share. Data stays on that server between tests, so each test keeps to its
 * own top-level nodes. Where the client is too polite, bare websockets speak the wire format
 * instead, and the heartbeat test builds its own protocol, store and port. Pushes arrive in their
 * own time, so expectations on listeners poll first.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { signInAnonymously } from 'firebase/auth';
import {
  get,
  increment,
  onDisconnect,
  onValue,
  ref,
  remove,
  runTransaction,
  serverTimestamp,
  set,
  update,
} from 'firebase/database';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import WebSocket from 'ws';
import type { Guard } from '../../rules/guard';
import { createClock } from '../../store/clock';
import { openDatabase } from '../../store/database';
import { createRealtimeStore } from '../../store/realtime';
import { OPEN } from '../../testParts';
import { openTestServer, type TestServer } from '../../testServer';
import { createRealtimeProtocol } from './index';

/**
 * Nodes whose read right ends in the middle of a test. The guard looks here at each question and
 * compares whole paths, so club does not cover club/secret.
 */
const left = new Set<string>();
const guard: Guard = {
  ...OPEN,
  readNode: (caller, path) => caller !== undefined && !path.startsWith('private') && !left.has(path),
  writeNode: (caller, path) => caller !== undefined && !path.startsWith('private'),
};

let server: TestServer;
beforeAll(async () => {
  server = await openTestServer({ guard });
});
afterAll(() => server.close());

const join = async () => {
  const { auth, database } = server.join();
  await signInAnonymously(auth);
  return database;
};

test('values reach other listeners at any depth, once for each write', async () => {
  const [a, b] = [await join(), await join()];
  const above = vi.fn();
  const inside = vi.fn();
  onValue(ref(b, 'rooms'), snapshot => above(snapshot.val()));
  onValue(ref(b, 'rooms/r1/name'), snapshot => inside(snapshot.val()));
  // The first value, null for a node that is not there, shows that the listener stands before
  // anything is written.
  await expect.poll(() => above.mock.calls).toEqual([[null]]);

  await set(ref(a, 'rooms/r1'), { name: 'Attic', list: ['x', 'y'], gone: null, since: serverTimestamp() });
  await expect.poll(() => inside.mock.lastCall).toEqual(['Attic']);
  expect(above.mock.lastCall?.[0]).toEqual({
    r1: { name: 'Attic', list: ['x', 'y'], since: expect.any(Number) },
  });

  // Cleared so that the count below covers the update alone. Its three paths reach a listener at
  // rooms as one merge with the keys r1/name, r1/list and r2/count, so it fires once and never
  // shows a half-made state.
  above.mockClear();
  await update(ref(a, 'rooms'), { 'r1/name': 'Cellar', 'r1/list': null, 'r2/count': increment(2) });
  await expect.poll(() => inside.mock.lastCall).toEqual(['Cellar']);
  expect(above.mock.calls).toEqual([
    [{ r1: { name: 'Cellar', since: expect.any(Number) }, r2: { count: 2 } }],
  ]);

  await remove(ref(a, 'rooms/r1'));
  expect((await get(ref(a, 'rooms'))).val()).toEqual({ r2: { count: 2 } });
});

test('a long value arrives whole, whatever its letters', async () => {
  const [a, b] = [await join(), await join()];
  // A line has 9,000 units and its index. In the answer each half of a die is escaped to six
  // characters, so a line grows to about 39,000 and all thirty to some 72 frames.
  const lines = Array.from({ length: 30 }, (_, i) => `${i}${'🎲é'.repeat(3_000)}`);
  await Promise.all(lines.map((line, i) => set(ref(a, `long/${i}`), line)));
  const read: unknown = (await get(ref(b, 'long'))).val();
  // Compared to a single boolean, so that a failure does not print the whole text.
  expect(JSON.stringify(read) === JSON.stringify(lines)).toBe(true);
});

test('transactions of two clients on one node lose nothing', async () => {
  const clients = [await join(), await join()];
  // The keys and texts test the hash: 9 must come before 10, although as text it would follow, and
  // é and the empty text must hash as they do in the client.
  const add = (value: { n: number; 10?: string; 9?: string } | null) => ({
    ...value,
    n: (value?.n ?? 0) + 1,
    10: 'é',
    9: '',
  });
  // Twenty transactions compete. One that was worked out on an old copy is answered with
  // datastale, and the client runs add again on the newer value, so the count must end at 20.
  await Promise.all(
    clients.flatMap(client => Array.from({ length: 10 }, () => runTransaction(ref(client, 'turns'), add))),
  );
  const turns = await get(ref(clients[0] ?? (await join()), 'turns'));
  expect(turns.child('n').val()).toBe(20);
});

test('whoever loses the connection is seen to leave, also when the server itself stops', async () => {
  const watcher = await join();
  const seen = vi.fn();
  onValue(ref(watcher, 'presence'), snapshot => seen(snapshot.val()));

  // A bare socket, since the client has no way to die without a goodbye.
  const leave = async (name: string) => {
    const { auth } = server.join();
    const { user } = await signInAnonymously(auth);
    const socket = new WebSocket(`ws://127.0.0.1:${server.ports.realtime}/.ws?v=5&ns=demo-zund`);
    await new Promise(resolve => socket.on('open', resolve));
    // Requests are answered in order, so the third reply means that the first two have been
    // handled as well.
    const done = new Promise<void>(resolve => {
      socket.on('message', (frame: Buffer) => frame.toString().includes('"r":3') && resolve());
    });
    const ask = (r: number, a: string, b: object) => socket.send(JSON.stringify({ t: 'd', d: { r, a, b } }));
    // The token goes first because the guard refuses a connection without a caller. The farewell
    // is stored before the presence is written, so nobody is ever shown as here without one.
    ask(1, 'auth', { cred: await user.getIdToken() });
    ask(2, 'o', { p: `/presence/${name}`, d: { left: { '.sv': 'timestamp' } } });
    ask(3, 'p', { p: `/presence/${name}`, d: { here: true } });
    await done;
    return socket;
  };
  const first = await leave('anna');
  await expect.poll(() => seen.mock.lastCall).toEqual([{ anna: { here: true } }]);
  first.terminate();
  await expect.poll(() => seen.mock.lastCall).toEqual([{ anna: { left: expect.any(Number) } }]);

  // Ben is still connected when the server restarts, so only the restart can bring about his
  // farewell.
  await leave('ben');
  await server.restart();
  const after = await get(ref(await join(), 'presence'));
  expect(after.val()).toEqual({ anna: { left: expect.any(Number) }, ben: { left: expect.any(Number) } });

  const client = await join();
  await onDisconnect(ref(client, 'presence/cleo')).set('left');
  await onDisconnect(ref(client, 'presence')).cancel();
  await set(ref(client, 'presence'), null);
});

test('a client that fell silent is seen to leave, and one that leaves on a full disk does not end the server', async () => {
  const database = openDatabase(`${server.dataFolder}/silent`);
  const store = createRealtimeStore(database, createClock(database));
  let isFull = false;
  const farewells = {
    ...store.farewells,
    // Only this way in can fail. The store keeps its own farewells, which the end of the test uses
    // directly.
    run: (connection: string) => {
      if (isFull) throw new Error('The disk is full');
      store.farewells.run(connection);
    },
  };
  // With a heartbeat of 500 ms, one round pings a socket and the next ends it if no pong came, so
  // a silent one lasts between 500 and 1,000 ms.
  const protocol = createRealtimeProtocol(
    {
      ...{ database, guard: OPEN, identify: () => undefined, now: Date.now },
      store: { ...store, farewells },
    },
    500,
  );
  const http = createServer().on('upgrade', protocol.upgrade);
  await new Promise<void>(resolve => http.listen(0, '127.0.0.1', resolve));
  const { port } = http.address() as AddressInfo;
  const open = (name: string, autoPong: boolean) => {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/.ws`, { autoPong });
    const request = { t: 'd', d: { r: 1, a: 'o', b: { p: name, d: 'left' } } };
    socket.on('open', () => socket.send(JSON.stringify(request)));
    return socket;
  };
  const awake = open('awake', true);
  open('silent', false);
  // Only the silent client has left; the other answered its pings.
  await expect.poll(() => store.read([])).toEqual({ silent: 'left' });

  const log = vi.spyOn(console, 'error').mockReturnValue();
  isFull = true;
  awake.close();
  // The one logged error shows that the failure was caught when the socket closed, and the process
  // lives on.
  await expect.poll(() => log.mock.calls.length).toBe(1);
  log.mockRestore();
  protocol.stop();
  // Does what the next start would do: the farewell that could not run is still stored and is
  // written now.
  store.farewells.runAll();
  expect(store.read(['awake'])).toBe('left');
  http.close();
  database.close();
});

test('the guard decides, and signing out ends what was open to the user alone', async () => {
  const { auth, database } = server.join();
  await signInAnonymously(auth);
  await expect(set(ref(database, 'private/x'), 1)).rejects.toThrow(/PERMISSION_DENIED/);
  // One refused path refuses the whole update, so the permitted one is not written either.
  await expect(update(ref(database), { open: 1, 'private/x': 1 })).rejects.toThrow(/PERMISSION_DENIED/);
  await expect(get(ref(database, 'private'))).rejects.toThrow(/denied/i);
  await expect(onDisconnect(ref(database, 'private/x')).set(1)).rejects.toThrow(/PERMISSION_DENIED/);
  // The guard above would allow this path; the refusal comes from the setting.
  server.test.refuseWrites = ['closed'];
  await expect(set(ref(database, 'closed/door'), 1)).rejects.toThrow(/PERMISSION_DENIED/);

  const revoked = vi.fn();
  const opened = vi.fn();
  onValue(ref(database, 'open'), opened, revoked);
  await expect.poll(() => opened.mock.calls.length).toBe(1);
  // Signing out leaves the connection open but without a caller. The server then checks its
  // listeners again and cancels those that may no longer read.
  await auth.signOut();
  await expect.poll(() => revoked.mock.calls.length).toBe(1);
});

test('a listener whose right has ended hears nothing more', async () => {
  const [a, b] = [await join(), await join()];
  const heard = vi.fn();
  const revoked = vi.fn();
  onValue(ref(b, 'club'), node => heard(node.val()), revoked);
  await expect.poll(() => heard.mock.calls).toEqual([[null]]);
  // Nothing is sent at this moment. The right is checked again when the next write concerns the
  // listener, which is then cancelled in place of getting the value.
  left.add('club');
  await set(ref(a, 'club/secret'), 'x');
  await expect.poll(() => revoked.mock.calls.length).toBe(1);
  expect(heard.mock.calls).toEqual([[null]]);
});
