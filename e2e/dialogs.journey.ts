import { expect, test } from 'vitest';
import { DESKTOP, startWorld } from './harness';
import { createFinger } from './harness/touch';

const world = await startWorld();

test('dialogs wait for one another, work by keyboard, and give the focus back', async () => {
  const anna = await world.join('anna', { viewport: DESKTOP });
  const { page } = anna;
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const dialog = page.getByRole('dialog');
  await anna.open('/gallery/dialogs');

  await button('Three in a row').focus();
  await page.keyboard.press('Enter');
  for (const title of ['First', 'Second', 'Third']) {
    await dialog.getByText(title).waitFor();
    expect(await dialog.count()).toBe(1);
    // The focus stays inside, however often Tab is pressed, and starts at what confirms.
    for (const name of ['OK', 'Cancel', 'OK']) {
      await expect.poll(() => button(name).evaluate(one => one === document.activeElement)).toBe(true);
      await page.keyboard.press('Tab');
    }
    // A press beside it answers no question; Escape does, with its Cancel.
    await page.mouse.click(5, 400);
    expect(await dialog.getByText(title).isVisible()).toBe(true);
    await button('OK').focus();
    await page.keyboard.press(title === 'Second' ? 'Escape' : 'Enter');
    await dialog.getByText(title).waitFor({ state: 'detached' });
  }
  await expect
    .poll(() => button('Three in a row').evaluate(one => one === document.activeElement))
    .toBe(true);

  // The cover that a confirmation asks for comes after it, and the toast stands above all.
  await button('Confirm').click();
  await button('OK').click();
  await dialog.getByText('Deleting character…').waitFor();
  expect(await dialog.count()).toBe(1);
  await page.getByText('Character deleted').click();
  await page.getByText('Character deleted').waitFor({ state: 'detached' });

  await button('Cancelled loading between').click();
  await button('OK').click();
  await dialog.getByText('After').waitFor();
  await button('Cancel').click();
  await dialog.waitFor({ state: 'detached' });

  // A modal of a screen's own closes by Escape and by a press beside it.
  for (const close of [() => page.keyboard.press('Escape'), () => page.mouse.click(5, 400)]) {
    await button('FLIP').click();
    // While it turns over, its edges reach out to where the press goes.
    await button('Cancel').click({ trial: true });
    // From then on it listens to keys.
    await expect.poll(() => dialog.evaluate(node => node.contains(document.activeElement))).toBe(true);
    await close();
    await dialog.waitFor({ state: 'detached' });
  }
  expect(anna.errors).toEqual([]);
});

test('what lies below a dialog can be used while the dialog still fades away', async () => {
  const cleo = await world.join('cleo', { viewport: DESKTOP });
  const { page } = cleo;
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const checkHasFocus = (name: string) =>
    expect.poll(() => button(name).evaluate(one => one === document.activeElement)).toBe(true);
  await page.clock.install();
  await cleo.open('/gallery/dialogs');
  await button('Notice').click();
  await checkHasFocus('OK');
  // From here on nothing moves, and the dialog stays as it leaves.
  await page.clock.pauseAt(Date.now() + 60_000);
  await button('OK').click();
  await checkHasFocus('Notice');
  await button('Success').click();
  await page.getByText('Campaign created').waitFor();
  expect(await page.getByText('The campaign is full.').count()).toBe(1);
  await page.clock.resume();
  await page.getByText('The campaign is full.').waitFor({ state: 'detached' });
  await checkHasFocus('Success');

  // The second of two quick presses was meant for the dialog as well.
  await button('Notice').click();
  await checkHasFocus('OK');
  await page.evaluate(() => document.addEventListener('click', () => document.body.append(' Pressed!')));
  await button('OK').dblclick();
  await page.getByText('The campaign is full.').waitFor({ state: 'detached' });
  expect(await page.locator('body').innerText()).not.toContain('Pressed! Pressed!');

  // A key that is held opens the question, and does not answer it too.
  await checkHasFocus('Notice');
  await page.keyboard.down('Enter');
  await checkHasFocus('OK');
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  expect(await button('OK').evaluate(one => one === document.activeElement)).toBe(true);
  // Nor does the same key if it is pressed again at once.
  await page.keyboard.press('Space');
  await page.getByText('The campaign is full.').waitFor({ state: 'detached' });
  expect(cleo.errors).toEqual([]);
});

test('on a phone a sheet is swiped away, and so is a toast', async () => {
  const ben = await world.join('ben', { hasTouch: true });
  const { page } = ben;
  const finger = await createFinger(page);
  await ben.open('/gallery/dialogs');
  await page.getByRole('button', { name: 'Swipe down' }).click();
  await finger.swipe(page.getByText('Swipe me away'), 0, 150);
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'Error', exact: true }).click();
  const failure = page.getByText(/^This operation could not be performed/);
  await failure.click({ trial: true });
  // Back and the menu, above it, can still be pressed.
  expect((await failure.boundingBox())?.y).toBeGreaterThan(94);
  await finger.swipe(failure, 150, 0);
  // By itself such a long text would stay for seven seconds.
  await failure.waitFor({ state: 'detached', timeout: 5000 });
  expect(ben.errors).toEqual([]);
});
