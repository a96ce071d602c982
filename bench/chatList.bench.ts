import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import type { MessagingTools } from '../src/messaging/tools';
import { report, reportValue, sized } from './harness';
import { createMeter } from './page';

/** A long chat in a real browser: opening it, scrolling back, and following many messages. */

const MESSAGES = sized(2000, 20_000);
const OPENINGS = 5;
const ARRIVALS = sized(50, 200);
const SCROLLED = sized(300, 1000);

const world = await openWorld({ journey: 'chatList', pageFolder: await buildWeb('dev') });
const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
const campaignId = await createCampaign(world, 'Attic', ...ids);
let written = 0;
const write = (count: number) => {
  const texts = Array.from({ length: count }, () => {
    const number = written++;
    return `${number}. ${'A few words of a story. '.repeat(1 + (number % 4))}`;
  });
  return writeMessages(world, campaignId, { from: ids[0], to: [...ids], texts });
};

declare const zundMessaging: MessagingTools;

const ben = await world.join('ben', { onDisk: true, viewport: DESKTOP });
const { page, open } = ben;
await signIn(ben, 'ben');
await page.getByText('Attic').first().waitFor();
await page.goto('about:blank');
await write(MESSAGES);

await open(`/campaign/tutorial-${ids[1]}`);
await page.getByText('Attic').first().waitFor();
const { point, click, rest, clean, measureUntilSeen, measureTasks } = await createMeter(page);
const count = () =>
  page.evaluate(id => zundMessaging.fsMessages.where('campaignId', '==', id).localCount(), campaignId);
while ((await count()) < MESSAGES) await page.waitForTimeout(500);
await rest();

const rows = page.locator('[data-key]');
const openings: number[] = [];
for (let i = 0; i <= OPENINGS; i++) {
  await point(/Attic/);
  const cost = await measureUntilSeen(click, '[data-key]', `${MESSAGES - 1}.`);
  // The first one reads what the others find kept.
  if (i) openings.push(cost);
  await rest();
  if (i === OPENINGS) break;
  await page
    .getByRole('button', { name: /Tutorial Campaign/ })
    .first()
    .click();
  await rows.filter({ hasText: 'tavern' }).first().waitFor();
  await rest();
}
await report(`a chat of ${MESSAGES} messages: script until it is seen`, openings, { ms: 50 });

/** What the page notes from frame to frame. */
declare const notes: { empty: number; most: number; isOver: boolean };
const watch = () =>
  page.evaluate(() => {
    const notes = { empty: 0, most: 0, isOver: false };
    Object.assign(globalThis, { notes });
    const look = () => {
      const shown = Array.from(document.querySelectorAll('[data-key]'));
      const area = shown[0]?.closest('[tabindex="0"]')?.getBoundingClientRect();
      const isSeen = (row: Element) => {
        const { top, bottom } = row.getBoundingClientRect();
        return !!area && bottom > area.top && top < area.bottom;
      };
      notes.most = Math.max(notes.most, shown.length);
      if (!shown.some(isSeen)) notes.empty++;
      if (!notes.isOver) requestAnimationFrame(look);
    };
    look();
  });

await watch();
await rows.last().hover();
const isReached = () =>
  rows
    .first()
    .evaluate(
      (row, until) => Number.parseInt(/\d+\. /.exec(row.textContent)?.[0] ?? '', 10) <= until,
      MESSAGES - SCROLLED,
    );
while (!(await isReached())) {
  await page.mouse.wheel(0, -400);
  await page.waitForTimeout(30);
}
const scrolled = await page.evaluate(() => {
  notes.isOver = true;
  return notes;
});
reportValue(`back through ${SCROLLED} messages: frames without a message`, scrolled.empty, 'frames', 0);
reportValue('… most rows in the page', scrolled.most, 'rows', 99);

await page.getByRole('button', { name: 'Go', exact: false }).last().click();
await rest();
await clean();
const tasks = await measureTasks(async () => {
  for (let i = 0; i < ARRIVALS; i++) await write(1);
  // In the chat list too: after more than a screenful at once the chat stays where it was read.
  await page
    .getByText(`${written - 1}.`)
    .first()
    .waitFor();
});
reportValue(`${ARRIVALS} messages come: the longest task`, Math.max(...tasks), 'ms', 50);

await world.close();
process.exit();
