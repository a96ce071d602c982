import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { initializeApp } from 'firebase/app';
import {
  connectAuthEmulator,
  initializeAuth,
  inMemoryPersistence,
  signInWithCustomToken,
} from 'firebase/auth';
import * as fs from 'firebase/firestore';
import { connectFunctionsEmulator, getFunctions, httpsCallable } from 'firebase/functions';
import { openHostData } from '../../server/hostData';
import { startServer } from '../../server/main';
import { increment, type Operation, serverTime } from '../../server/operations/cloud';
import { newRecord } from '../../server/operations/records';
import type { Ports } from '../../server/options';
import { openDatabase } from '../../server/store/database';
import { makeFolder } from '../../server/testParts';
import { wait } from '../../src/core/wait';
import '../../test/network';
import { measure, report, reportValue, sized } from '../harness';
import { storeMessages } from './messages';

/** The server as it runs for people: every port, tokens and the access rules. */

const GROUPS = sized(10, 50);
const MEMBERS = 8;
const SENT = 100;
const HOST = '127.0.0.1';
const FREE_PORTS: Ports = { documents: 0, accounts: 0, functions: 0, realtime: 0, files: 0, page: 0 };
const self = fileURLToPath(import.meta.url);

// Started by itself, this file is the server that is measured, or the crowd that uses it.
const [role, argument = ''] = process.argv[1] === self ? process.argv.slice(2) : [];
if (role === 'server') {
  const { ports } = await startServer({
    dataFolder: argument,
    ports: FREE_PORTS,
    test: { administrator: true },
  });
  console.log(JSON.stringify(ports));
} else if (role === 'crowd') {
  const names = Array.from({ length: GROUPS * MEMBERS }, (_, i) => `user${i}`);
  await Promise.all(names.slice(2).map(name => join(argument, name)));
  console.log('all here');
} else {
  await measureCall();
  await measureCrowd();
  process.exit();
}

/** One call with 2 reads and 3 writes, against the same in plain SQL. */
async function measureCall() {
  let n = 0;
  const COUNT: Operation = async ({ cloud }) =>
    cloud.transaction(async transaction => {
      const [campaign, member] = [
        await transaction.get('calls/campaign'),
        await transaction.get('calls/member'),
      ];
      transaction.set('calls/campaign', { count: increment(1), at: serverTime }, true);
      transaction.set('calls/member', { count: increment(1), at: serverTime }, true);
      transaction.set(`calls/${n++}`, newRecord({ text: 'Some words that a player wrote.' }));
      return { campaign, member };
    });
  const [folder, bareFolder] = [makeFolder(), makeFolder()];
  const functions = { grouped: { COUNT }, direct: {}, open: new Set<string>() };
  const server = await startServer({ dataFolder: folder.path, ports: FREE_PORTS }, { functions });

  const database = openDatabase(bareFolder.path);
  database.exec('create table bare (path text primary key, fields text)');
  const read = database.prepare('select fields from bare where path = ?');
  const write = database.prepare('insert or replace into bare values (?, ?)');
  const run = database.transaction(() => {
    const found = [read.get('campaign'), read.get('member')];
    write.run('campaign', JSON.stringify({ count: n, at: Date.now() }));
    write.run('member', JSON.stringify({ count: n, at: Date.now() }));
    const message = { text: 'Some words that a player wrote.', at: Date.now(), _deleted: false };
    write.run(String(n++), JSON.stringify(message));
    return found;
  });
  const bare = createServer((asked, response) => {
    asked.resume().on('end', () => response.end(JSON.stringify(run.immediate())));
  });
  await new Promise<void>(resolve => bare.listen(0, HOST, resolve));

  const post = (port: number, path: string, body: object, token = '') =>
    new Promise<string>((resolve, reject) => {
      const headers = { 'content-type': 'application/json', authorization: `Bearer ${token}` };
      request({ host: HOST, port, path, method: 'POST', headers }, answer => {
        let text = '';
        answer.on('data', chunk => {
          text += String(chunk);
        });
        answer.on('end', () => (answer.statusCode === 200 ? resolve(text) : reject(new Error(text))));
      }).end(JSON.stringify(body));
    });
  const person = { email: 'anna@example.org', password: 'secret1', returnSecureToken: true };
  const signUp = '/identitytoolkit.googleapis.com/v1/accounts:signUp';
  const { idToken } = JSON.parse(await post(server.ports.accounts, signUp, person)) as { idToken: string };
  const call = { data: { _groupedType: 'COUNT' } };
  const { port } = bare.address() as AddressInfo;
  await measure('a call with 2 reads and 3 writes (reference: plain SQL)', {
    run: () => post(server.ports.functions, '/p/r/callableGrouped', call, idToken),
    against: () => post(port, '/', call),
    bar: { ratio: 2 },
    time: 1000,
  });
  bare.close();
  bare.closeAllConnections();
  database.close();
  await server.stop();
  for (const { remove } of [folder, bareFolder]) remove();
}

async function measureCrowd() {
  const folder = makeFolder();
  const data = openHostData(folder.path);
  storeMessages(data.documents);
  for (let group = 0; group < GROUPS; group++) {
    const members = Array.from({ length: MEMBERS }, (_, i) => `user${group * MEMBERS + i}`);
    await data.cloud.transaction(async transaction => {
      const campaign = { name: 'Attic', owner: members[0], membersArray: members, contact: false };
      transaction.set(`campaigns/group${group}`, newRecord(campaign));
    });
    for (const name of members) {
      await data.cloud.realtime.update({
        [`users/${name}/name`]: name,
        [`usersPrivate/${name}`]: { username: name, protected: { confirmedEmail: true } },
      });
    }
  }
  data.close();

  const start = performance.now();
  const server = await startProcess('server', folder.path);
  await report('start of the server with 100,000 messages', [performance.now() - start], { ms: 2000 });
  if (process.platform === 'linux')
    reportValue('memory of the server after its start', server.getMemory(), 'MB', 300);

  // The others run elsewhere: here only the two count that write and read.
  const crowd = await startProcess('crowd', server.text);
  const [writer, reader] = await Promise.all([join(server.text, 'user0'), join(server.text, 'user1')]);
  const times: number[] = [];
  const before = server.getWork();
  for (let n = 0; n < SENT; n++) {
    const sentAt = performance.now();
    const arrival = reader.wait(`new${n}`);
    const sent = writer.send(`new${n}`);
    await arrival;
    times.push(performance.now() - sentAt);
    await sent;
    await wait(100);
  }
  const people = GROUPS * MEMBERS;
  if (process.platform === 'linux')
    reportValue('work of the server for each of them', (server.getWork() - before) / SENT, 'ms');
  await report(`a message reaches another member, ${people} people are there`, times.slice(10), { ms: 30 });
  if (process.platform === 'linux')
    reportValue(`memory with ${people} people`, server.getMemory(), 'MB', 300);
  crowd.stop();
  server.stop();
  folder.remove();
}

async function startProcess(...args: string[]) {
  const child = spawn(process.execPath, [self, ...args], { stdio: ['ignore', 'pipe', 'inherit'] });
  process.once('exit', () => child.kill());
  const [text] = (await once(child.stdout, 'data')) as [Buffer];
  child.stdout.resume();
  const getMemory = () =>
    Number(/VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${child.pid}/status`, 'utf8'))?.[1]) / 1024;
  /** Milliseconds of its processor time; the system counts them in hundredths of a second. */
  const getWork = () => {
    const [user, system] = readFileSync(`/proc/${child.pid}/stat`, 'utf8').split(' ').slice(13);
    return 10 * (Number(user) + Number(system));
  };
  return { text: text.toString().trim(), getMemory, getWork, stop: () => child.kill() };
}

/** A person who listens to what the app listens to. */
async function join(address: string, name: string) {
  fs.setLogLevel('silent');
  const ports = JSON.parse(address) as Ports;
  const app = initializeApp({ projectId: 'demo-zund', apiKey: 'local' }, name);
  const auth = initializeAuth(app, { persistence: inMemoryPersistence });
  connectAuthEmulator(auth, `http://${HOST}:${ports.accounts}`, { disableWarnings: true });
  const db = fs.initializeFirestore(app, {});
  fs.connectFirestoreEmulator(db, HOST, ports.documents);
  const functions = getFunctions(app);
  connectFunctionsEmulator(functions, HOST, ports.functions);
  await signInWithCustomToken(auth, JSON.stringify({ uid: name }));

  const waiting = new Map<string, () => void>();
  const listen = (query: fs.Query) =>
    new Promise<fs.QuerySnapshot>((resolve, reject) => {
      const hear = (snapshot: fs.QuerySnapshot) => {
        resolve(snapshot);
        for (const { doc } of snapshot.docChanges()) waiting.get(doc.id)?.();
      };
      fs.onSnapshot(query, hear, reject);
    });
  const campaigns = await listen(
    fs.query(fs.collection(db, 'campaigns'), fs.where('membersArray', 'array-contains', name)),
  );
  const campaignId = campaigns.docs[0]?.id;
  await listen(
    fs.query(
      fs.collectionGroup(db, 'messages'),
      fs.where('to', 'array-contains', name),
      fs.where('updatedAt', '>', new Date()),
      fs.orderBy('updatedAt'),
    ),
  );
  const send = httpsCallable(functions, 'sendMessage');
  return {
    wait: (id: string) => new Promise<void>(resolve => waiting.set(id, resolve)),
    send: (messageId: string) => send({ campaignId, messageId, message: { text: 'Some words.', build: 1 } }),
  };
}
