import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaigns, writeMessages } from '../e2e/harness/campaign';
import { DESKTOP, openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import { reportValue, sized } from './harness';

/** What the page holds after an hour of play: each minute brings messages, and somebody who looks into another chat. */

const MINUTES = sized(18, 60);
const FIRST = MINUTES / 6;
const MESSAGES = 8;
const MEGABYTE = 2 ** 20;

const world = await openWorld({ journey: 'memory', pageFolder: await buildWeb('dev') });
const [anna, ben] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
const names = ['Attic', 'Cellar', 'Harbour'];
const ids = await createCampaigns(world, names, ben, anna);
const user = await world.join('anna', { viewport: DESKTOP, onDisk: true });
const { page, context } = user;
await signIn(user, 'anna');

const browser = await context.newCDPSession(page);
const read = async () => {
  // What one collection sets free may hold more.
  for (let i = 0; i < 3; i++) await browser.send('HeapProfiler.collectGarbage');
  return (await browser.send('Runtime.getHeapUsage')).usedSize / MEGABYTE;
};

let first = 0;
for (let minute = 1; minute <= MINUTES; minute++) {
  const at = minute % names.length;
  const texts = Array.from({ length: MESSAGES }, (_, i) => `${minute}.${i} The stairs creak: //d20//`);
  await page
    .getByRole('button', { name: new RegExp(names[at] ?? '') })
    .first()
    .click();
  await writeMessages(world, ids[at] ?? '', { from: ben, to: [anna, ben], texts });
  await page.locator('[data-key]', { hasText: `${minute}.${MESSAGES - 1} ` }).waitFor();
  if (minute === FIRST) first = await read();
}
const last = await read();
reportValue(`memory after ${FIRST} minutes of play`, first, 'MB');
reportValue(`… after ${MINUTES}`, last, 'MB');
reportValue('… the second by the first', last / first, 'times', 1.5);

await world.close();
process.exit();
