import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import { report, reportValue } from './harness';

const SENT = 40;
const ARRIVALS = 200;

const world = await openWorld({ journey: 'chatInput', pageFolder: await buildWeb('dev') });
const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
const campaignId = await createCampaign(world, 'Attic', ids[0] ?? '', ids[1] ?? '');
const anna = await world.join('anna', { onDisk: true });
const { page } = anna;
await signIn(anna, 'anna');
await anna.open(`/campaign/${campaignId}`);
const input = page.getByLabel('Message', { exact: true });
await input.click();

/** From the key to the picture after the one in which the message stands. */
const sendOnce = (text: string) =>
  page.evaluate(
    written =>
      new Promise<number>(resolve => {
        const field = document.querySelector('textarea');
        document.execCommand('insertText', false, written);
        const start = performance.now();
        const look = () => {
          const isShown = Array.from(document.querySelectorAll('[role=listitem]')).some(row =>
            row.textContent?.includes(written),
          );
          if (isShown) requestAnimationFrame(() => resolve(performance.now() - start));
          else requestAnimationFrame(look);
        };
        field?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
        look();
      }),
    text,
  );

const times: number[] = [];
for (let i = 0; i < SENT; i++) {
  times.push(await sendOnce(`Message ${i}.`));
  await page.waitForTimeout(200);
}
const sorted = times.toSorted((a, b) => a - b);
reportValue(
  'send: from the key to the message, 9 of 10 within',
  sorted[Math.floor(SENT * 0.9)] ?? 0,
  'ms',
  50,
);
await report('send: from the key to the message', times);

let isArriving = true;
const texts = Array.from({ length: ARRIVALS }, (_, i) => `Arrival ${i}.`);
const arriving = writeMessages(world, campaignId, { from: ids[1] ?? '', to: ids, texts }).then(() => {
  isArriving = false;
});
let typed = '';
while (isArriving || typed.length < 200) {
  const letter = String.fromCharCode(97 + (typed.length % 26));
  await page.keyboard.type(letter);
  typed += letter;
}
await arriving;
await page
  .getByText(`Arrival ${ARRIVALS - 1}.`)
  .first()
  .waitFor();
const found = await input.inputValue();
reportValue(
  `letters lost while typing ${typed.length} during ${ARRIVALS} arrivals`,
  typed === found ? 0 : typed.length - found.length || 1,
  '',
  0,
);
await world.close();
process.exit();
