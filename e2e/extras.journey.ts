import { expect, test } from 'vitest';
import { startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { withHost } from './harness/campaign';

const world = await startWorld();

test('a day is picked by the keyboard alone, in the words of the language', async () => {
  const anna = await world.join('anna');
  const { page } = anna;
  await anna.open('/gallery/dates');
  await page.getByRole('button', { name: 'Deutsch' }).click();
  const field = page.getByRole('combobox', { name: 'Day', exact: true });
  await expect.poll(() => field.textContent()).toContain('DD.MM.YYYY');
  const readFocused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  await field.press('Enter');
  await expect.poll(readFocused).toContain('tag, ');

  for (const key of ['PageDown', 'ArrowDown', 'Home']) await page.keyboard.press(key);
  await expect.poll(readFocused).toContain('Montag, ');
  const [, day = ''] = /, (\d+)\./.exec((await readFocused()) ?? '') ?? [];
  await anna.photograph('calendar');
  await page.keyboard.press('Enter');
  await expect.poll(() => field.textContent()).toMatch(new RegExp(`^${day.padStart(2, '0')}\\.\\d\\d\\.`));
  await expect.poll(() => field.evaluate(element => element === document.activeElement)).toBe(true);
  expect(anna.errors).toEqual([]);
});

test('an offer is taken with the arrow key, and a carousel turns by itself', async () => {
  const ben = await world.join('ben');
  const { page } = ben;
  await ben.open('/gallery/extras');
  const dots = page.getByRole('button', { name: /^[1-6]$/ });
  const readPage = () => dots.evaluateAll(all => all.findIndex(dot => dot.ariaCurrent === 'page'));
  const first = await readPage();
  await expect.poll(readPage).not.toBe(first);

  const place = page.getByRole('combobox', { name: 'Place' });
  await place.pressSequentially('mo');
  await page.getByRole('option', { name: 'Moor' }).waitFor();
  await place.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect.poll(() => place.inputValue()).toBe('Moor');
  await page.getByRole('option').waitFor({ state: 'detached' });
  expect(ben.errors).toEqual([]);
});

const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

test('a stored picture shows again without a network, and a new one as soon as there is one', async () => {
  await createAccount(world, 'cleo');
  await withHost(world, async ({ cloud }) => {
    for (const name of ['seen', 'new'])
      await cloud.files.save(`samples/${name}.png`, 'image/png', Buffer.from(PIXEL, 'base64'));
  });
  const cleo = await world.join('cleo');
  const { page } = cleo;
  await signIn(cleo, 'cleo');
  await cleo.open('/gallery/storageImage');
  const path = page.getByLabel('Path');
  const picture = page.getByLabel('Stored picture');
  const readWidth = () =>
    picture.locator('img').evaluate(async image => {
      const { src } = image as HTMLImageElement;
      const copy = Object.assign(new Image(), { src });
      await copy.decode().catch(() => undefined);
      return src.includes('samples') ? copy.naturalWidth : undefined;
    });
  await path.fill('samples/seen.png');
  await expect.poll(readWidth).toBe(1);

  await cleo.goOffline();
  await path.fill('samples/new.png');
  await expect.poll(readWidth).toBeUndefined();
  await path.fill('samples/seen.png');
  await expect.poll(readWidth).toBe(1);
  await path.fill('samples/new.png');
  await expect.poll(readWidth).toBeUndefined();
  await cleo.goOnline();
  await expect.poll(readWidth).toBe(1);

  // Nothing is to be updated.
  await cleo.open('/updater');
  await expect.poll(() => new URL(page.url()).pathname).not.toBe('/updater');
  expect(cleo.errors).toEqual([]);
});
