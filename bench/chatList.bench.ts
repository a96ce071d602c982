import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import { report, reportValue } from './harness';

/** A long chat in a real browser: opening it, scrolling back, and following many messages. */

const MESSAGES = 20_000;
const OPENINGS = 8;
const ARRIVALS = 200;
const SCROLLED = 1000;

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

const ben = await world.join('ben', { onDisk: true, viewport: DESKTOP });
const { page, context, open } = ben;
await signIn(ben, 'ben');
await page.getByText('Attic').first().waitFor();
await page.goto('about:blank');
await write(MESSAGES);

// All that was missed comes to the device in pages.
let lastRequest = Date.now();
page.on('request', request => {
  // Live queries never fall silent.
  if (request.url().includes('runQuery')) lastRequest = Date.now();
});
await open('/');
while (Date.now() - lastRequest < 5000) await page.waitForTimeout(200);

const browser = await context.newCDPSession(page);
await browser.send('Performance.enable');
const readScriptMs = async () => {
  const { metrics } = await browser.send('Performance.getMetrics');
  return 1000 * (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN);
};
const rows = page.locator('[data-key]');
const show = async (chat: string, text: string) => {
  await page.getByText(chat).first().click();
  await rows.filter({ hasText: text }).first().waitFor();
};
const openings: number[] = [];
for (let i = 0; i <= OPENINGS; i++) {
  await show('Tutorial Campaign', 'tavern');
  await page.waitForTimeout(1000);
  const before = await readScriptMs();
  await show('Attic', `${MESSAGES - 1}.`);
  // The first one loads the screen's code.
  if (i) openings.push((await readScriptMs()) - before);
}
await report(`a chat of ${MESSAGES} messages: script until it is drawn`, openings, { ms: 50 });

/** What the page notes from frame to frame. */
declare const notes: { tasks: number[]; empty: number; most: number };
const watch = () =>
  page.evaluate(() => {
    const notes = { tasks: [0], empty: 0, most: 0 };
    Object.assign(globalThis, { notes });
    new PerformanceObserver(list => {
      notes.tasks.push(...list.getEntries().map(({ duration }) => duration));
    }).observe({ type: 'longtask' });
    const look = () => {
      const shown = Array.from(document.querySelectorAll('[data-key]'));
      const area = shown[0]?.closest('[tabindex="0"]')?.getBoundingClientRect();
      const isSeen = (row: Element) => {
        const { top, bottom } = row.getBoundingClientRect();
        return !!area && bottom > area.top && top < area.bottom;
      };
      notes.most = Math.max(notes.most, shown.length);
      if (!shown.some(isSeen)) notes.empty++;
      requestAnimationFrame(look);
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
const scrolled = await page.evaluate(() => notes);
reportValue(`back through ${SCROLLED} messages: frames without a message`, scrolled.empty, 'frames', 0);
reportValue('… most rows in the page', scrolled.most, 'rows', 99);

await page.getByRole('button', { name: 'Go', exact: false }).last().click();
await page.waitForTimeout(2000);
await watch();
for (let i = 0; i < ARRIVALS; i++) {
  await write(1);
  await page.waitForTimeout(20);
}
await rows
  .filter({ hasText: `${written - 1}.` })
  .first()
  .waitFor();
const { tasks } = await page.evaluate(() => notes);
reportValue(`${ARRIVALS} messages come: the longest task`, Math.max(...tasks), 'ms', 50);

await world.close();
process.exit();
