import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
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

const ben = await world.join('ben', { onDisk: true, viewport: DESKTOP });
const { page, open } = ben;
await signIn(ben, 'ben');
await page.getByText('Attic').first().waitFor();
await page.goto('about:blank');
await write(MESSAGES);

await open('/');
await page.getByText('Attic').first().waitFor();
const { rest, measurePress, measureTasks, waitForText } = await createMeter(page);
// All that was missed comes to the device in pages, with pauses in which it waits for the server.
await rest(15);

const rows = page.locator('[data-key]');
const show = (chat: RegExp, text: string) => measurePress(chat, () => waitForText('[data-key]', text));
const openings: number[] = [];
for (let i = 0; i <= OPENINGS; i++) {
  await show(/Tutorial Campaign/, 'tavern');
  await rest();
  const cost = await show(/Attic/, `${MESSAGES - 1}.`);
  // The first one loads the screen's code.
  if (i) openings.push(cost);
}
await report(`a chat of ${MESSAGES} messages: script until it is drawn`, openings, { ms: 50 });

/** What the page notes from frame to frame. */
declare const notes: { empty: number; most: number };
const watch = () =>
  page.evaluate(() => {
    const notes = { empty: 0, most: 0 };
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
await rest();
const tasks = await measureTasks(async () => {
  for (let i = 0; i < ARRIVALS; i++) await write(1);
  await waitForText('[data-key]', `${written - 1}.`);
});
reportValue(`${ARRIVALS} messages come: the longest task`, Math.max(...tasks), 'ms', 50);

await world.close();
process.exit();
