import { expect, test } from 'vitest';
import { startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, writeMessages } from './harness/campaign';

const world = await startWorld();

const number = (text: string, count: number) => Array.from({ length: count }, (_, i) => `${text} ${i}.`);

const controls = ({ page }: User) => {
  const row = (text: string) => page.getByRole('listitem').filter({ hasText: text });
  return {
    row,
    press: (name: string) => page.getByRole('button', { name }).click(),
    /** In steps that pass no row by, until one is in the page. */
    scrollTo: async (text: string, step: number) => {
      while (!(await row(text).count())) {
        await page.getByRole('log').evaluate(
          (area, step) =>
            new Promise(resolve => {
              area.scrollBy(0, step);
              requestAnimationFrame(resolve);
            }),
          step,
        );
      }
      await row(text).scrollIntoViewIfNeeded();
    },
    isSeen: (text: string) =>
      expect
        .poll(async () => {
          const box = await row(text).boundingBox();
          return !!box && box.y + box.height > 64 && box.y < 700;
        })
        .toBe(true),
    getTop: async (text: string) => Math.round((await row(text).boundingBox())?.y ?? Number.NaN),
  };
};

test('a long chat keeps its place: while others write, after a break and after a reload', async () => {
  const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
  const id = await createCampaign(world, 'Attic', ...ids);
  const write = (...texts: string[]) => writeMessages(world, id, { from: ids[0], to: [...ids], texts });
  await write(...number('Old', 2000));
  const user = await world.join('ben', { onDisk: true });
  const ben = { ...user, ...controls(user) };
  await signIn(ben, 'ben');
  await ben.open(`/campaign/${id}`);
  await ben.isSeen('Old 1999.');

  await ben.scrollTo('Old 1800.', -600);
  expect(await ben.page.getByRole('listitem').count()).toBeLessThan(100);
  const before = await ben.getTop('Old 1800.');
  await write('Hello?');
  await ben.page.getByRole('button', { name: '1 new message!', exact: true }).waitFor();
  expect(await ben.getTop('Old 1800.')).toBe(before);
  await ben.press('Go to the newest message');
  await ben.isSeen('Hello?');
  await ben.page.getByRole('button', { name: 'Go' }).waitFor({ state: 'detached' });

  // More than fills the screen, at once, on a slow phone: who looks on goes along.
  const processor = await ben.context.newCDPSession(ben.page);
  await processor.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await write(...number('Burst', 12).map(text => `${text}${' word'.repeat(30)}`));
  await ben.isSeen('Burst 11.');
  await processor.send('Emulation.setCPUThrottlingRate', { rate: 1 });

  // A laptop that slept: nothing of what came meanwhile is read before it was seen.
  await ben.goOffline();
  await write(...number('Missed', 300));
  await ben.goOnline();
  await ben.isSeen('Missed 0.');
  await ben.isSeen('Burst 11.');
  await ben.page.getByRole('button', { name: '99+ new messages!', exact: true }).waitFor();
  await ben.photograph('break');
  await ben.page.reload();
  await ben.isSeen('Missed 0.');
  await ben.isSeen('UNREAD');
  // By keys one begins at the first of them.
  await ben.page.getByRole('button', { name: '99+ new messages!', exact: true }).press('Enter');
  await ben.page.locator('[role=log]:focus').press('ArrowDown');
  await ben.page
    .locator('[data-row]')
    .filter({ has: ben.page.locator(':focus') })
    .getByText('Missed 0.', { exact: true })
    .waitFor();
  await ben.scrollTo('Missed 299.', 600);
  await ben.page.getByRole('button', { name: 'Go' }).waitFor({ state: 'detached' });
  // The menu counts what is unread: once the chat stands there without a number, all of it has been read.
  const menu = ben.page.locator('nav');
  const readMenu = () => Promise.all(['Attic', '99+'].map(text => menu.getByText(text).count()));
  await expect.poll(readMenu).toEqual([1, 0]);
  await ben.page.reload();
  await ben.isSeen('Missed 299.');
  expect(await ben.row('UNREAD').count()).toBe(0);
  expect(ben.errors).toEqual([]);
});
