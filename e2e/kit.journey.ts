import { expect, test } from 'vitest';
import { DESKTOP, PHONE, startWorld } from './harness';

const world = await startWorld();

test('a layer stands inside the window beside its anchor, and the keyboard goes in and out of it', async () => {
  const anna = await world.join('anna');
  const { page } = anna;
  await anna.open('/gallery/layers');

  const opener = page.getByRole('button', { name: 'Menu' });
  await opener.focus();
  await page.keyboard.press('Enter');
  const entries = page.getByRole('menuitem');
  await expect.poll(() => entries.nth(0).evaluate(entry => entry === document.activeElement)).toBe(true);
  // Over the disabled entry, from the last to the first.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown']) await page.keyboard.press(key);
  await expect.poll(() => entries.nth(0).evaluate(entry => entry === document.activeElement)).toBe(true);
  await page.keyboard.press('Escape');
  await entries.nth(0).waitFor({ state: 'detached' });
  await expect.poll(() => opener.evaluate(button => button === document.activeElement)).toBe(true);

  const atEdge = page.getByRole('button', { name: 'At the edge' });
  await atEdge.scrollIntoViewIfNeeded();
  await atEdge.click();
  const layer = page.getByRole('dialog').getByText('The result is');
  await expect
    .poll(() => layer.evaluate(text => getComputedStyle(text.closest('[style*=opacity]')!).opacity))
    .toBe('1');
  const [anchorBox, layerBox] = [await atEdge.boundingBox(), await layer.boundingBox()];
  expect(layerBox!.y + layerBox!.height).toBeLessThan(anchorBox!.y);
  expect(layerBox!.x + layerBox!.width).toBeLessThan(PHONE.width);
  await anna.photograph('layer');
  await page.mouse.click(20, 400);
  await layer.waitFor({ state: 'detached' });
  expect(anna.errors).toEqual([]);
});

test('a touch beside a menu closes it and presses nothing that lies below', async () => {
  const { page, open } = await world.join('finn', { isMobile: true, hasTouch: true });
  await open('/gallery/layers');
  const opener = page.getByRole('button', { name: 'Menu' });
  const place = (await page.getByRole('button', { name: 'Popover below' }).boundingBox())!;
  await opener.tap();
  const entry = page.getByRole('menuitem').first();
  await entry.waitFor();
  await page.touchscreen.tap(place.x + place.width / 2, place.y + place.height / 2);
  await entry.waitFor({ state: 'detached' });
  // With another layer open it could not be reached.
  await opener.tap();
  await entry.waitFor();
  expect(await page.getByText('The result is').count()).toBe(0);
});

test('a choice is made by the keyboard alone', async () => {
  const ben = await world.join('ben', { viewport: DESKTOP });
  const { page } = ben;
  await ben.open('/gallery/controls');
  const field = page.getByRole('combobox', { name: 'Class' });
  const focused = page.locator(':focus');
  const entry = page.locator('[role=listbox]').locator(focused);
  await field.focus();
  for (const key of ['Enter', 'Space', 'ArrowDown', 'ArrowUp', 'Alt+ArrowDown']) {
    await page.keyboard.press(key);
    // Nobody presses the next key before the list has the focus, but this journey could.
    await entry.press('Escape');
    await field.and(focused).waitFor();
  }
  await page.keyboard.press('Enter');
  await entry.press('End');
  await page.keyboard.press('Space');
  await expect.poll(() => field.textContent()).toContain('Wizard');
  // A letter opens it too, and leads on in it; Tab takes what it leaves.
  await field.and(focused).press('r');
  await entry.filter({ hasText: 'Ranger' }).press('Home');
  await entry.filter({ hasText: 'Bard' }).press('r');
  await entry.filter({ hasText: 'Ranger' }).press('r');
  await entry.filter({ hasText: 'Rogue' }).press('Tab');
  await expect.poll(() => field.textContent()).toContain('Rogue');
  await page.getByRole('combobox', { name: 'Several' }).and(focused).waitFor();

  const toggle = page.getByRole('switch', { name: 'Notifications' });
  await toggle.focus();
  await page.keyboard.press('Space');
  await expect.poll(() => toggle.getAttribute('aria-checked')).toBe('false');
  expect(ben.errors).toEqual([]);
});

test('of ten thousand rows the page holds few, wherever the list stands', async () => {
  const cleo = await world.join('cleo');
  const { page } = cleo;
  await cleo.open('/gallery/longList');
  const rows = page.getByRole('button', { name: /^Message \d/ });
  await rows.first().waitFor();
  expect(await rows.count()).toBeLessThan(100);
  await page.mouse.move(200, 500);
  for (let i = 0; i < 20; i++) await page.mouse.wheel(0, 3000);
  await expect.poll(() => rows.first().textContent()).not.toContain('Message 1 ');
  expect(await rows.count()).toBeLessThan(100);
  expect(cleo.errors).toEqual([]);
});

test('pages follow the tabs, and the tabs a swipe', async () => {
  const dora = await world.join('dora');
  const { page } = dora;
  await dora.open('/gallery/tabs');
  const members = page.getByRole('tab', { name: 'Members' });
  const heading = page.getByText('Members', { exact: true }).nth(1);
  await members.click();
  const getMiddle = async () => {
    const box = await heading.boundingBox();
    return box && Math.round(box.x + box.width / 2);
  };
  await expect.poll(getMiddle).toBe(PHONE.width / 2);
  await page.mouse.move(200, 250);
  await page.mouse.wheel(-PHONE.width, 0);
  const characters = page.getByRole('tab', { name: 'Characters' });
  await expect.poll(() => characters.getAttribute('aria-selected')).toBe('true');
  expect(dora.errors).toEqual([]);
});
