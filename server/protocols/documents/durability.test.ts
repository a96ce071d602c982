import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { resolve } from 'node:path';
import { build } from 'esbuild';
import { deleteApp, initializeApp } from 'firebase/app';
import * as fs from 'firebase/firestore';
import { expect, test } from 'vitest';
import { wait } from '../../../src/core/wait';
import { createClock } from '../../store/clock';
import { openDatabase } from '../../store/database';
import { createDocumentStore } from '../../store/documents';
import { makeFolder } from '../../testParts';

const KILLS = 20;

test('nothing that was acknowledged is lost, and nothing is there by half, however often the server is killed', async () => {
  const folder = makeFolder();
  // Beside the packages, so that the process finds them.
  const program = resolve(`node_modules/.cache/durability-${process.pid}.mjs`);
  await build({
    entryPoints: [new URL('testProcess.ts', import.meta.url).pathname],
    outfile: program,
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
  });
  let port = 0;
  let server: ChildProcess;
  const start = async () => {
    server = spawn(process.execPath, [program, folder.path, String(port)], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    const [text] = (await once(server.stdout as NonNullable<ChildProcess['stdout']>, 'data')) as [Buffer];
    port = Number(text.toString());
  };
  await start();

  fs.setLogLevel('silent');
  const apps = [0, 1, 2].map(i => initializeApp({ projectId: 'demo-zund', apiKey: 'local' }, `writer${i}`));
  const clients = apps.map(app => {
    const db = fs.initializeFirestore(app, {});
    fs.connectFirestoreEmulator(db, '127.0.0.1', port);
    return db;
  });
  const acknowledged = new Set<string>();
  let writing = true;
  const write = async (db: fs.Firestore, client: number) => {
    for (let n = 0; writing; n++) {
      const id = `${client}-${n}`;
      const batch = fs.writeBatch(db);
      for (const half of ['left', 'right']) batch.set(fs.doc(db, half, id), { at: fs.serverTimestamp(), n });
      await batch.commit();
      acknowledged.add(id);
    }
  };
  const writers = clients.map(write);

  /** Looks into the file while nobody else has it. */
  const check = () => {
    const database = openDatabase(folder.path);
    const store = createDocumentStore(database, createClock(database));
    const [left = [], right = []] = ['left', 'right'].map(collection => {
      const ids = store.changedSince(0).flatMap(id => store.load(id)?.path ?? []);
      return ids.filter(path => path.startsWith(`${collection}/`)).map(path => path.split('/')[1] ?? '');
    });
    expect(left).toEqual(right);
    expect(new Set(left).size).toBe(left.length);
    expect([...acknowledged].filter(id => !left.includes(id))).toEqual([]);
    const times = left.map(id => store.get(`left/${id}`)?.updated);
    expect(new Set(times).size).toBe(times.length);
    database.close();
    return left.length;
  };

  for (let kill = 0; kill < KILLS; kill++) {
    const before = acknowledged.size;
    await expect.poll(() => acknowledged.size, { interval: 1 }).toBeGreaterThan(before);
    await wait(Math.random() * 100);
    const ended = once(server!, 'exit');
    server!.kill('SIGKILL');
    await ended;
    check();
    await start();
    // As a device does when its network is back; the client would wait for some seconds of its own.
    for (const db of clients) await fs.disableNetwork(db).then(() => fs.enableNetwork(db));
  }
  writing = false;
  await Promise.all(writers);
  const ended = once(server!, 'exit');
  server!.kill('SIGKILL');
  await ended;
  expect(check()).toBe(acknowledged.size);

  await Promise.all(apps.map(deleteApp));
  folder.remove();
  rmSync(program);
}, 300_000);
