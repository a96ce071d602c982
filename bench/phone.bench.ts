/*
 * Plays the waits of a phone user in a throttled browser and reports each in milliseconds against
 * a bar: a first visit, signing in on a new device, reloading an open chat, and typing a letter.
 * All parts share one world and run in a fixed order. The first visits come before any campaign
 * exists; then the campaigns are written that every new device has to load. The last of those
 * devices stays open, and its page serves for the reloads and the typing.
 */
import type { Page } from 'playwright-core';
import { createAccount, writeSignIn } from '../e2e/harness/account';
import { createCampaigns, writeMessages } from '../e2e/harness/campaign';
import { inChat } from '../e2e/harness/chat';
import { openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import type { MessagingTools } from '../src/messaging/tools';
import { report, sized } from './harness';
import { slowDown } from './page';

/** What people wait for on a phone with a weak network. */

const ROUNDS = sized(5, 10);
const NEW_DEVICES = sized(1, 10);
/**
 * Also the number of messages that a device waits for: each campaign gets exactly one, so both
 * must change together.
 */
const CHATS = 200;
const LETTERS = 40;
/** What a chat does after it has opened is over by then. */
const SETTLING = 3000;
/** An address and a password on glass. */
const TYPING = 8000;

/**
 * Exists in the page, not in this process, so it may be named only inside a function that is
 * handed to `page.evaluate`.
 */
declare const zundMessaging: MessagingTools;

const world = await openWorld({ journey: 'phone', pageFolder: await buildWeb('hom') });
const [anna, ben] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
/** Each visit is by somebody who has never been here. */
const visit = async (name: string) => {
  const user = await world.join(name);
  // Must come before anything is opened, or the first load would run at the full speed of this
  // machine.
  await slowDown(user.page);
  return user;
};
const time = async (work: () => Promise<unknown>) => {
  const start = performance.now();
  await work();
  return performance.now() - start;
};

/**
 * Counts from the start of the page's navigation by the page's own clock. NaN if no such paint has
 * been recorded.
 */
const getFirstPaint = (page: Page) =>
  page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN);

const paints: number[] = [];
const forms: number[] = [];
for (let i = 0; i < ROUNDS; i++) {
  const { page, open, close } = await visit(`stranger ${i}`);
  forms.push(
    await time(async () => {
      await open('/');
      // `fill` waits until the field can be edited, so the time ends when the form takes text, not
      // when it is merely drawn.
      await page.getByLabel('E-mail').fill('a');
    }),
  );
  // The entry lives in the page, so it has to be read before the page is closed.
  paints.push(await getFirstPaint(page));
  await close();
}
await report('first visit: something of ours to see', paints, { ms: 500 });
await report('first visit: the sign-in takes letters', forms, { ms: 3000 });

const names = Array.from({ length: CHATS }, (_, i) => `Campaign ${i + 1}`);
const ids = await createCampaigns(world, names, ben, anna);
const FIRST = 'Who is there?';
for (const id of ids) await writeMessages(world, id, { from: ben, to: [anna, ben], texts: [FIRST] });

/** From the last key of the sign-in. */
const enterNewDevice = async (name: string) => {
  const user = await visit(name);
  const { page } = user;
  await writeSignIn(user, 'anna');
  // Stands for the time that a person spends typing. The page may go on loading meanwhile, and the
  // clock starts only afterwards.
  await page.waitForTimeout(TYPING);
  const start = performance.now();
  // All three results count from the same key press, so each includes the one before: home after
  // 1,200 ms and chats after 4,000 ms means 2,800 ms between them.
  const since = () => performance.now() - start;
  await page.keyboard.press('Enter');
  const menu = page.getByRole('button', { name: 'Menu' });
  await menu.waitFor();
  const home = since();
  await menu.click();
  const chat = page.getByRole('button', { name: /Campaign \d/ }).first();
  await chat.waitFor();
  const chats = since();
  // The tools come with the first chat.
  await chat.click();
  await page.waitForFunction('globalThis.zundMessaging');
  // The function runs in the browser and cannot see the variables of this module, which is why the
  // text is passed as an argument.
  const countLoaded = () =>
    page.evaluate(text => zundMessaging.fsMessages.where('text', '==', text).localCount(), FIRST);
  // Asks again every 200 ms, so the result may be late by about that much. It ends only once every
  // campaign's message is there.
  while ((await countLoaded()) < CHATS) await page.waitForTimeout(200);
  return { user, home, chats, all: since() };
};
const entries: Awaited<ReturnType<typeof enterNewDevice>>[] = [];
for (let i = 0; i < NEW_DEVICES; i++) {
  // Closes the device before, so that only one loads at a time. The last one is left open for the
  // parts below.
  await entries.at(-1)?.user.close();
  entries.push(await enterNewDevice(`device ${i}`));
}
const reportEntries = (what: string, step: 'home' | 'chats' | 'all', ms: number) =>
  report(
    `from signing in on a new device to ${what}`,
    entries.map(entry => entry[step]),
    { ms },
  );
await reportEntries('home', 'home', 1500);
await reportEntries('the chats', 'chats', 5000);
await reportEntries(`all of ${CHATS} chats`, 'all', 30_000);

const user = entries.at(-1)?.user ?? (await visit('anna'));
const { page } = user;
await user.open(`/campaign/${ids[0]}`);
const reloads: number[] = [];
for (let i = 0; i < ROUNDS; i++) {
  await inChat(user).row(FIRST).waitFor();
  await page.waitForTimeout(SETTLING);
  reloads.push(
    await time(async () => {
      // Returns as soon as the new document has begun, so the row awaited next cannot be the one
      // of the old page.
      await page.reload({ waitUntil: 'commit' });
      await inChat(user).row(FIRST).waitFor();
    }),
  );
}
await report('reload of an open chat', reloads, { ms: 1500 });

/** From a letter to the picture in which it stands. */
const typeLetters = (count: number) =>
  page.evaluate(async count => {
    const nextPicture = () =>
      new Promise<void>(resolve => {
        requestAnimationFrame(() => {
          // The picture is drawn before the next task.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve();
          port2.postMessage(undefined);
        });
      });
    const times: number[] = [];
    for (let i = 0; i < count; i++) {
      // Starts each letter just after a picture. At 60 pictures a second, one whose work fits
      // before the next picture takes about 17 ms, and one that misses it about 33 ms.
      await nextPicture();
      const start = performance.now();
      // Inserts at the cursor of whatever has the focus, so the input must have been clicked
      // before.
      document.execCommand('insertText', false, 'a');
      await nextPicture();
      times.push(performance.now() - start);
    }
    return times;
  }, count);
const { input } = inChat(user);
await input.click();
// Makes 15 sentences of 64 characters, 960 in all, with 15 dice rolls among them.
await input.fill('The door is heavy, and I push: //d20+4//. It gives way at last. '.repeat(15));
await report('a letter in a long message with dice', await typeLetters(LETTERS), { ms: 33 });

await world.close();
process.exit();
