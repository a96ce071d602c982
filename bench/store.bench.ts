import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Sqlite from 'better-sqlite3';
import { openWorld } from '../e2e/harness/world';
import { buildStorePage } from '../e2e/localStore/build';
import type { Tools } from '../e2e/localStore/page';
import { queryObj } from '../src/data/db/queryObj';
import { createNodeEngine } from '../src/data/local/driver/node';
import type { Mappings } from '../src/data/local/fieldMappings';
import { createLocalDb } from '../src/data/local/localDb';
import type { LocalDb } from '../src/data/local/types';
import { measure, report } from './harness';

// A store of 100,000 messages, 20,000 of them in one chat, in Node and in a browser with its files on disk.

const MESSAGES = 100_000;
const BATCH = 10_000;

const mappings: Mappings = {
  messages: [
    { name: 'campaignId', type: 'string', isIndexed: true },
    { name: 'text', type: 'string' },
    { name: 'origText', type: 'string' },
    { name: 'character', type: 'string' },
    { name: 'player', type: 'string' },
    { name: 'media', type: 'string' },
    { name: 'mediaType', type: 'number', isIndexed: true },
    { name: 'type', type: 'number', isIndexed: true },
    { name: 'changedAt', type: 'date', isIndexed: true },
    { name: 'seq', type: 'number', isIndexed: true },
    { name: 'status', type: 'number', isIndexed: true },
    { name: 'read', type: 'number', isIndexed: true },
    { name: 'system', type: 'string' },
  ],
};
const options = { name: 'bench', mappings, indexes: { messages: [['campaignId', 'seq']] } };

/** It also runs in the page, so it stands on its own. */
const createMessages = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => {
    const i = from + index;
    return {
      key: `m${(i * 7919) % 1_000_003}`,
      campaignId: i % 5 ? `chat ${i % 400}` : 'busy',
      text: 'A few words of a story. '.repeat(1 + (i % 8)),
      player: `player ${i % 9}`,
      type: 1,
      seq: i,
      status: 1,
      read: i % 50 ? 1 : 0,
      to: ['one', 'two', 'three'],
      createdAt: new Date(1_700_000_000_000 + i),
      _createdAt: new Date(1_700_000_000_000 + i),
      _updatedAt: new Date(1_700_000_000_000 + i),
    };
  });

const folder = mkdtempSync(join(tmpdir(), 'zund-store-bench-'));

const fill = async (db: LocalDb) => {
  for (let from = 0; from < MESSAGES; from += BATCH)
    await db.bulkSet('messages', createMessages(from, BATCH), 'synced');
};

const benchNode = async () => {
  const db = createLocalDb({ ...options, settings: { engine: createNodeEngine(folder) } });
  await fill(db);
  const file = new Sqlite(db.path);
  const direct = file.prepare(
    `select * from data00 where idx_string_0 = ? and _status <> 'deleted' order by idx_number_2 desc limit 50`,
  );
  const newest = queryObj('messages').where('campaignId', '==', 'busy').orderBy('seq', 'desc').limit(50);
  await measure('Node: newest 50 of 20,000 in a chat', {
    run: () => db.queryFromDb(newest),
    against: () => direct.all('busy').map(row => JSON.parse((row as { json: string }).json) as object),
    bar: { ratio: 2 },
  });

  // The same rows into the same table, without documents: what SQLite itself takes.
  const columns = file
    .prepare('select * from data00 limit 1')
    .columns()
    .map(({ name }) => name);
  const rows = file.prepare('select * from data00 limit ?').raw().all(BATCH) as unknown[][];
  const insert = file.prepare(
    `insert into data00 values (${columns.map(() => '?').join()})
     on conflict (id) do update set ${columns
       .slice(1)
       .map(name => `${name} = excluded.${name}`)
       .join()}`,
  );
  let round = 0;
  const next = () => MESSAGES + BATCH * ++round;
  await measure('Node: 10,000 new rows in one batch', {
    run: () => db.bulkSet('messages', createMessages(next(), BATCH), 'synced'),
    against: () => {
      const from = next();
      file.transaction(() => {
        for (const [index, row] of rows.entries()) insert.run([`direct ${from + index}`, ...row.slice(1)]);
      })();
    },
    bar: { ratio: 4 },
    time: 2000,
  });
  file.close();
  await db.close();
};

const benchBrowser = async () => {
  const pageFolder = join(folder, 'page');
  await buildStorePage(pageFolder);
  const world = await openWorld({ journey: 'bench', pageFolder });
  const { page, open } = await world.join('anna', { onDisk: true });
  await open('/');
  const times = await page.evaluate(
    async ([create, options, messages, batch]) => {
      // oxlint-disable-next-line typescript/no-implied-eval -- our own function, which the page cannot import
      const createMessages = new Function(`return ${create}`)() as (
        from: number,
        count: number,
      ) => { key: string }[];
      const { createLocalDb, queryObj } = globalThis as unknown as Tools;
      const db = createLocalDb(options);
      const bulk: number[] = [];
      const time = async (run: () => unknown) => {
        const start = performance.now();
        await run();
        return performance.now() - start;
      };
      for (let from = 0; from < messages; from += batch) {
        const rows = createMessages(from, batch);
        bulk.push(await time(() => db.bulkSet('messages', rows, 'synced')));
      }
      const newest = queryObj('messages').where('campaignId', '==', 'busy').orderBy('seq', 'desc').limit(50);
      const reads: number[] = [];
      for (let i = 0; i < 50; i++) reads.push(await time(() => db.queryFromDb(newest)));

      let hear = () => {};
      db.queryListener(newest, () => hear());
      await new Promise<void>(resolve => {
        hear = resolve;
      });
      const writes: number[] = [];
      const reports: number[] = [];
      for (const message of createMessages(messages, 250).filter((_, i) => i % 5 === 0)) {
        const heard = new Promise<void>(resolve => {
          hear = resolve;
        });
        writes.push(await time(() => db.set('messages', message.key, message)));
        reports.push(await time(() => heard));
      }
      return { bulk, reads, writes, reports };
    },
    [createMessages.toString(), options, MESSAGES, BATCH] as const,
  );
  await world.close();
  await report('Chromium: newest 50 of 20,000 in a chat', times.reads, { ms: 5 });
  await report('Chromium: one durable row', times.writes, { ms: 10 });
  await report('Chromium: 10,000 rows in one batch', times.bulk, { ms: 1000 });
  await report('Chromium: a live query after a write', times.reports, { ms: 10 });
};

try {
  await benchNode();
  await benchBrowser();
} finally {
  rmSync(folder, { recursive: true, force: true });
}
