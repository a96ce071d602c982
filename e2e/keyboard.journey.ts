import { expect, test } from 'vitest';
import { DESKTOP, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { callAs, createCampaign, createCharacter, writeMessages } from './harness/campaign';
import { inChat } from './harness/chat';

const world = await startWorld();

const checkIsInWindow = (element: Element) => {
  const { top, bottom } = element.getBoundingClientRect();
  return top >= 0 && bottom <= window.innerHeight;
};

test('a game master plays without a mouse', async () => {
  const anna = await createAccount(world, 'anna');
  const campaignId = await createCampaign(world, 'Attic', anna);
  await createCharacter(world, campaignId, { name: 'Mira' });
  await callAs(world, anna, 'SHEET_TEMPLATE_UPDATE', {
    campaignId,
    sheetTemplate: [
      { id: 'life', type: 'section', label: 'LIFE' },
      { id: 'trade', type: 'text', label: 'Trade', haveModifier: false },
      { id: 'luck', type: 'number', label: 'Luck', haveModifier: false, defaultValue: { formula: '10' } },
      // More than the sheet draws at once.
      ...Array.from({ length: 80 }, (_, i) => ({
        id: `deed${i}`,
        type: 'text',
        label: `Deed ${i}`,
        haveModifier: false,
      })),
    ],
  });
  const steps = Array.from({ length: 120 }, (_, i) => `Step ${i}.`);
  const texts = ['Rain.', ...steps, 'A door: https://zund.test/door', 'A knock.'];
  await writeMessages(world, campaignId, { from: anna, to: [anna], texts });
  const user = await world.join('anna', { viewport: DESKTOP });
  const { page, errors } = user;
  await signIn(user, 'anna');
  await user.open(`/campaign/${campaignId}`);
  /** What the keys meet now, by its name and what stands around it. */
  const hasFocus = async (name: string, within = '') =>
    await expect
      .poll(() =>
        page.evaluate(around => {
          const front = document.activeElement;
          const isWithin = !around || !!front?.closest('[data-row]')?.textContent?.includes(around);
          return isWithin ? (front?.getAttribute('aria-label') ?? front?.textContent) : undefined;
        }, within),
      )
      .toContain(name);
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };

  // An opened chat takes typing, and takes it again when what lay over it has closed.
  await hasFocus('Message');
  await press('Tab');
  await hasFocus('Roll dice');
  // Its sign alone would not say what it does.
  await page.getByText('Roll dice', { exact: true }).waitFor();
  await press('Enter');
  const pad = page.getByRole('dialog', { name: 'Roll dice' });
  await expect.poll(() => pad.evaluate(node => node.contains(document.activeElement))).toBe(true);
  await page.keyboard.type('2d1+');
  await press('Enter');
  // Heard only, and not from behind the pad.
  await page.locator('[aria-live]:not([inert] *, [inert])').getByText('Invalid dice roll').waitFor();
  await page.keyboard.type('3');
  await pad.getByText('2d1 + 3').waitFor();
  await user.photograph('pad');
  // What opens in the pad closes by itself.
  await press('Tab', 'Enter');
  const padVoice = pad.getByRole('button', { name: 'Mira', exact: true });
  await padVoice.waitFor();
  await press('Escape');
  await padVoice.waitFor({ state: 'detached' });
  await press('Enter');
  await pad.waitFor({ state: 'detached' });
  await hasFocus('Message');
  await page.getByRole('log').getByText('5', { exact: true }).waitFor();

  // Also when a screen had opened from what lay over it.
  await page.getByRole('button', { name: 'Send a picture' }).press('Enter');
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'CHOOSE A FILE' }).press('Enter');
  await (await choosing).setFiles('common/assets/images/chat/roll-dice.png');
  // Once it has slid in, the chat is not drawn any more.
  await page.getByLabel('Message', { exact: true }).waitFor({ state: 'hidden' });
  await page.getByRole('dialog', { name: 'Edit Image' }).and(page.locator(':focus')).press('Escape');
  await page.getByRole('textbox', { name: 'Message', exact: true }).and(page.locator(':focus')).waitFor();

  await press('Shift+Tab');
  await hasFocus('Choose who speaks');
  await press('Enter');
  const voice = page.getByRole('button', { name: 'Mira', exact: true }).first();
  await voice.waitFor();
  await expect.poll(() => page.locator(':focus').getAttribute('aria-pressed')).toBe('true');
  // Past the game master's voice, and past what stands between the voices.
  await press('Home', 'ArrowDown', 'ArrowDown');
  await hasFocus('Mira');
  await press('Enter');
  await voice.waitFor({ state: 'detached' });
  await hasFocus('Message');
  await press('Shift+Tab');
  await hasFocus('Choose who speaks: Mira');
  await press('Enter');
  await voice.waitFor();
  await press('Escape');
  await voice.waitFor({ state: 'detached' });
  await hasFocus('Message');

  // So does a press beside it.
  await page.getByText('A knock.').click();
  await page.keyboard.type('Who?');
  expect(await page.getByRole('textbox', { name: 'Message', exact: true }).inputValue()).toBe('Who?');

  // From part to part, and back to what had the focus there.
  await press('F6');
  await expect.poll(() => page.getByRole('complementary').locator(':focus').count()).toBe(1);
  await press('Shift+F6');
  await hasFocus('Message');

  // The messages are one stop, and are left as they were entered.
  for (const key of ['ArrowUp', 'Tab']) {
    await page.getByRole('log', { name: 'Messages' }).focus();
    await press(key);
    await hasFocus('Message Actions');
  }
  // Before what can be done with it stands what is in it.
  const roll = '🎲\u00a05';
  await press('Shift+Tab');
  await hasFocus(roll);
  await press('Enter');
  await page.getByRole('dialog').getByText('2d1').first().waitFor();
  await press('Escape');
  await hasFocus(roll);
  await press('Tab', 'Shift+Tab');
  await hasFocus(roll);
  await press('ArrowUp');
  await hasFocus('anna: A knock., ');
  await press('Home');
  await hasFocus('YOU CREATED THE CAMPAIGN', 'YOU CREATED');
  await press('ArrowDown');
  await hasFocus('anna: Rain., ');
  await press('End');
  await hasFocus('anna: 🎲 5, ');

  // Who looks back and leaves the messages stays there and reads on there, until the button beside them is pressed.
  await press(...Array.from({ length: 15 }, () => 'ArrowUp'));
  const getPlace = () => page.getByRole('log').evaluate(({ scrollTop }) => scrollTop);
  /** Where it stands once it has stood still for a moment. */
  const rest = () =>
    page.getByRole('log').evaluate(
      log =>
        new Promise<number>(resolve => {
          const look = (before: number, frames: number) => {
            const { scrollTop } = log;
            if (frames > 10) resolve(scrollTop);
            else requestAnimationFrame(() => look(scrollTop, scrollTop === before ? frames + 1 : 0));
          };
          look(NaN, 0);
        }),
    );
  const place = await getPlace();
  const walk = async (key: string, to: string) => {
    const focused = page.locator(':focus');
    await expect
      .poll(async () => {
        await press(key);
        return await page.locator('[data-row]').filter({ has: focused }).or(focused).first().textContent();
      })
      .toContain(to);
  };
  await walk('Tab', 'Go');
  await walk('Shift+Tab', 'Step 107.');
  expect(await getPlace()).toBe(place);
  // Who turns pages goes on from there.
  /** Each from where the one before has come to: pages that are turned too fast are not drawn. */
  const turnPages = (end: number) =>
    expect
      .poll(async () => {
        await press('PageUp');
        return await rest();
      })
      .toBeLessThan(end);
  await turnPages(place - 600);
  // Who hears is told where that is.
  const focusInWindow = () => expect.poll(() => page.locator(':focus').evaluate(checkIsInWindow)).toBe(true);
  await focusInWindow();
  await press('ArrowUp');
  // Up to the row's own height: it comes into view as a whole.
  expect(await getPlace()).toBeLessThan(place - 300);
  // What is pressed is in view as well.
  const turned = await getPlace();
  await turnPages(turned - 900);
  await press('Enter');
  await page.getByRole('menuitem').first().waitFor();
  await focusInWindow();
  expect(await getPlace()).toBeLessThan(turned - 300);
  await press('Escape');
  await walk('Tab', 'Go');
  await press('Enter');
  await expect.poll(getPlace).toBe(0);
  await hasFocus('Message');

  // Sideways to what stands beside it, and not to the next tab.
  await page.getByRole('complementary').getByRole('button', { name: /^Mira/ }).press('ArrowRight');
  await hasFocus('Favorites: Mira');
  // Out of the list and back, and past nothing in its row.
  await press('Tab', 'Shift+Tab');
  await hasFocus('Favorites: Mira');
  await press('Shift+Tab');
  await hasFocus('MMira');
  // The panel covers the campaign's details, and no key goes there.
  await press('Enter');
  const field = page.getByRole('button', { name: /^Trade/ });
  await field.press('Enter');
  await hasFocus('Value');
  expect(await page.getByRole('complementary').evaluate(details => details.matches('[inert]'))).toBe(true);
  await page.keyboard.type('Smith');
  await press('Enter');
  await hasFocus('Trade');
  await field.getByText('Smith').waitFor();
  // A number that comes from a formula is typed on a page of its own, and Enter goes all the way back.
  const luck = page.getByRole('button', { name: /^Luck/ });
  await luck.press('Enter');
  await hasFocus('Luck: Expression/Formula');
  await page.keyboard.type('14');
  await expect.poll(() => page.locator('textarea:focus').inputValue()).toBe('14');
  for (const stop of ['CONFIRM', 'Luck: Expression/Formula', 'Luck']) {
    await press('Enter');
    await hasFocus(stop);
  }
  await luck.getByText('14').waitFor();
  // As in any form Tab leads from field to field, and on into rows that were not drawn when the sheet opened.
  for (let i = 0; i < 60; i++) {
    // Nobody presses faster than rows are drawn.
    await page.getByRole('button', { name: new RegExp(`^Deed ${i}\\b`) }).waitFor();
    await press('Tab');
    await hasFocus(`Deed ${i}`);
  }
  await press('Shift+Tab');
  await hasFocus('Deed 58');
  // The arrows lead there as well.
  await press('ArrowDown');
  await hasFocus('Deed 59');
  await press('End');
  await hasFocus('Deed 79');
  await press('Home');
  await page.getByRole('heading', { name: 'LIFE', level: 2 }).locator(':focus').waitFor();
  await press('Shift+Tab');
  await hasFocus('LOG');
  // The gear keeps the focus, also once the sheet below the settings has its name again.
  await page.getByRole('button', { name: 'Character Settings' }).press('Enter');
  await page.getByRole('menuitem', { name: 'EDIT' }).press('Enter');
  await page.getByRole('group', { name: 'Character Settings' }).and(page.locator(':focus')).press('Escape');
  await page.getByRole('group', { name: 'Mira' }).waitFor();
  await hasFocus('Character Settings');
  // What the chat beside it opens leads back into the chat.
  const pinned = page.getByRole('button', { name: 'Pinned Message', exact: true });
  await pinned.press('Enter');
  await page.getByRole('textbox', { name: 'Pinned Message' }).and(page.locator(':focus')).press('Escape');
  await pinned.and(page.locator(':focus')).waitFor();

  // At 400 % the sheet has no room beside the chat. Who was writing there writes on once it has closed.
  const message = page.getByRole('textbox', { name: 'Message', exact: true });
  await message.focus();
  await page.setViewportSize({ width: 320, height: 200 });
  await page.getByRole('dialog', { name: 'Mira' }).and(page.locator(':focus')).press('Escape');
  await message.and(page.locator(':focus')).waitFor();
  const getBottom = async () => {
    const { y, height } = (await message.boundingBox()) ?? { y: NaN, height: 0 };
    return y + height;
  };
  await expect.poll(getBottom).toBeLessThanOrEqual(200);
  await page.setViewportSize(DESKTOP);

  // What had the focus has vanished with the message. The next one takes it, and not the link in that.
  await inChat(user).choose('Step 119.', 'Delete Message');
  await page.getByRole('button', { name: 'DELETE' }).press('Enter');
  await page.getByRole('log').getByText('This message was deleted').waitFor();
  await hasFocus('anna: A door: ');
  await press('ArrowUp');
  await hasFocus('This message was deleted');

  // Who chooses the chat that is open wants to write in it.
  await page
    .getByRole('toolbar')
    .getByRole('button', { name: /^Attic/ })
    .press('Enter');
  await hasFocus('Message');

  // What is new is read before what was read last.
  await page.keyboard.type(' A voice.');
  await press('Enter');
  await inChat(user).row('A voice.').getByRole('button', { name: 'Message Actions' }).waitFor();
  const enterMenu = async () => {
    await press('Shift+Tab', 'Shift+Tab');
    await hasFocus('A voice.');
    await press('Enter');
    await hasFocus('Copy Text');
  };
  await enterMenu();
  await press('Escape');
  await hasFocus('A voice.');
  await press('Tab', 'Tab');
  await hasFocus('Message');
  // Whoever deletes it by that way comes to the message before, and not to the end of the list.
  await enterMenu();
  for (const [key, stop] of [
    ['End', 'Delete Message'],
    ['Enter', 'Cancel'],
    ['Tab', 'Delete'],
  ] as const) {
    await press(key);
    await hasFocus(stop);
  }
  await press('Enter');
  await hasFocus('anna: 🎲 5');
  expect(errors).toEqual([]);
});
