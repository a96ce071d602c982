import { createAccount, signIn } from '../e2e/harness/account';
import { createCampaign, writeMessages } from '../e2e/harness/campaign';
import { openWorld } from '../e2e/harness/world';
import { buildWeb } from '../scripts/web';
import { report, reportValue, sized } from './harness';
import { createMeter } from './page';

const SENT = sized(15, 40);
const ARRIVALS = sized(50, 200);

const world = await openWorld({ journey: 'chatInput', pageFolder: await buildWeb('dev') });
const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
const campaignId = await createCampaign(world, 'Attic', ids[0] ?? '', ids[1] ?? '');
const anna = await world.join('anna', { onDisk: true });
const { page } = anna;
await signIn(anna, 'anna');
const { rest, measureTasks, measureUntilSeen } = await createMeter(page);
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

/** What the machine takes for two pictures in which nothing has changed. */
const drawNothing = () =>
  page.evaluate(
    () =>
      new Promise<number>(resolve => {
        const start = performance.now();
        requestAnimationFrame(() => requestAnimationFrame(() => resolve(performance.now() - start)));
      }),
  );

await rest();
const times: number[] = [];
const pictures: number[] = [];
for (let i = 0; i < SENT; i++) {
  times.push(await sendOnce(`Message ${i}.`));
  await rest(1);
  pictures.push(await drawNothing());
}
await report('send: from the key to the message', times);
await report('… two pictures of the same page at rest', pictures);

const scripts: number[] = [];
for (let i = 0; i < SENT; i++) {
  const text = `Measured ${i}.`;
  await input.fill(text);
  await rest(1);
  scripts.push(await measureUntilSeen(() => page.keyboard.press('Enter'), '[role=listitem]', text));
  await rest(1);
}
reportValue(
  'send: script from the key to the message, 9 of 10 within',
  scripts.toSorted((a, b) => a - b)[Math.floor(SENT * 0.9)] ?? 0,
  'ms',
  50,
);

const texts = Array.from({ length: ARRIVALS }, (_, i) => `Arrival ${i}.`);
let typed = '';
const tasks = await measureTasks(async () => {
  for (const text of texts) {
    await writeMessages(world, campaignId, { from: ids[1] ?? '', to: ids, texts: [text] });
    const letters = String.fromCharCode(97 + (typed.length % 26)).repeat(4);
    await page.keyboard.type(letters);
    typed += letters;
  }
  await page
    .getByText(texts.at(-1) ?? '')
    .first()
    .waitFor();
});
reportValue(`typing during ${ARRIVALS} arrivals: the longest task`, Math.max(...tasks), 'ms', 50);
const found = await input.inputValue();
reportValue(
  `letters lost while typing ${typed.length} during ${ARRIVALS} arrivals`,
  typed === found ? 0 : typed.length - found.length || 1,
  '',
  0,
);
await world.close();
process.exit();
