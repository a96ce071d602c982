import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { BrowserContext } from 'playwright-core';
import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaigns } from '../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import type { MessagingTools } from '../src/messaging/tools';
import { report, reportValue, sized } from './harness';
import { createMeter } from './page';

/** What a first visit loads, and how soon the app can be used again after a reload of a device that holds much. */

const CHATS = sized(50, 200);
const MESSAGES = sized(20_000, 100_000);
const RELOADS = 5;
const MEGABYTE = 2 ** 20;

/** The files of the app that a browser has asked for, as they come over the network. */
const followLoads = (context: BrowserContext, pageFolder: string) => {
  const files = new Set<string>();
  context.on('request', request => {
    const { pathname } = new URL(request.url());
    const file = join(pageFolder, pathname === '/' ? 'index.html' : pathname);
    if (/\.\w+$/.test(pathname) || pathname === '/') if (existsSync(file)) files.add(file);
  });
  const getSize = (file: string) => gzipSync(readFileSync(file)).length;
  const getMegabytes = (kind: RegExp) =>
    [...files].filter(file => kind.test(file)).reduce((sum, file) => sum + getSize(file), 0) / MEGABYTE;
  return (page: string, atMost: number) => {
    reportValue(`first load of ${page}: code, gzipped`, getMegabytes(/\.(html|m?js|wasm)$/), 'MB', atMost);
    reportValue('… letters, signs and pictures', getMegabytes(/\.(ttf|png|jpg)$/), 'MB');
  };
};

const measureLoads = async () => {
  const pageFolder = await buildWeb('prod');
  const world = await openWorld({ journey: 'start', pageFolder });
  await createAccount(world, 'anna');
  const user = await world.join('anna', { viewport: DESKTOP, onDisk: true });
  const reportLoads = followLoads(user.context, pageFolder);
  await user.open('/');
  await user.page.getByLabel('E-mail').waitFor();
  await user.page.waitForLoadState('networkidle');
  reportLoads('the sign-in page', 0.9);
  await signIn(user, 'anna');
  await user.page.getByText('Tutorial Campaign').first().waitFor();
  reportLoads('the signed-in app', 1.3);
  await world.close();
};

declare const zundMessaging: MessagingTools;

/** Runs in the page: puts messages on the device as if they had been read. */
const fillDevice = async ([campaignIds, player, count]: readonly [string[], string, number]) => {
  const PORTION = 5000;
  // All chats are new, with the same first messages. What followed a gap would have to wait for the server.
  const [newest] = await zundMessaging.fsMessages
    .where('campaignId', '==', campaignIds[0])
    .orderBy('seq', 'desc')
    .limit(1)
    .get();
  const first = Number(newest?.seq) + 1;
  for (let start = 0; start < count; start += PORTION) {
    const batch = zundMessaging.fsMessages.batch();
    for (let i = start; i < Math.min(start + PORTION, count); i++) {
      const seq = first + Math.floor(i / campaignIds.length);
      const at = new Date(Date.now() - (count - i) * 1000);
      const times = { sTime: at, changedAt: at, serverAt: at.getTime() };
      batch.set(`filled${i}`, {
        ...{ campaignId: campaignIds[i % campaignIds.length], player, seq, ...times },
        ...{ text: `${i}. A few words of a story.`, type: 1, status: 1, read: 1 },
      });
    }
    await batch.commit();
  }
};

const measureReloads = async () => {
  // As people get it, with the tools that fill the device.
  const world = await openWorld({ journey: 'start', pageFolder: await buildWeb('hom') });
  const [anna, ben] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
  const names = Array.from({ length: CHATS }, (_, i) => `Campaign ${i + 1}`);
  const ids = await createCampaigns(world, names, ben, anna);
  const user = await world.join('anna', { viewport: DESKTOP, onDisk: true });
  const { page } = user;
  await signIn(user, 'anna');
  // The tools come with the first chat.
  await user.open(`/campaign/${ids[0]}`);
  await page.waitForFunction('globalThis.zundMessaging');
  const isLoaded = () => page.evaluate(() => zundMessaging.fsMessages.localCount());
  while ((await isLoaded()) < CHATS) await page.waitForTimeout(500);
  await page.evaluate(fillDevice, [ids, ben, MESSAGES] as const);

  const { measureReload } = await createMeter(page);
  const measure = async (screen: string, selector: string) => {
    const results: Awaited<ReturnType<typeof measureReload>>[] = [];
    for (let i = 0; i < RELOADS; i++) results.push(await measureReload(selector, 'A few words of a story'));
    const times = results.map(({ time }) => time);
    const works = results.map(({ work }) => work);
    await report(`${CHATS} chats, ${MESSAGES} messages: reload of ${screen}`, times, { ms: 700 });
    await report('… of it work of the main thread', works);
  };
  await measure('a chat', '[data-key]');
  await user.open('/welcome');
  await measure('home', 'button');
  await world.close();
};

await measureLoads();
await measureReloads();
process.exit();
