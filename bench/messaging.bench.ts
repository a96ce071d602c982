import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import type { MessagingTools } from '../src/chat/gallery/tools';
import { report, reportValue } from './harness';

// The road of messages between two browsers with their profiles on disk, as their users see it: in live queries.

declare const zundMessaging: MessagingTools;
declare const seen: {
  /** When the row of a text was first there, in the time of all pages. */
  at: Record<string, number>;
  online: number;
  tasks: number[];
};

const ROUNDS = 40;
const WARM_UP = 5;
const MISSED = 1000;
const PAGE = 50;

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));

const world = await openWorld({
  journey: 'messaging',
  pageFolder: process.env.PAGE ?? (await buildWeb('dev')),
});
const names = ['anna', 'ben'];
const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
const campaignId = await createCampaign(world, 'Attic', ...ids);

const open = async (name: string) => {
  const user = await world.join(name, { onDisk: true });
  await signIn(user, name);
  await user.open('/gallery/chats');
  await user.page.getByRole('button', { name: /^Attic/ }).click();
  await user.page.getByText('MEMBER_ADDED').waitFor();
  await user.page.evaluate(campaignId => {
    const seen = { at: {} as Record<string, number>, online: 0, tasks: [] as number[] };
    const now = () => performance.timeOrigin + performance.now();
    const newest = zundMessaging.fsMessages.where('campaignId', '==', campaignId).orderBy('seq', 'desc');
    newest.limit(50).onSnapshot(rows => {
      for (const { text } of rows) seen.at[String(text).split(':')[0] ?? ''] ??= now();
    });
    window.addEventListener('online', () => {
      seen.online = now();
    });
    new PerformanceObserver(list => {
      for (const { duration, startTime } of list.getEntries())
        if (seen.online && performance.timeOrigin + startTime + duration > seen.online)
          seen.tasks.push(duration);
    }).observe({ type: 'longtask' });
    Object.assign(globalThis, { seen });
  }, campaignId);
  return user;
};
const [anna, ben] = await Promise.all([open('anna'), open('ben')]);

const own: number[] = [];
const others: number[] = [];
for (let n = 0; n < ROUNDS + WARM_UP; n++) {
  const key = `Throw ${n}`;
  const text = `${key}: //2d6+${n}//`;
  const start = await anna.page.evaluate(
    ([campaignId, text]) => {
      const start = performance.timeOrigin + performance.now();
      void zundMessaging.sendMessageText(campaignId, text);
      return start;
    },
    [campaignId, text] as const,
  );
  await wait(1000);
  const read = ({ page }: typeof anna) => page.evaluate(key => seen.at[key] ?? Number.NaN, key);
  const [here, there] = [await read(anna), await read(ben)];
  if (n < WARM_UP) continue;
  own.push(here - start);
  others.push(there - here);
}
await report('a sent message is in the sender’s live query', own, { ms: 15 });
await report('and from there, rolled, in that of the other user', others, { ms: 80 });
console.log(own.map(Math.round).join(' '), '|', others.map(Math.round).join(' '));

await ben.goOffline();
const texts = Array.from(
  { length: MISSED },
  (_, i) => `Missed ${i}: and a few words of a story, as players write them.`,
);
await writeMessages(world, campaignId, { from: ids[0], to: [...ids], texts });
await ben.goOnline();
const times = await ben.page.evaluate(
  async ([campaignId, missed, page]) => {
    const now = () => performance.timeOrigin + performance.now();
    const all = zundMessaging.fsMessages.where('campaignId', '==', campaignId);
    const before = await all.localCount();
    let first = Number.NaN;
    while ((await all.localCount()) < before + missed) {
      if (Number.isNaN(first) && seen.at[`Missed ${missed - 1}`] && seen.at[`Missed ${missed - page}`])
        first = now();
      await new Promise(resolve => setTimeout(resolve, 20));
    }
    return {
      newest: Math.max(seen.at[`Missed ${missed - 1}`]!, seen.at[`Missed ${missed - page}`]!) - seen.online,
      all: now() - seen.online,
      tasks: seen.tasks,
    };
  },
  [campaignId, MISSED, PAGE] as const,
);
console.log(times);

await world.close();
process.exit();
