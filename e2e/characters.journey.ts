/*
 * Follows one character from its making to its deletion, as a game master and a player change it
 * on several devices, with and without a network. Three signed-in browsers stay open through the
 * whole run: the game master's and two of anna's. The first test stores the new character's id in
 * a shared variable, and the later ones go on with that character and with the screens left open,
 * so their order matters.
 */
import { expect, test } from 'vitest';
import type { Campaign, SheetTemplateItem } from '../src/core/records';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, withHost } from './harness/campaign';

const world = await startWorld();

/**
 * Load is worked out from the inventory: three pieces of the item "Rope" make 3 * 2 = 6.
 */
const TEMPLATE: SheetTemplateItem[] = [
  { id: 'general', type: 'section', label: 'General' },
  { id: 'hp', type: 'number', label: 'HP' },
  { id: 'load', type: 'number', label: 'Load', defaultValue: { formula: ':inv-rope-qty: * 2', value: 0 } },
];

/**
 * Gives pairs of id and character straight from the server's data, or an empty list when there is
 * no campaign. It may run only once campaignId below has been set.
 */
const getCharacters = () =>
  withHost(world, async ({ cloud }) => {
    const campaign = (await cloud.get(`campaigns/${campaignId}`)) as Campaign | undefined;
    return Object.entries(campaign?.characters ?? {});
  });

/** On the screen in front: those below it stay in the page. */
const controls = ({ page, open }: User) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name }).last();
  const field = (name: string) => page.getByLabel(name).last();
  return {
    ...{ button, field },
    // The id is read at the moment of the call. These controls are built before the character
    // exists, so a path made beforehand would lack it.
    openCharacter: () => open(`/character?campaignId=${campaignId}&characterId=${characterId}`),
    openTab: (name: RegExp) => page.getByRole('tab', { name }).click(),
    addItem: async (name: string, quantity: number) => {
      await button('ADD ITEM').click();
      await field('Name').fill(name);
      await field('Quantity').fill(String(quantity));
      await button('SAVE').click();
      // The button's name goes on after the item's, as in "Rope: 3", so its beginning is compared.
      // The name serves as a pattern and should be plain letters.
      await button(new RegExp(`^${name}`)).waitFor();
    },
  };
};

const gmId = await createAccount(world, 'gm');
const annaId = await createAccount(world, 'anna');
const campaignId = await createCampaign(world, 'Attic', gmId, annaId);
await withHost(world, ({ cloud }) =>
  cloud.transaction(async transaction => {
    // The template bears the campaign's own id, and is stored before the browsers join.
    transaction.set(`campaigns/${campaignId}/sheetTemplates/${campaignId}`, {
      ...{ sheetTemplate: TEMPLATE, lockedIds: [], _deleted: false },
    });
  }),
);
/**
 * Joins what the harness offers with the controls above. "desk" is a second device for anna's
 * account.
 */
const join = async (name: string, account = name, options = {}) => {
  const user = await world.join(name, options);
  await signIn(user, account);
  return { ...user, ...controls(user) };
};
const [gm, anna, desk] = await Promise.all([
  join('gm'),
  join('anna'),
  join('desk', 'anna', { viewport: DESKTOP }),
]);
/**
 * Filled by the first test, and read by openCharacter and by the tests after it.
 */
let characterId = '';

test('a game master makes a character, whose player edits it on two devices, one of them offline for a while', async () => {
  // Without a characterId in the address the editor makes a new character.
  await gm.open(`/character?campaignId=${campaignId}&screen=CHARACTER_EDIT`);
  await gm.field('Name').fill('Vesper');
  // Ticking anna makes her its player.
  await gm.page.getByRole('checkbox', { name: 'anna' }).click();
  await gm.button('SAVE').click();
  // The list must have exactly one entry, whatever its id is.
  await expect.poll(() => getCharacters()).toMatchObject([[expect.anything(), { name: 'Vesper' }]]);
  // Takes the id out of the first pair: [["c1", {…}]] gives "c1". The inner default keeps an empty
  // list from throwing.
  [[characterId = ''] = []] = await getCharacters();

  await Promise.all([anna, desk].map(one => one.openCharacter()));
  await Promise.all([anna, desk].map(one => one.openTab(/INVENTORY/)));
  await desk.button('ADD ITEM').waitFor();
  await desk.goOffline();
  await desk.addItem('Rope', 3);
  // What her formulas make of it shows before the server has heard of it.
  await desk.openTab(/SHEET/);
  await desk.button(/^Load 6/).waitFor();
  // Both devices now add an item without knowing of the other's, and both items must be on both
  // devices in the end.
  await anna.addItem('Chalk', 5);
  await desk.goOnline();
  await anna.button(/^Rope/).waitFor();
  await desk.openTab(/INVENTORY/);
  await desk.button(/^Chalk/).waitFor();
  await anna.openTab(/SHEET/);
  await anna.button(/^Load 6/).waitFor();

  // The later change counts, and who has removed the thing hears why it is there again.
  await desk.goOffline();
  // The edit is made before the deletion, but reaches the server after it.
  await desk.button(/^Chalk/).click();
  await desk.field('Quantity').fill('4');
  await desk.button('SAVE').click();
  await anna.openTab(/INVENTORY/);
  await anna.button(/^Chalk/).click();
  await anna.button('DELETE ITEM').click();
  await anna.button('Delete').click();
  await anna.page.getByText('Item deleted').waitFor();
  // Now the change of Chalk from 5 to 4 arrives for an item that anna has deleted, and it brings
  // the item back.
  await desk.goOnline();
  await anna.page.getByText('"Chalk" is back').waitFor();
  await anna.photograph('back');
});

test('a change that the server refuses later comes back to its writer', async () => {
  // The inventory is still open on this device from the test before.
  await desk.goOffline();
  await desk.button(/^Rope/).click();
  await desk.field('Description').fill('Frayed at one end');
  await desk.button('SAVE').click();
  await gm.openCharacter();
  await gm.button('Character Settings').click();
  await gm.page.getByRole('menuitem', { name: 'EDIT' }).click();
  // The second click on this box takes anna off the character again.
  await gm.page.getByRole('checkbox', { name: 'anna' }).click();
  await gm.button('SAVE').click();
  // The server must know of this before the desk is back. Otherwise it would still accept her
  // change.
  await gm.page.getByText('NPC').first().waitFor();
  await desk.goOnline();
  // The refused text is handed back with the item's name and quantity, so that it isn't lost.
  await desk.page.getByText('Rope: 3, Frayed at one end').waitFor();
  await desk.photograph('refused');
});

test('a game master reads what has changed, copies a character and deletes it', async () => {
  await gm.openTab(/LOG/);
  await gm.page.getByText('Chalk').last().waitFor();
  await gm.photograph('log');
  await gm.button('Character Settings').click();
  await gm.page.getByRole('menuitem', { name: 'DUPLICATE' }).click();
  await gm.page.getByText('Character "Vesper 2" created').waitFor();
  // A second tab of the same user, with the character below and its editor in front. It holds text
  // that isn't saved while the first tab deletes the character.
  const editor = await gm.newTab(
    `/character?screen=CHARACTER&screen=CHARACTER_EDIT&campaignId=${campaignId}&characterId=${characterId}`,
  );
  await editor.getByLabel('Name').last().fill('Vesper the Old');
  await gm.button('Character Settings').click();
  await gm.page.getByRole('menuitem', { name: 'DELETE' }).click();
  await gm.button('Delete').click();
  await gm.page.getByText('Character "Vesper" deleted').waitFor();
  await anna.page.getByText('No Sheet Found').waitFor();
  await anna.page.getByText('"Vesper" has been removed').waitFor();
  await anna.photograph('removed');
  // The screen below knows it.
  await editor.getByText('No Sheet Found').waitFor({ state: 'attached' });
  // Saving must end in a dialog that says why it can't be done.
  await editor.getByRole('button', { name: 'SAVE' }).last().click();
  await editor.getByRole('dialog', { name: /"Vesper" has been removed/ }).waitFor();
  expect([...gm.errors, ...anna.errors]).toEqual([]);
});
