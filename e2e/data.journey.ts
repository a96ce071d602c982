import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { seed } from '../src/data/refs/tests/kit';
import type { Tools } from './data/page';
import type { User } from './harness';
import { install as installPage } from './harness/install';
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

const install = (user: User) => installPage(user, world, pageFolder);

const start = (page: Page, way?: 'in' | 'up') => page.evaluate(way => tools.start(way), way);
const read = (page: Page) => page.evaluate(() => tools.read());
const add = (page: Page, id: string, count: number) =>
  page.evaluate(([id, count]) => tools.add(id, count), [id, count] as const);
/** What the load of a tab told more than once. */
const findRepeated = async (page: Page) => {
  const heard = await page.evaluate(() => tools.heard);
  return heard.filter((text, at) => heard.indexOf(text) !== at);
};
const expectAll = (pages: Page[], records: object) =>
  Promise.all(pages.map(page => expect.poll(() => read(page)).toEqual(records)));

test('what is written offline survives a reload and arrives once, and both devices agree', async () => {
  const [phone, laptop] = [await world.join('phone', { onDisk: true }), await world.join('laptop')];
  await Promise.all([install(phone), phone.open('/'), laptop.open('/')]);
  const uid = await start(phone.page, 'up');
  await seedRecords(uid, ['a', 'b']);
  await start(laptop.page, 'in');
  await expectAll([phone.page, laptop.page], { a: 1, b: 1 });
  await add(laptop.page, 'a', 1);
  await expectAll([phone.page], { a: 2, b: 1 });

  await phone.goOffline();
  await add(phone.page, 'a', 10);
  expect(await read(phone.page)).toEqual({ a: 12, b: 1 });
  await add(laptop.page, 'a', 100);
  await add(laptop.page, 'b', 100);
  await phone.page.reload();
  await start(phone.page);
  expect(await read(phone.page)).toEqual({ a: 12, b: 1 });
  await add(phone.page, 'b', 10);

  await phone.goOnline();
  await expectAll([phone.page, laptop.page], { a: 112, b: 111 });
  expect(await findRepeated(phone.page)).toEqual([]);
});

test('the same with two tabs, of which one closes meanwhile', async () => {
  const [phone, laptop] = [await world.join('tabs', { onDisk: true }), await world.join('other')];
  await Promise.all([install(phone), phone.open('/'), laptop.open('/')]);
  const uid = await start(phone.page, 'in');
  await seedRecords(uid, ['a', 'b', 'c']);
  const second = await phone.newTab('/');
  await Promise.all([start(second), start(laptop.page, 'in')]);
  await expectAll([phone.page, second, laptop.page], { a: 1, b: 1, c: 1 });

  await phone.goOffline();
  await add(phone.page, 'a', 10);
  await add(second, 'b', 10);
  await expectAll([phone.page, second], { a: 11, b: 11, c: 1 });
  await add(laptop.page, 'a', 100);
  await add(laptop.page, 'c', 100);
  await phone.page.close();
  await second.reload();
  await start(second);
  expect(await read(second)).toEqual({ a: 11, b: 11, c: 1 });
  const third = await phone.newTab('/');
  await start(third);
  await add(third, 'c', 10);

  await phone.goOnline();
  await expectAll([second, third, laptop.page], { a: 111, b: 11, c: 111 });
  expect([await findRepeated(second), await findRepeated(third)]).toEqual([[], []]);
});
