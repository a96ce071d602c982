import { expect, test } from 'vitest';
import { DESKTOP, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, writeMessages } from './harness/campaign';

const world = await startWorld();

test('the focus stays with what a pressed button leads to', async () => {
  const berta = await createAccount(world, 'berta');
  const campaignId = await createCampaign(world, 'Cellar', berta);
  const user = await world.join('berta', { viewport: DESKTOP });
  const { page, errors } = user;
  await signIn(user, 'berta');
  await user.open(`/campaign/${campaignId}`);
  const panel = page.getByRole('dialog');
  const focused = page.locator(':focus');
  const discard = async () => {
    await page.keyboard.press('Escape');
    await page.getByRole('button', { name: 'Discard Changes' }).press('Enter');
    // A question on its way out still has its buttons, which no key reaches.
    await panel.first().waitFor({ state: 'detached' });
  };

  await page.getByRole('button', { name: 'INVITE' }).first().press('Enter');
  await panel.getByRole('button', { name: 'GENERATE A LINK' }).press('Enter');
  await panel
    .getByRole('button', { name: /^Copy Text/ })
    .and(focused)
    .waitFor();
  await page.keyboard.press('Escape');

  // The name of a sign stands in place of the campaign's, and moves nothing.
  const members = page.getByRole('tab', { name: /^MEMBERS/ });
  const getTop = async () => (await members.boundingBox())?.y;
  const top = await getTop();
  await page.getByRole('button', { name: 'SHEET TEMPLATE' }).focus();
  await page.getByText('SHEET TEMPLATE', { exact: true }).waitFor();
  expect(await getTop()).toBe(top);
  // So high that a switch would stand at the end of the window without the text that explains it.
  await page.setViewportSize({ width: 1280, height: 760 });
  await page.getByRole('button', { name: 'Campaign Settings' }).press('Enter');
  await panel.getByRole('switch').first().focus();
  for (let i = 0; i < 5; i++) {
    await page.keyboard.press('Tab');
    const explanation = await panel.getByRole('switch').and(focused).getAttribute('aria-describedby');
    const { y, height } = (await page.locator(`[id="${explanation}"]`).boundingBox()) ?? {
      y: NaN,
      height: 0,
    };
    expect(y + height).toBeLessThan(760);
  }
  await page.setViewportSize(DESKTOP);
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'SHEET TEMPLATE' }).press('Enter');
  await panel.getByRole('button', { name: /STARTER SHEET/ }).press('Enter');
  await panel.getByRole('button', { name: 'UNDO' }).and(focused).waitFor();
  // The Enter that follows would count as this one, pressed twice.
  await page.keyboard.press('Space');
  await panel.getByRole('button', { name: 'NEW SECTION' }).press('Enter');
  await panel.getByRole('textbox', { name: 'Name' }).and(focused).waitFor();
  await page.keyboard.type('LIFE');
  await panel.getByRole('button', { name: 'CONFIRM' }).press('Enter');
  await panel.getByRole('button', { name: 'ADD FIELD, LIFE' }).and(focused).waitFor();
  await discard();

  // In a new chat the tab key finds the first steps, from below as from above.
  const steps = page.getByRole('log').getByRole('button');
  await page.getByRole('log').press('Tab');
  await steps.filter({ hasText: 'CREATE NEW CHARACTER' }).and(focused).press('Tab');
  await steps.filter({ hasText: 'INVITE' }).and(focused).press('Tab');
  await page.keyboard.press('Shift+Tab');
  await steps.filter({ hasText: 'INVITE' }).and(focused).press('Shift+Tab');
  await steps.filter({ hasText: 'CREATE NEW CHARACTER' }).and(focused).press('Enter');
  await panel.getByRole('textbox', { name: 'Name' }).and(focused).waitFor();
  await page.keyboard.type('Mira');
  await page.keyboard.press('Tab');
  // One stop, and the arrows choose.
  const chosen = panel.getByRole('radio', { checked: true });
  const former = await chosen.getAttribute('aria-label');
  await chosen.and(focused).press('ArrowRight');
  await expect.poll(() => chosen.and(focused).getAttribute('aria-label')).not.toBe(former);
  // The players come with their names.
  const player = panel.getByRole('checkbox', { name: 'berta' });
  await player.waitFor();
  await page.keyboard.press('Tab');
  await player.and(focused).waitFor();
  // Whoever goes on with Enter takes back no tick.
  for (const key of ['Space', 'Enter']) await page.keyboard.press(key);
  await panel.getByRole('checkbox', { name: 'berta', checked: true }).waitFor();
  // The first steps go with the first words, and those have the focus then.
  await writeMessages(world, campaignId, { from: berta, to: [berta], texts: ['Good evening.'] });
  await page.locator('[role=log]').getByText('Good evening.').waitFor({ state: 'attached' });
  await discard();
  await page
    .getByRole('button', { name: /^berta: Good evening/ })
    .and(focused)
    .waitFor();

  // A menu's button leads into the page that it opens.
  const discover = page.getByRole('button', { name: 'DISCOVER CAMPAIGNS' });
  await discover.focus();
  await page.getByText('DISCOVER CAMPAIGNS', { exact: true }).waitFor();
  await discover.press('Enter');
  await page.getByRole('main', { name: 'Discover Campaigns' }).and(focused).waitFor();

  // A page of text scrolls before anything in it has the focus.
  await user.open('/formula');
  const end = page.getByRole('link').last();
  /** Again and again: the page may not have opened yet. */
  const scroll = (key: string) =>
    expect.poll(async () => {
      await page.keyboard.press(key);
      return (await end.boundingBox())?.y;
    });
  await end.waitFor();
  const start = (await end.boundingBox())?.y ?? 0;
  for (const [there, back] of [
    ['PageDown', 'PageUp'],
    ['ArrowDown', 'ArrowUp'],
    ['Space', 'Shift+Space'],
    ['End', 'Home'],
  ] as const) {
    await scroll(there).toBeLessThan(start);
    await scroll(back).toBe(start);
  }
  await page.keyboard.press('Escape');

  // In another language the menu has other buttons, and the focus comes back to the one that stands there.
  await page.getByRole('navigation').getByRole('button', { name: 'SETTINGS' }).press('Enter');
  await panel.getByRole('button', { name: /Language/ }).press('Enter');
  await panel.getByRole('radio', { checked: true }).press('d');
  await panel.getByRole('radio', { name: 'Deutsch' }).and(focused).press('Enter');
  await panel
    .getByRole('button', { name: /Deutsch/ })
    .and(focused)
    .press('Escape');
  await page.getByRole('navigation').getByRole('button', { name: 'EINSTELLUNGEN' }).and(focused).waitFor();
  expect(errors).toEqual([]);
});
