import { expect, test } from 'vitest';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, writeMessages } from './harness/campaign';

const world = await startWorld();
const [anna, ben] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];

const join = async (device: string, account: string, options = {}) => {
  const user = await world.join(device, options);
  await signIn(user, account);
  return user;
};
const button = ({ page }: User, name: string | RegExp) => page.getByRole('button', { name }).first();
const press = (user: User, name: string | RegExp) => button(user, name).click();
const choose = ({ page }: User, name: string) => page.getByRole('menuitem', { name }).click();
/** By a key: the button leaves with the mouse, from under which news may move the row. */
const openOptions = async (user: User, chat: RegExp) => {
  await button(user, chat).hover();
  await button(user, chat).locator('..').getByRole('button', { name: 'Options' }).press('Enter');
};
const isGone = (user: User, name: string | RegExp) => button(user, name).waitFor({ state: 'detached' });

test('the chat list tells what is new, and what is filed away goes from every device', async () => {
  const campaignId = await createCampaign(world, 'Attic', ben, anna);
  const write = (text: string) =>
    writeMessages(world, campaignId, { from: ben, to: [anna, ben], texts: [text] });
  const [phone, desk] = [await join('phone', 'anna'), await join('desk', 'anna', { viewport: DESKTOP })];
  await press(phone, /^Menu/);
  await write('The stairs creak');
  for (const device of [phone, desk])
    await button(device, /new messages.*Attic.*ben: The stairs creak/).waitFor();
  const getTabIcon = () => desk.page.locator('link[rel=icon]').getAttribute('href');
  await expect.poll(getTabIcon).toMatch(/^data:/);
  await phone.photograph('new');

  // Escape closes the filters alone, and not the menu below them.
  await press(phone, 'Filters');
  await button(phone, 'APPLY').waitFor();
  await phone.page.keyboard.press('Escape');
  await isGone(phone, 'APPLY');
  await openOptions(phone, /Attic/);
  await choose(phone, 'Archive');
  for (const device of [phone, desk]) await isGone(device, /Attic/);
  await press(desk, 'Filters');
  await desk.page.getByRole('radio').click();
  await press(desk, 'APPLY');
  await button(desk, 'Filters: 1').waitFor();
  await button(desk, /Attic/).waitFor();

  await write('Who is there?');
  await button(phone, /Attic.*Who is there/).waitFor();
  await isGone(desk, /Attic/);
  await button(phone, 'Mark all as read').press('Enter');
  await button(phone, /^Attic.*Who is there/).waitFor();
  // There is nothing left to mark, and the focus goes to what stands beside it.
  await button(phone, 'Filters').and(phone.page.locator(':focus')).waitFor();
  await expect.poll(getTabIcon).toMatch(/favicon/);

  await press(phone, /Attic/);
  await phone.page.waitForURL(`**/campaign/${campaignId}`);
  // The menu has made room for the chat.
  await expect.poll(async () => (await phone.page.getByLabel('HOME').boundingBox())?.x ?? -1).toBeLessThan(0);
  expect([...phone.errors, ...desk.errors]).toEqual([]);
});

test('keys lead from chat to chat, and past all of them', async () => {
  await createCampaign(world, 'Cellar', anna);
  await createCampaign(world, 'Bell Tower', anna);
  const { page, errors } = await join('keys', 'anna', { viewport: DESKTOP });
  const rows = page.getByRole('navigation').getByRole('button', { name: /Cellar|Bell Tower/ });
  await expect.poll(() => rows.count()).toBe(2);
  // They stand in their order once both have their first message.
  for (const row of await rows.all()) await row.getByText(/CREATED/i).waitFor();
  const hasFocus = (row: number) => rows.nth(row).evaluate(own => own === document.activeElement);
  await page
    .getByRole('toolbar', { name: 'Campaigns and Chats' })
    .and(page.locator('[aria-orientation=vertical]'))
    .getByRole('button', { name: /Cellar/ })
    .first()
    .waitFor();
  await rows.first().focus();
  await page.keyboard.press('ArrowDown');
  expect(await hasFocus(1)).toBe(true);
  await page.keyboard.press('ArrowUp');
  expect(await hasFocus(0)).toBe(true);
  // Who chooses a chat and types at once writes there.
  const input = page.getByRole('textbox', { name: 'Message', exact: true });
  for (const index of [0, 1, 0]) {
    await rows.nth(index).press('Enter');
    await page.keyboard.type('Secret for you', { delay: 15 });
    await rows.nth(index).and(page.locator('[aria-current]')).waitFor();
    await expect.poll(() => input.inputValue()).toBe('Secret for you');
    await input.fill('');
  }
  // So does who comes back to a chat from another page.
  await page.getByRole('button', { name: 'HOME' }).press('Enter');
  await page.waitForURL('**/welcome');
  await rows.first().press('Enter');
  await input.and(page.locator(':focus')).waitFor();
  await rows.first().focus();
  // Past the row's own menu comes what stands below the list.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  expect(await hasFocus(1)).toBe(false);
  expect(
    await page.getByRole('button', { name: 'anna' }).evaluate(own => own === document.activeElement),
  ).toBe(true);
  // Back comes the chat that one has left, also when another has news meanwhile, and from there the last.
  const isWithin = (row: Element) => !!row.closest('[data-row]')?.contains(document.activeElement);
  await page.keyboard.press('Shift+Tab');
  expect(await rows.first().evaluate(isWithin)).toBe(true);
  await page.keyboard.press('End');
  expect(await page.getByRole('navigation').locator('[data-row]').last().evaluate(isWithin)).toBe(true);
  expect(errors).toEqual([]);
});

test('a muted campaign says so on every device, until it is turned on again', async () => {
  await createCampaign(world, 'Library', ben, anna);
  const [phone, desk] = [await join('muting', 'anna'), await join('hearing', 'anna', { viewport: DESKTOP })];
  await press(phone, /^Menu/);
  await openOptions(phone, /Library/);
  await choose(phone, 'Mute');
  const hears = ({ page }: User, text: string) =>
    page.locator('[aria-live]').getByText(text, { exact: true }).waitFor({ state: 'attached' });
  const isMuted = hears(phone, 'Muted');
  await phone.page.getByText('8 hours', { exact: true }).click();
  await isMuted;
  for (const device of [phone, desk]) await button(device, /Library.*Muted/).waitFor();
  await phone.photograph('muted');

  await openOptions(desk, /Library/);
  await choose(desk, 'Unmute');
  const isUnmuted = hears(desk, 'Unmuted');
  await desk.page
    .getByRole('dialog', { name: 'Unmute' })
    .getByRole('button', { name: 'Enable Notifications' })
    .click();
  await isUnmuted;
  for (const device of [phone, desk]) await isGone(device, /Library.*Muted/);
  expect([...phone.errors, ...desk.errors]).toEqual([]);
});

test('the owner makes a member co-GM and removes them, who sees it at once', async () => {
  const campaignId = await createCampaign(world, 'Harbour', anna, ben);
  const owner = await join('owner', 'anna', { viewport: DESKTOP });
  const member = await join('member', 'ben', { viewport: DESKTOP });
  for (const user of [owner, member]) {
    await button(user, /Harbour/).waitFor();
    await user.open(`/campaign/${campaignId}`);
  }
  await owner.page.getByRole('tab', { name: 'MEMBERS (2)' }).click();
  const isEditor = () => member.page.getByRole('button', { name: 'PINNED MESSAGE', exact: true }).isVisible();
  expect(await isEditor()).toBe(false);
  const panel = owner.page.getByRole('complementary');
  const open = () => panel.getByRole('button', { name: 'Options' }).click();
  await open();
  await choose(owner, 'Grant Co-GM Role');
  await expect.poll(isEditor).toBe(true);
  await panel.getByText('Co-GM').waitFor();

  await open();
  await choose(owner, 'Remove from Campaign');
  await press(owner, 'Remove');
  await owner.page.getByRole('tab', { name: 'MEMBERS (1)' }).waitFor();
  await member.page.getByText('Campaign content is read-only').first().waitFor();
  expect(await isEditor()).toBe(false);
  expect([...owner.errors, ...member.errors]).toEqual([]);
});
