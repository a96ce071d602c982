/*
 * Runs the whole server in the test process and talks to it from outside, with the official
 * client, plain requests and bare sockets. One server and its data folder serve the whole file,
 * and two tests restart it in between. Accounts and data therefore stay for the tests that follow,
 * so each new account needs an address of its own. The tests about taken ports and folders start
 * further servers in folders below the shared one.
 */
import { request } from 'node:http';
import { connect } from 'node:net';
import { join } from 'node:path';
import { createUserWithEmailAndPassword, signInAnonymously } from 'firebase/auth';
import { onValue, ref } from 'firebase/database';
import {
  connectFirestoreEmulator,
  doc,
  getDoc,
  initializeFirestore,
  onSnapshot,
  terminate,
} from 'firebase/firestore';
import { httpsCallable } from 'firebase/functions';
import { connectStorageEmulator, ref as fileRef, getDownloadURL, getStorage } from 'firebase/storage';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { startServer } from './main';
import { increment, type Operation, serverTime } from './operations/cloud';
import { createClock } from './store/clock';
import { openDatabase } from './store/database';
import { createFileStore } from './store/files';
import { createRealtimeStore } from './store/realtime';
import { createSettingsStore } from './store/settings';
import { OPEN } from './testParts';
import { ANY_PORTS, openTestServer, type TestServer } from './testServer';

/**
 * Writes to both stores in one call, so that a test can watch a document and a node change
 * together. The answer is worked out from the document as it was read: the first call finds none
 * and gives 0 + 1 = 1, the next finds 1 and gives 2.
 */
const GREET: Operation = async ({ cloud, uid }) => {
  const count = await cloud.transaction(async transaction => {
    const before = await transaction.get(`greetings/${uid}`);
    transaction.set(`greetings/${uid}`, { count: increment(1), at: serverTime }, true);
    return Number(before?.count ?? 0) + 1;
  });
  await cloud.realtime.update({ [`greeted/${uid}`]: { count, at: serverTime } });
  return count;
};

let server: TestServer;
beforeAll(async () => {
  // These functions replace the real operations as a whole, so `GREET` is the only one that can be
  // called here.
  server = await openTestServer(
    { guard: OPEN, functions: { grouped: { GREET }, direct: {}, open: new Set() } },
    { rehearse: true },
  );
});
afterAll(() => server.close());

test('an operation changes documents and nodes under the eyes of a client, and all of it outlives the server', async () => {
  const { app, auth, database, functions } = server.join();
  const documents = initializeFirestore(app, {});
  connectFirestoreEmulator(documents, '127.0.0.1', server.ports.documents);
  const { uid } = (await createUserWithEmailAndPassword(auth, 'anna@example.org', 'secret1')).user;
  const document = vi.fn();
  const node = vi.fn();
  // Both listeners stay on over the restart below. The second pair of values reaches them only if
  // the client connects and listens again by itself.
  onSnapshot(doc(documents, `greetings/${uid}`), snapshot => document(snapshot.data()?.count));
  onValue(ref(database, `greeted/${uid}/count`), snapshot => node(snapshot.val()));

  const greet = () => httpsCallable(functions, 'callableGrouped')({ _groupedType: 'GREET' });
  expect((await greet()).data).toBe(1);
  // `lastCall` is the list of arguments of the newest call, hence `[1]` and not 1. Earlier calls
  // without a count do no harm.
  await expect.poll(() => [document.mock.lastCall, node.mock.lastCall]).toEqual([[1], [1]]);
  await server.restart();
  // The answer is 2 only if the first count was read back from the disk, and the sign-in from
  // before the restart still has to be accepted.
  expect((await greet()).data).toBe(2);
  await expect.poll(() => [document.mock.lastCall, node.mock.lastCall]).toEqual([[2], [2]]);
  expect((await getDoc(doc(documents, `greetings/${uid}`))).data()).toMatchObject({ count: 2 });
  await terminate(documents);
});

test('what another process writes to the data folder counts at once', async () => {
  const { app, auth, database } = server.join();
  await signInAnonymously(auth);
  const banned = vi.fn();
  onValue(ref(database, 'usersPrivate/u1/protected/banned'), snapshot => banned(snapshot.val()));
  // Waits for the first answer, null for a node that does not exist, so that the later `true` has
  // to arrive as a change.
  await expect.poll(() => banned.mock.lastCall).toEqual([null]);

  // A second connection to the same database plays the other process: what is written through it
  // does not pass through the running server's own stores.
  const file = openDatabase(server.dataFolder);
  const nodes = createRealtimeStore(file, createClock(file));
  nodes.write([nodes.settle(['usersPrivate', 'u1', 'protected', 'banned'], true)]);
  createSettingsStore(file).setRemoteValue('VERSION_MIN', '1.2.0');
  const { token } = createFileStore(file, server.dataFolder, Date.now).save(
    'avatars/ü 1.jpg',
    'image/jpeg',
    Buffer.from('picture'),
  );
  file.close();

  await expect.poll(() => banned.mock.lastCall).toEqual([true]);
  const settings = await fetch(`http://127.0.0.1:${server.ports.page}/settings.json`);
  // The settings name all ports but that of the page, which whoever asks has already reached.
  const { page: _, ...ports } = server.ports;
  expect(await settings.json()).toEqual({
    projectId: expect.stringMatching(/^demo-zund-/),
    ports,
    remoteConfig: { VERSION_MIN: '1.2.0' },
  });

  const storage = getStorage(app, 'gs://zund');
  connectStorageEmulator(storage, '127.0.0.1', server.ports.files);
  const picture = fileRef(storage, 'avatars/ü 1.jpg');
  // The anonymous user is refused. The same file is given out below, once an account with a mail
  // address is signed in.
  await expect(getDownloadURL(picture)).rejects.toMatchObject({ code: 'storage/unauthorized' });
  await createUserWithEmailAndPassword(auth, 'ben@example.org', 'secret1');
  const link = await getDownloadURL(picture);
  // This request carries no sign-in: the token within the link is enough, and with another token
  // in its place the answer is 403.
  expect(await (await fetch(link)).text()).toBe('picture');
  expect((await fetch(link.replace(token, 'guess'))).status).toBe(403);
  // A path that climbs out of the folder must count as a file that does not exist, even though the
  // client is signed in by now.
  await expect(getDownloadURL(fileRef(storage, '../zund.db'))).rejects.toMatchObject({
    code: 'storage/object-not-found',
  });
});

test('writes left behind for the end of a connection outlive a killed server', async () => {
  const file = openDatabase(server.dataFolder);
  // Leaves the farewell of a connection `dead` in the store, as a server would that had no time to
  // carry it out. The next start has to do so, which turns `usersStatus/u1` into `{ o: false }`.
  createRealtimeStore(file, createClock(file)).farewells.add('dead', ['usersStatus', 'u1'], { o: false });
  file.close();
  await server.restart();
  const { auth, database } = server.join();
  await signInAnonymously(auth);
  const status = vi.fn();
  onValue(ref(database, 'usersStatus/u1'), snapshot => status(snapshot.val()));
  await expect.poll(() => status.mock.lastCall).toEqual([{ o: false }]);
});

test('a taken port or folder is named, and nothing stays open', async () => {
  const dataFolder = `${server.dataFolder}/other`;
  const { accounts } = server.ports;
  const start = (port: number) => startServer({ dataFolder, ports: { ...ANY_PORTS, accounts: port } });
  // A port that the options name is fixed, so the start fails instead of moving to a free one.
  await expect(start(accounts)).rejects.toThrow(`Port ${accounts}, needed for accounts, is in use`);
  // Succeeds only if the failed start has given up its claim on the folder.
  const other = await start(0);
  // With 0 no port can be taken, so what stops this start is the folder that `other` holds.
  await expect(start(0)).rejects.toThrow('A server is running on');
  await other.stop();
});

test('a port that nobody asked for gives way', async () => {
  const start = (name: string) =>
    startServer({ dataFolder: join(server.dataFolder, name), ports: { page: 0 } });
  // Only `page` is named, so the other five ports begin with their defaults and give way where
  // these are taken. Two servers with six different ports each make 12.
  const [one, two] = [await start('one'), await start('two')];
  expect(new Set([...Object.values(one.ports), ...Object.values(two.ports)]).size).toBe(12);
  await one.stop();
  await two.stop();
});

test('only pages of this machine get an answer', async () => {
  const ask = (port: number, headers: Record<string, string>, path = '/settings.json') =>
    new Promise(resolve => {
      // A refusal comes as a normal answer, an accepted upgrade as an event of its own. `destroy`
      // returns the socket, which is truthy, so that case resolves to 101.
      request({ port, path, headers }, answer => resolve(answer.resume().statusCode))
        .on('upgrade', (_answer, socket) => resolve(socket.destroy() && 101))
        .end();
    });
  // The host and the origin each have to pass. A foreign name is refused even if both agree on it,
  // and also without an origin. Browsers send the text `null` for pages whose origin they keep to
  // themselves, such as sandboxed frames.
  const cases: [host: string, origin: string | undefined, status: number][] = [
    ['localhost:8100', undefined, 200],
    ['127.0.0.1:8100', 'http://localhost:8081', 200],
    ['[::1]:8100', 'http://zund.localhost', 200],
    ['192.168.1.5:8100', 'http://192.168.1.5:8081', 200],
    ['localhost:8100', 'https://evil.example.org', 403],
    ['localhost:8100', 'http://localhost.example.org', 403],
    ['localhost:8100', 'null', 403],
    ['evil.example.org:8100', 'http://evil.example.org', 403],
    ['evil.example.org', undefined, 403],
  ];
  const { page, realtime } = server.ports;
  for (const [host, origin, status] of cases) {
    const headers = { host, ...(origin && { origin }) };
    expect([host, origin, await ask(page, headers)]).toEqual([host, origin, status]);
    const upgrade = {
      ...headers,
      connection: 'Upgrade',
      upgrade: 'websocket',
      'sec-websocket-version': '13',
      'sec-websocket-key': 'dGhlIHNhbXBsZSBub25jZQ==',
    };
    // The same rule holds for WebSockets: where the page answers 200, the upgrade gives 101, and
    // 403 stays 403.
    expect([host, origin, await ask(realtime, upgrade, '/.ws?v=5')]).toEqual([
      host,
      origin,
      status === 200 ? 101 : 403,
    ]);
  }
});

test('a client that goes while it is refused does not end the server', async () => {
  const { realtime, page } = server.ports;
  const ended = vi.fn();
  // The server shares this process, so a socket error that nobody handles would show up here.
  process.on('uncaughtException', ended);
  // The first upgrade is refused for its origin. The second has a local one and gets as far as the
  // realtime protocol, which does not know the path.
  for (const [path, origin] of [
    ['/.ws', 'https://evil.example.org'],
    ['/other', 'http://localhost'],
  ]) {
    const upgrade = `GET ${path} HTTP/1.1\r\nHost: localhost\r\nOrigin: ${origin}\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n`;
    await new Promise(resolve => {
      // Resets the connection as soon as the refusal arrives. After an upgrade request Node leaves
      // the socket to the server's own code, errors included.
      const socket = connect(realtime, '127.0.0.1', () => socket.write(upgrade));
      socket.once('data', () => socket.resetAndDestroy()).once('close', resolve);
    });
    expect((await fetch(`http://127.0.0.1:${page}/settings.json`)).status).toBe(200);
  }
  process.off('uncaughtException', ended);
  expect(ended).not.toHaveBeenCalled();
});
