import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer, get } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { initializeApp } from 'firebase/app';
import * as fs from 'firebase/firestore';
import { type Cloud, increment, serverTime } from '../../server/operations/cloud';
import { createLocalCloud } from '../../server/operations/local';
import { makeFolder, startDocuments } from '../../server/protocols/documents/testServer';
import { createClock } from '../../server/store/clock';
import { type Database, openDatabase } from '../../server/store/database';
import { createDocumentStore, type DocumentStore } from '../../server/store/documents';
import { valueFromPlain } from '../../server/store/documents/plain';
import '../../test/network';
import { measure, report, reportValue } from '../harness';

const MESSAGES = 100_000;
const CHATS = 500;
const CLIENTS = 100;
const self = fileURLToPath(import.meta.url);

// Started by itself, this file is the server that is measured, or the crowd that uses it.
const [role, argument = ''] = process.argv[1] === self ? process.argv.slice(2) : [];
if (role === 'server') console.log((await startDocuments({ dataFolder: argument })).port);
else if (role === 'crowd') console.log((await listen(Number(argument), CLIENTS - 2)).length);
else {
  const folder = makeFolder();
  const database = openDatabase(folder.path);
  const store = createDocumentStore(database, createClock(database));
  const fillStart = performance.now();
  for (let first = 0; first < MESSAGES; first += 1000)
    store.commit(Array.from({ length: 1000 }, (_, i) => makeMessage(first + i)));
  await report('store a message in a batch of 1000', [(performance.now() - fillStart) / MESSAGES]);
  await measureReads(store);
  await measureCalls(database, store);
  database.close();
  await measureServer(folder.path);
  folder.remove();
  process.exit();
}

function makeMessage(n: number) {
  const chat = n % CHATS;
  const { fields = {} } =
    valueFromPlain({
      _deleted: false,
      _savedAt: new Date(n),
      updatedAt: new Date(n),
      seq: Math.floor(n / CHATS),
      to: [`user${chat}`, `user${chat + 1}`],
      player: { id: `user${chat}`, name: 'Player' },
      text: 'Some words that a player wrote. '.repeat(6),
    }).mapValue ?? {};
  return {
    kind: 'update' as const,
    path: `campaigns/campaign${chat}/messages/m${n}`,
    fields,
    transforms: [],
  };
}

async function measureReads(documents: DocumentStore) {
  const cloud = createLocalCloud({ documents } as Parameters<typeof createLocalCloud>[0]);
  const newest = (chat: string) =>
    cloud.query({
      from: `campaigns/${chat}/messages`,
      where: [['_deleted', '==', false]],
      orderBy: [['seq', 'desc']],
      limit: 50,
    });
  const start = performance.now();
  await newest('campaign7');
  await report('the first question of its kind, which makes the index', [performance.now() - start]);
  await measure('newest 50 of a chat, of 100,000 messages', {
    run: () => newest('campaign7'),
    bar: { ms: 2 },
  });
  await measure('new messages to a user, over all chats', {
    run: () =>
      cloud.query({
        from: 'messages',
        group: true,
        where: [
          ['to', 'array-contains', 'user7'],
          ['updatedAt', '>', new Date(MESSAGES - 20 * CHATS)],
        ],
        orderBy: [['updatedAt']],
      }),
    bar: { ms: 2 },
  });
}

/** One call with 2 reads and 3 writes, against the same in plain SQL. */
async function measureCalls(database: Database, documents: DocumentStore) {
  const cloud = createLocalCloud({ documents } as Parameters<typeof createLocalCloud>[0]);
  let n = 0;
  const operation = (cloud: Cloud) =>
    cloud.transaction(async transaction => {
      const [campaign, member] = [
        await transaction.get('calls/campaign'),
        await transaction.get('calls/member'),
      ];
      transaction.set('calls/campaign', { count: increment(1), at: serverTime }, true);
      transaction.set('calls/member', { count: increment(1), at: serverTime }, true);
      transaction.set(`calls/${n++}`, {
        text: 'Some words that a player wrote.',
        at: serverTime,
        _deleted: false,
      });
      return { campaign, member };
    });
  database.exec('create table bare (path text primary key, fields text)');
  const read = database.prepare('select fields from bare where path = ?');
  const write = database.prepare('insert or replace into bare values (?, ?)');
  const bare = database.transaction(() => {
    const found = [read.get('campaign'), read.get('member')];
    write.run('campaign', JSON.stringify({ count: n, at: Date.now() }));
    write.run('member', JSON.stringify({ count: n, at: Date.now() }));
    write.run(
      String(n++),
      JSON.stringify({ text: 'Some words that a player wrote.', at: Date.now(), _deleted: false }),
    );
    return found;
  });
  const server = createServer((request, response) => {
    const answer = (result: unknown) => response.end(JSON.stringify(result));
    if (request.url === '/bare') answer(bare.immediate());
    else void operation(cloud).then(answer);
  });
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  const ask = (path: string) => () =>
    new Promise(resolve => get({ port, path }, response => response.resume().on('end', resolve)));
  await measure('a call with 2 reads and 3 writes (reference: plain SQL)', {
    run: ask('/'),
    against: ask('/bare'),
    bar: { ratio: 2 },
    time: 1000,
  });
  server.close();
  server.closeAllConnections();
  database.exec('drop table bare');
}

async function startProcess(...args: string[]) {
  const child = spawn(process.execPath, [self, ...args], { stdio: ['ignore', 'pipe', 'inherit'] });
  process.once('exit', () => child.kill());
  const [text] = (await once(child.stdout, 'data')) as [Buffer];
  const getMemory = () =>
    Number(/VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${child.pid}/status`, 'utf8'))?.[1]) / 1024;
  return { text: text.toString().trim(), getMemory, stop: () => child.kill() };
}

async function measureServer(dataFolder: string) {
  const start = performance.now();
  const server = await startProcess('server', dataFolder);
  await report('start of the server with 100,000 messages', [performance.now() - start], { ms: 2000 });
  if (process.platform === 'linux')
    reportValue('memory of the server after its start', server.getMemory(), 'MB', 300);

  // The others run elsewhere: here only the two count that write and read.
  const crowd = await startProcess('crowd', server.text);
  const [writer, reader] = await listen(Number(server.text), 2);
  const times: number[] = [];
  for (let n = 0; n < 100; n++) {
    const id = `new${n}`;
    const start = performance.now();
    const arrival = reader?.wait(id);
    const write = writer?.write(id, n);
    await arrival;
    times.push(performance.now() - start);
    await write;
    await new Promise(resolve => setTimeout(resolve, 200));
  }
  await report(`a write reaches another client, ${CLIENTS} listen to the chat`, times.slice(10), { ms: 30 });
  if (process.platform === 'linux')
    reportValue(`memory with ${CLIENTS} clients`, server.getMemory(), 'MB', 300);
  crowd.stop();
  server.stop();
}

/** Everybody listens to the same chat. */
async function listen(port: number, count: number) {
  fs.setLogLevel('silent');
  return Promise.all(
    Array.from({ length: count }, async (_, i) => {
      const db = fs.initializeFirestore(
        initializeApp({ projectId: 'demo-zund', apiKey: 'local' }, `${i}`),
        {},
      );
      fs.connectFirestoreEmulator(db, '127.0.0.1', port);
      const messages = fs.collection(db, 'campaigns/campaign7/messages');
      const waiting = new Map<string, () => void>();
      const newest = fs.query(
        messages,
        fs.where('_deleted', '==', false),
        fs.orderBy('seq', 'desc'),
        fs.limit(50),
      );
      await new Promise<void>((resolve, reject) => {
        const hear = (snapshot: fs.QuerySnapshot) => {
          resolve();
          for (const { doc } of snapshot.docChanges()) waiting.get(doc.id)?.();
        };
        fs.onSnapshot(newest, hear, reject);
      });
      return {
        wait: (id: string) => new Promise<void>(resolve => waiting.set(id, resolve)),
        write: (id: string, n: number) =>
          fs.setDoc(fs.doc(messages, id), { _deleted: false, seq: 10_000 + n }),
      };
    }),
  );
}
