/*
 * Checks at several window sizes that what a person needs can really be seen, and is not merely
 * present in the page. The world, one account and a campaign with ten characters are set up once;
 * the first journey tries to sign up as a guest, the second signs in and goes from the start page
 * over a character to the chat. Both measure with isInSight, which polls, so a layout may take its
 * time to settle. A size stays until the next one is set, so each check depends on the resize
 * before it.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { callAs, createCampaign, createCharacter } from './harness/campaign';
import { inChat } from './harness/chat';
import { getField } from './harness/field';

const world = await startWorld();
const anna = await createAccount(world, 'anna');
const attic = await createCampaign(world, 'Attic', anna);
const names = ['Aldo', 'Brann', 'Ceres', 'Dorian', 'Elsbeth', 'Fenn', 'Gisla', 'Harko', 'Ilse', 'Jorun'];
const heroes: string[] = [];
// One after another, so the ids stand in the order of the names: heroes[0] is Aldo.
for (const name of names) heroes.push(await createCharacter(world, attic, { name }));

const button = ({ page }: User, name: string) => page.getByRole('button', { name, exact: true }).last();

/** The whole of it lies in the window, and nothing lies over it. */
const isInSight = (target: Locator) =>
  expect
    .poll(() =>
      target.evaluate(element => {
        // Measured from the window's top left corner, hence the comparison with innerWidth and
        // innerHeight below.
        const { left, top, right, bottom } = element.getBoundingClientRect();
        // Two pixels inside two opposite corners, as the right and bottom edges themselves no
        // longer belong to the box. One from (10, 20) to (110, 60) is probed at (12, 22) and (108,
        // 58).
        const points = [
          [left + 2, top + 2],
          [right - 2, bottom - 2],
        ] as const;
        // Outside the window there is no element at a point, which counts as unseen. So does a
        // neighbour or a layer on top, being neither inside the target nor around it.
        const isSeen = ([x, y]: (typeof points)[number]) => {
          const front = document.elementFromPoint(x, y);
          // Round corners belong to what lies around them.
          return !!front && (element.contains(front) || front.contains(element));
        };
        return left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight && points.every(isSeen);
      }),
    )
    .toBe(true);

test('who has a low window finds every way in, and what is wrong', async () => {
  const user = await world.join('guest', { viewport: { width: 1366, height: 768 } });
  const { page } = user;
  await user.open('/');
  // The page is not loaded anew in between: the layout has to follow the shrinking window.
  for (const height of [768, 640]) {
    await page.setViewportSize({ width: 1366, height });
    await isInSight(button(user, 'Facebook'));
  }
  // A phone with its keyboard open.
  await page.setViewportSize({ width: 390, height: 420 });
  await button(user, 'SIGN UP USING E-MAIL').click();
  await button(user, 'CONTINUE').waitFor();
  const fill = (label: string, text: string) => getField(page, label).fill(text);
  await fill('E-mail', 'guest@example.org');
  await fill('Password', 'long enough');
  // Two letters are swapped on purpose, so that Enter brings up the error.
  await fill('Confirm Password', 'long enouhg');
  await page.keyboard.press('Enter');
  await isInSight(page.getByText('Passwords do not match'));
  expect(user.errors).toEqual([]);
});

test('windows of all sizes hide nothing that one needs', async () => {
  const user = await world.join('anna', { viewport: { width: 1000, height: 768 } });
  const { page } = user;
  const { press } = inChat(user);
  await signIn(user, 'anna');
  // What is found stands above the guides, and pushes them down.
  await page.getByText('No campaigns without mature themes').waitFor();
  const guide = button(user, 'Starting in Zund');
  // isInSight never scrolls, so whatever may lie further down has to be brought into view first.
  await guide.scrollIntoViewIfNeeded();
  await isInSight(guide);

  await user.open(`/character?campaignId=${attic}&characterId=${heroes[0]}`);
  await isInSight(button(user, 'Send'));
  const log = page.getByRole('tab', { name: 'LOG' });
  await isInSight(log);
  // The second 320 is reached by narrowing, which must leave nothing behind from the wider layout.
  for (const width of [320, 640, 320]) {
    await page.setViewportSize({ width, height: 640 });
    await isInSight(log);
    await isInSight(page.getByText('INVENTORY', { exact: true }));
  }

  await page.setViewportSize({ width: 1280, height: 800 });
  await user.open(`/campaign/${attic}`);
  await page.getByRole('button', { name: /^Choose who speaks/ }).click();
  const last = page.getByRole('group', { name: 'Characters' }).getByRole('button', { name: 'Jorun' });
  await last.waitFor();
  // The wheel turns whatever lies under the mouse, so the mouse has to be over the list first.
  await page.getByRole('group', { name: 'Characters' }).hover();
  await page.mouse.wheel(0, 2000);
  await isInSight(last);

  await page.setViewportSize({ width: 844, height: 390 });
  await press('Roll dice');
  await press('d20');
  const pad = page.getByRole('dialog');
  await pad.getByRole('button').first().click();
  await pad.getByRole('button', { name: 'Aldo' }).waitFor();
  await isInSight(pad.getByText('d20', { exact: true }).first());
  await user.photograph('low-pad');

  // With the keyboard of a phone open, the first of the fields that are offered stands there after each letter.
  const labels = [...names, 'Invader', 'Inventive', 'Investigation', 'Invocation', 'Invoice'];
  // Typing ":inv" fits the five added labels and none of the ten names, so the first offer moves
  // from aldo to invader.
  const fields = labels.map(label => ({ id: label, type: 'number', label, reference: label.toLowerCase() }));
  const sheetTemplate = [{ id: 'all', type: 'section', label: 'All' }, ...fields];
  await callAs(world, anna, 'SHEET_TEMPLATE_UPDATE', { campaignId: attic, sheetTemplate });
  await page.setViewportSize({ width: 360, height: 340 });
  await user.open(`/campaign/${attic}`);
  const input = page.getByLabel('Message', { exact: true });
  const offered = (reference: string) => page.getByText(`:${reference}:`, { exact: true }).last();
  await input.click();
  await page.keyboard.type(':');
  await isInSight(offered('aldo'));
  await page.keyboard.type('inv');
  // Once aldo has gone the list is the narrowed one, and the next check does not measure the old.
  await offered('aldo').waitFor({ state: 'detached' });
  await isInSight(offered('invader'));
  expect(user.errors).toEqual([]);
});
