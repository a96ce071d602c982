import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { DESKTOP, PHONE, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, writeMessages } from './harness/campaign';
import { inChat } from './harness/chat';
import { addEdges, createFinger } from './harness/touch';

const world = await startWorld();
const [anna, ben] = [await createAccount(world, 'anna'), await createAccount(world, 'ben')];
const attic = await createCampaign(world, 'Attic', anna, ben);
const cellar = await createCampaign(world, 'Cellar', anna, ben);
await writeMessages(world, attic, {
  from: anna,
  to: [anna, ben],
  texts: ['The stairs creak.', 'Who is there?'],
});

const getPath = ({ page }: User) => new URL(page.url()).pathname;
const button = ({ page }: User, name: string | RegExp) => page.getByRole('button', { name }).last();
const press = (user: User, name: string | RegExp) => button(user, name).click();

/** A way to open the chat that leaves the home screen behind it. */
const enter = async (user: User, chat: RegExp) => {
  if ((user.page.viewportSize()?.width ?? 0) < DESKTOP.width) await press(user, /^Menu/);
  await button(user, chat).click();
};

/** Whether a press in its middle would reach the control. */
const isReachable = (control: Locator) =>
  control.evaluate(node => {
    const { left, top, width, height } = node.getBoundingClientRect();
    return node.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  });

interface Layer {
  open: () => Promise<unknown>;
  /** There while the layer is. */
  sign: Locator;
  back: 'closes' | 'stays';
  /** Pressed as soon as it is open. */
  atEnter?: 'closes' | 'stays';
  only?: typeof PHONE;
}

/** Every kind of thing that opens above a chat. Escape closes all of them, and answers questions with their Cancel. */
const getLayers = (user: User): Record<string, Layer> => {
  const { page } = user;
  const chat = inChat(user);
  const option = page.getByRole('menuitem', { name: 'Copy Text' });
  const deleting = () => chat.choose('The stairs creak.', 'Delete Message');
  return {
    'the dice pad': {
      open: () => chat.press('Roll dice'),
      sign: button(user, 'd20'),
      back: 'closes',
      atEnter: 'stays',
    },
    'the row of voices': {
      open: () => press(user, /^Choose who speaks/),
      sign: button(user, 'Named Characters'),
      back: 'closes',
    },
    'a menu': {
      // The Enter that has closed it would count as pressed twice.
      open: () =>
        chat.row('The stairs creak.').getByRole('button', { name: 'Message Actions' }).press('Space'),
      sign: option,
      back: 'closes',
      atEnter: 'closes',
    },
    'a question': { open: deleting, sign: button(user, 'Cancel'), back: 'stays', atEnter: 'closes' },
    // What closes it lies beside it.
    'the main menu': {
      open: () => press(user, /^Menu/),
      sign: button(user, 'Close'),
      back: 'closes',
      only: PHONE,
    },
    "the campaign's details": {
      open: () => press(user, /^Campaign(?! Settings)/),
      sign: button(user, 'Close'),
      back: 'closes',
      only: PHONE,
    },
    'a panel beside the chat': {
      open: () => page.getByRole('complementary').getByRole('button', { name: 'SETTINGS' }).click(),
      sign: button(user, 'Close'),
      back: 'closes',
      only: DESKTOP,
    },
    'a popup': {
      open: () => page.getByRole('navigation').getByRole('button', { name: 'SETTINGS' }).click(),
      sign: button(user, 'Close'),
      back: 'closes',
      only: DESKTOP,
    },
    'what completes the text': {
      open: () => chat.input.pressSequentially('// &'),
      sign: page.getByText('FUNCTION', { exact: true }),
      back: 'closes',
    },
  };
};

test.each([
  ['phone', PHONE],
  ['desk', DESKTOP],
])('on a %s the back button closes what is on top, and nothing else; so do keys', async (name, viewport) => {
  const user = await world.join(name, { viewport, hasTouch: viewport === PHONE });
  const { page } = user;
  const findCovered = viewport === PHONE ? await addEdges(page) : async () => [];
  await signIn(user, 'anna');
  await enter(user, /Attic/);
  await inChat(user).input.waitFor();
  await expect.poll(() => getPath(user)).toBe(`/campaign/${attic}`);
  for (const [kind, { open, sign, back, atEnter, only }] of Object.entries(getLayers(user))) {
    if (only && only !== viewport) continue;
    const isGone = () => expect.poll(() => sign.isVisible(), { message: kind }).toBe(false);
    await open();
    await sign.waitFor();
    await expect.poll(findCovered, { message: kind }).toEqual([]);
    await page.goBack();
    if (back === 'stays') {
      expect(await sign.isVisible(), kind).toBe(true);
      await sign.click();
    }
    await isGone();
    if (atEnter && viewport === DESKTOP) {
      const dialog = page.getByRole('dialog');
      for (const key of atEnter === 'closes' ? ['Enter', 'Escape'] : ['Escape']) {
        await open();
        await expect.poll(() => dialog.evaluate(layer => layer.contains(document.activeElement))).toBe(true);
        if (atEnter === 'stays') await page.keyboard.press('Enter');
        expect(await sign.isVisible(), kind).toBe(true);
        await page.keyboard.press(key);
        await isGone();
      }
    }
    expect(getPath(user), kind).toBe(`/campaign/${attic}`);
  }
  // Nothing was lost by it.
  await inChat(user).row('The stairs creak.').waitFor();
  await page.goBack();
  await expect.poll(() => getPath(user)).toBe('/welcome');
  expect(user.errors).toEqual([]);
});

test('the arrows of the browser lead from chat to chat, also after a reload', async () => {
  const user = await world.join('wanderer', { viewport: DESKTOP });
  const { page } = user;
  const isAt = async (id: string) => {
    await expect.poll(() => getPath(user)).toBe(`/campaign/${id}`);
    const name = id === attic ? 'Attic' : 'Cellar';
    await page.getByRole('main').getByRole('heading', { name, exact: true }).first().waitFor();
  };
  await signIn(user, 'anna');
  for (const [chat, id] of [
    [/Attic/, attic],
    [/Cellar/, cellar],
    [/Attic/, attic],
  ] as const) {
    await enter(user, chat);
    await isAt(id);
  }
  await page.goBack();
  await isAt(cellar);
  await page.reload();
  await isAt(cellar);
  await page.goBack();
  await isAt(attic);
  for (const id of [cellar, attic]) {
    await page.goForward();
    await isAt(id);
  }
  expect(user.errors).toEqual([]);
});

test('a double click opens what one click does, and does not close it again', async () => {
  const user = await world.join('hasty');
  const { page } = user;
  await signIn(user, 'anna');
  await enter(user, /Attic/);
  await inChat(user).input.waitFor();
  await button(user, /^Choose who speaks/).dblclick();
  await press(user, 'GM');
  await button(user, 'Choose who speaks: GM').waitFor();
  await button(user, 'Send a picture').dblclick();
  const choosing = page.waitForEvent('filechooser');
  await press(user, 'CHOOSE A FILE');
  await choosing;
  await page.keyboard.press('Escape');
  await button(user, /^Menu/).dblclick();
  await press(user, /Cellar/);
  await expect.poll(() => getPath(user)).toBe(`/campaign/${cellar}`);
  expect(user.errors).toEqual([]);
});

test("a row's menu leaves with the mouse, also when it was used", async () => {
  const user = await world.join('mouse', { viewport: DESKTOP });
  const { page } = user;
  await signIn(user, 'anna');
  const list = page.getByRole('navigation');
  const row = (name: RegExp) => list.getByRole('button', { name, disabled: false });
  // A chat that is loaded later pushes others away from under the mouse.
  for (const chat of [/Tutorial/, /Attic/, /Cellar/]) await row(chat).waitFor();
  await row(/Cellar/).hover();
  // Each row that the mouse has crossed keeps its own, hidden.
  const options = list.getByRole('button', { name: 'Options' });
  const cellarOptions = row(/Cellar/)
    .locator('..')
    .getByRole('button', { name: 'Options' });
  await cellarOptions.click();
  await page.getByRole('menuitem').first().hover();
  await page.mouse.click(900, 400);
  await page.getByRole('menuitem').first().waitFor({ state: 'detached' });
  await expect.poll(() => isReachable(cellarOptions)).toBe(false);

  // What is written elsewhere moves the row away from under the mouse.
  await button(user, /Attic/).hover();
  await writeMessages(world, cellar, { from: ben, to: [anna, ben], texts: ['Rats!'] });
  await button(user, /Rats!/).waitFor();
  await page.mouse.move(900, 400);
  const areReachable = async () => Promise.all((await options.all()).map(isReachable));
  await expect.poll(areReachable).not.toContain(true);

  // But not while it is pressed: the press means the row.
  await button(user, /Attic/).hover();
  await page.mouse.down();
  await writeMessages(world, attic, { from: ben, to: [anna, ben], texts: ['Or mice?'] });
  await button(user, /Or mice\?/).waitFor();
  await page.mouse.up();
  await expect.poll(() => getPath(user)).toBe(`/campaign/${attic}`);
  expect(user.errors).toEqual([]);
});

test('the first page of all is held too, until nothing lies above it', async () => {
  const user = await world.join('guest');
  const { page } = user;
  await user.open('/gallery/dialogs');
  const dialog = page.getByRole('dialog');
  for (const _ of [1, 2]) {
    await press(user, 'FLIP');
    await dialog.waitFor();
    await page.goBack();
    await dialog.waitFor({ state: 'detached' });
  }
  await page.goBack();
  await expect.poll(() => page.url()).toBe('about:blank');
});

test('a finger that rests on a message opens its menu, and chooses nothing by letting go', async () => {
  const user = await world.join('finger', { hasTouch: true, isMobile: true });
  const { page } = user;
  await signIn(user, 'anna');
  const finger = await createFinger(page);
  const menu = page.getByRole('menuitem');
  const holdAndClose = async (target: Locator) => {
    await finger.hold(target, menu.first());
    // It stands still, and has not been closed by the same finger.
    await menu.first().click({ trial: true });
    await page.goBack();
    await menu.first().waitFor({ state: 'detached' });
  };
  await button(user, /^Menu/).tap();
  await holdAndClose(button(user, /Attic/));
  // The word under a round button belongs to it.
  await page.getByText('Settings', { exact: true }).tap();
  await expect.poll(() => getPath(user)).toBe('/settings');
  await page.goBack();
  await button(user, /Attic/).tap();
  // The last one lies where the menu comes.
  for (const text of ['The stairs creak.', 'Who is there?'])
    await holdAndClose(inChat(user).row(text).getByText(text));
  // Where no mouse is, there is nothing beside a message that could be touched.
  await page.mouse.move(200, 30);
  const unseen = inChat(user).row('Who is there?').getByRole('button', { name: 'Message Actions' });
  await expect.poll(() => isReachable(unseen)).toBe(false);
  expect(user.errors).toEqual([]);
});
