import type * as fs from 'firebase/firestore';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { parentOf } from '../../store/documents/query';
import { fill, openClients, openThings } from './testClients';
import { startDocuments } from './testDocuments';

let server: Awaited<ReturnType<typeof openClients>>;
let db: fs.Firestore;
beforeAll(async () => {
  server = await openClients();
  db = server.join();
});
afterAll(() => server.close());

const listenAddress = (port: number) =>
  `http://127.0.0.1:${port}/google.firestore.v1.Firestore/Listen/channel`;

/** Listens to all things by plain requests. Gives the channel's address. */
const openChannel = async (things: fs.CollectionReference, port = server.port) => {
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
  const { port, stop } = await startDocuments({ dataFolder: server.dataFolder, limits: { perClient: 2 } });
  const open = async () => (await fetch(listenAddress(port), { method: 'POST' })).status;
  expect([await open(), await open(), await open()]).toEqual([200, 200, 429]);
  await stop();
});

test('a compressed channel holds nothing back', async () => {
  const things = openThings(db);
  const back = await fetch(`${await openChannel(things)}&AID=0`, {
    headers: { 'accept-encoding': 'gzip' },
  });
  expect(back.headers.get('content-encoding')).toBe('gzip');
  const reader = back.body?.pipeThrough(new TextDecoderStream()).getReader();
  for (const id of ['first', 'second', 'third']) {
    await fill(things, { [id]: {} });
    let heard = '';
    while (!heard.includes(`/${id}"`)) heard += (await reader?.read())?.value ?? '';
  }
  await reader?.cancel();
});

test('each snapshot has a later time, also without a commit in between and after a restart', async () => {
  const things = openThings(db);
  const readTime = async (port: number) => {
    const back = await fetch(`${await openChannel(things, port)}&AID=0`);
    const reader = back.body?.pipeThrough(new TextDecoderStream()).getReader();
    let heard = '';
    while (!heard.includes('NO_CHANGE')) heard += (await reader?.read())?.value ?? '';
    await reader?.cancel();
    return /NO_CHANGE.*?"readTime":"([^"]+)"/.exec(heard)?.[1] ?? '';
  };
  const times = [await readTime(server.port), await readTime(server.port)];
  const next = await startDocuments({ dataFolder: server.dataFolder });
  times.push(await readTime(next.port));
  await next.stop();
  expect(times).toEqual([...new Set(times)].toSorted());
  expect(times).toHaveLength(3);
});

test('a client that never reads costs little memory, and no more after a while', async () => {
  const things = openThings(db);
  const text = 'x'.repeat(100_000);
  for (let i = 0; i < 4; i++)
    await fill(things, Object.fromEntries([...'abcdefghij'].map(id => [`${id}${i}`, { text }])));
  const { port, store, stop } = await startDocuments({
    dataFolder: server.dataFolder,
    limits: { idle: 100, heartbeat: 50 },
  });
  const load = vi.spyOn(store, 'load');
  const channel = await openChannel(things, port);
  await expect.poll(() => load.mock.calls.length).toBeGreaterThan(10);
  await expect
    .poll(async () => (await fetch(channel, { method: 'POST' })).text(), { interval: 200 })
    .toContain('Unknown SID');
  expect(load.mock.calls.length).toBeLessThan(30);
  await stop();
});
