import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { inChat } from '../e2e/harness/chat';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import type { MessagingTools } from '../src/messaging/tools';
import { report } from './harness';

// The road of a message from one browser to another, both with their profiles on disk, between live queries.

const ROUNDS = 40;
const WARM_UP = 5;
const MISSED = 1000;
/** What a chat shows at first. */
const PAGE = 50;
const ABSENCES = 5;

declare const zundMessaging: MessagingTools;
/** What a page notes, in milliseconds of the clock that all pages share. */
declare const notes: {
  /** When a message was first in the live query, by the text before its colon. */
  seen: Record<string, number>;
  online: number;
  /** When each long task ended, and how long it was. */
  tasks: { end: number; duration: number }[];
};

const follow = (campaignId: string) => {
  const now = () => performance.timeOrigin + performance.now();
  const notes = { seen: {} as Record<string, number>, online: 0, tasks: [] as object[] };
  zundMessaging.fsMessages
    .where('campaignId', '==', campaignId)
    .orderBy('seq', 'desc')
    .limit(50)
    .onSnapshot(rows => {
      for (const { text } of rows) notes.seen[String(text).split(':')[0] ?? ''] ??= now();
    });
  window.addEventListener('online', () => {
    notes.online = now();
  });
  new PerformanceObserver(list => {
    for (const { startTime, duration } of list.getEntries()) {
      notes.tasks.push({ end: performance.timeOrigin + startTime + duration, duration });
    }
  }).observe({ type: 'longtask' });
  Object.assign(globalThis, { notes });
};

const world = await openWorld({ journey: 'messaging', pageFolder: await buildWeb('dev') });
const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
const campaignId = await createCampaign(world, 'Attic', ...ids);

const join = async (name: string) => {
  const user = await world.join(name, { onDisk: true, viewport: DESKTOP });
  await signIn(user, name);
  // Before the chat opens: its live query would draw the rows first.
  await user.open(`/campaign/tutorial-${ids[name === 'anna' ? 0 : 1]}`);
  await inChat(user).input.waitFor();
  await user.page.evaluate(follow, campaignId);
  await user.page.getByRole('button', { name: /Attic/ }).click();
  await user.page.getByText(/ ADDED /).waitFor();
  return user;
};
type User = Awaited<ReturnType<typeof join>>;
const [anna, ben] = await Promise.all([join('anna'), join('ben')]);

const getSeen = async ({ page }: User, key: string) => {
  await page.waitForFunction(key => notes.seen[key], key);
  return page.evaluate(key => notes.seen[key] ?? Number.NaN, key);
};

const send = async (n: number) => {
  const key = `Throw ${n}`;
  const start = await anna.page.evaluate(
    ([campaignId, text]) => {
      const start = performance.timeOrigin + performance.now();
      void zundMessaging.sendMessageText(campaignId, text);
      return start;
    },
    [campaignId, `${key}: //2d6+${n}//`] as const,
  );
  await anna.page.waitForTimeout(1000);
  const own = await getSeen(anna, key);
  return { own: own - start, other: (await getSeen(ben, key)) - own };
};

for (let n = 0; n < WARM_UP; n++) await send(n);
const sent = [];
for (let n = 0; n < ROUNDS; n++) sent.push(await send(WARM_UP + n));
await report(
  'a sent message is in the live query of its sender',
  sent.map(({ own }) => own),
  { ms: 15 },
);
await report(
  'from there, rolled, it is in that of another user',
  sent.map(({ other }) => other),
  { ms: 80 },
);

/** Back from an absence: the way of the newest messages and of all, and the longest time that the page stood still. */
const comeBack = async (round: number) => {
  await ben.goOffline();
  const texts = Array.from({ length: MISSED }, (_, i) => `Missed ${round}.${i}: a few words of a story.`);
  const count = () =>
    ben.page.evaluate(id => zundMessaging.fsMessages.where('campaignId', '==', id).localCount(), campaignId);
  const before = await count();
  await writeMessages(world, campaignId, { from: ids[0], to: [...ids], texts });
  await getSeen(anna, `Missed ${round}.${MISSED - 1}`);
  await anna.page.waitForTimeout(1000);
  await ben.goOnline();
  const newest = Math.max(
    await getSeen(ben, `Missed ${round}.${MISSED - 1}`),
    await getSeen(ben, `Missed ${round}.${MISSED - PAGE}`),
  );
  while ((await count()) < before + MISSED) await ben.page.waitForTimeout(20);
  const all = Date.now();
  await ben.page.waitForTimeout(1000);
  const { online, tasks } = await ben.page.evaluate(() => notes);
  const durations = tasks.filter(({ end }) => end > online).map(({ duration }) => duration);
  return { newest: newest - online, all: all - online, longest: Math.max(0, ...durations) };
};

const returns = [];
for (let round = 0; round < ABSENCES; round++) returns.push(await comeBack(round));
await report(
  `of ${MISSED} missed messages the newest ${PAGE} are there`,
  returns.map(({ newest }) => newest),
  { ms: 1500 },
);
await report(
  'all of them are there',
  returns.map(({ all }) => all),
  { ms: 5000 },
);
await report(
  'the longest task of the page meanwhile (none above 50 ms: 0)',
  returns.map(({ longest }) => longest),
  { ms: 100 },
);

await world.close();
process.exit();
