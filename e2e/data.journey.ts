import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { seed } from '../src/data/refs/tests/kit';
import type { Tools } from './data/page';
import type { User } from './harness';
import { openWorld } from './harness/world';
import { buildStorePage } from './localStore/build';

declare const tools: Tools;

const pageFolder = mkdtempSync(join(tmpdir(), 'zund-data-page-'));
await buildStorePage(pageFolder, 'e2e/data/page.ts');
const world = await openWorld({ journey: 'data', pageFolder, test: { administrator: true } });
afterAll(async () => {
  await world.close();
  rmSync(pageFolder, { recursive: true });
});

const { projectId } = (await (await fetch(`${world.url}/settings.json`)).json()) as { projectId: string };
const seedRecords = (uid: string, ids: string[]) =>
  seed(
    world.server.ports.documents,
    projectId,
    Object.fromEntries(ids.map(id => [`users/${uid}/campaigns/${id}`, { userStatus: 1 }])),
  );

/** Like an installed app: its own files need no connection. */
const install = async ({ context }: User) => {
  const settings = await (await fetch(`${world.url}/settings.json`)).text();
  await context.route(`${world.url}/**`, async route => {
    const { pathname } = new URL(route.request().url());
    const path = join(pageFolder, pathname === '/' ? 'index.html' : pathname);
    if (pathname === '/settings.json')
      await route.fulfill({ body: settings, contentType: 'application/json' });
    else if (existsSync(path)) await route.fulfill({ path });
    else await route.fulfill({ status: 404 });
  });
};

const start = (page: Page, way?: 'in' | 'up') => page.evaluate(way => tools.start(way), way);
const read = (page: Page) => page.evaluate(() => tools.read());
const add = (page: Page, id: string, count: number) =>
  page.evaluate(([id, count]) => tools.add(id, count), [id, count] as const);
const getHeard = (page: Page) => page.evaluate(() => tools.heard);
const expectAll = (pages: Page[], records: object) =>
  Promise.all(pages.map(page => expect.poll(() => read(page), { timeout: 20_000 }).toEqual(records)));

test('what is written offline survives a reload and arrives once, and both devices agree', async () => {
  const [phone, laptop] = [await world.join('phone', { onDisk: true }), await world.join('laptop')];
  await Promise.all([install(phone), phone.open('/'), laptop.open('/')]);
  const uid = await start(phone.page, 'up');
  await seedRecords(uid, ['a', 'b']);
  await start(laptop.page, 'in');
  await expectAll([phone.page, laptop.page], { a: [1], b: [1] });
  await add(laptop.page, 'a', 1);
  await expectAll([phone.page], { a: [2], b: [1] });

  await phone.goOffline();
  await add(phone.page, 'a', 10);
  expect(await read(phone.page)).toEqual({ a: [12], b: [1] });
  await add(laptop.page, 'a', 100);
  await add(laptop.page, 'b', 100);
  await phone.page.reload();
  await start(phone.page);
  expect(await read(phone.page)).toEqual({ a: [12], b: [1] });
  await add(phone.page, 'b', 10);

  await phone.goOnline();
  await expectAll([phone.page, laptop.page], { a: [112], b: [111] });
  const heard = await getHeard(phone.page);
  expect(new Set(heard).size).toBe(heard.length);
  expect(heard.filter(text => !text.startsWith('modified'))).toEqual([]);
});
