import { expect, test } from 'vitest';
import type { Character } from '../src/core/records';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, createCharacter, withHost } from './harness/campaign';

const world = await startWorld();
const gm = await world.join('gm');
const anna = await world.join('anna', { viewport: DESKTOP, colorScheme: 'dark' });
const gmId = await createAccount(world, 'gm');
const annaId = await createAccount(world, 'anna');
const campaignId = await createCampaign(world, 'Attic', gmId, annaId);

/** On the screen in front: those below it stay in the page. */
const controls = ({ page }: User) => ({
  button: (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last(),
  field: (name: string) => page.getByRole('textbox', { name, exact: true }).last(),
  toggle: (name: RegExp) => page.getByRole('switch', { name }).last(),
});
const getTemplate = () =>
  withHost(world, async ({ cloud }) => {
    const template = await cloud.get(`campaigns/${campaignId}/sheetTemplates/${campaignId}`);
    return (template?.sheetTemplate ?? []) as { id: string; label: string; defaultValue?: object }[];
  });

test('a game master builds a template from the example, and takes back what went wrong', async () => {
  const { button, field, toggle } = controls(gm);
  await signIn(gm, 'gm');
  await gm.open(`/campaignSheetTemplate?campaignId=${campaignId}`);
  await button('USE D&D5e STARTER SHEET').click();
  await gm.photograph('example');

  await button('Edit Section, SKILLS').click();
  await button('DELETE SECTION').click();
  await button('Edit Section, SKILLS').waitFor({ state: 'detached' });
  await button('UNDO').click();
  await button('Edit Section, SKILLS').waitFor();

  // By keys alone.
  await toggle(/Sort Mode/).click();
  const race = gm.page.getByRole('radio', { name: 'Move Race' });
  await race.press(' ');
  await race.press('ArrowUp');
  await gm.photograph('sort');
  await race.press(' ');
  // By hand.
  const xp = gm.page.getByRole('radio', { name: 'Move XP' });
  await xp.hover();
  await gm.page.mouse.down();
  const place = await xp.boundingBox();
  await gm.page.mouse.move(place?.x ?? 0, (place?.y ?? 0) - 40, { steps: 4 });
  await gm.page.mouse.move(place?.x ?? 0, (place?.y ?? 0) - 90, { steps: 4 });
  await gm.photograph('drag');
  await gm.page.mouse.up();
  await toggle(/Sort Mode/).click();

  await button(/^Str/).click();
  await gm.photograph('property');
  await field('Expression/Formula').click();
  await gm.photograph('formula');
  await gm.page.keyboard.type(' + 4');
  await gm.page.getByText('14', { exact: true }).waitFor();
  await button('CONFIRM').click();
  await field('Reference').fill('dex');
  await button('CONFIRM').click();
  await gm.page.getByText('There is another field with the same reference').waitFor();
  await gm.photograph('clash');
  await field('Reference').fill('str');
  await button('CONFIRM').click();
  await button('Save').click();
  await expect.poll(async () => (await getTemplate()).length).toBe(41);
  const items = await getTemplate();
  expect(items.slice(0, 6).map(({ label }) => label)).toEqual([
    ...['GENERAL', 'Race', 'Class', 'XP', 'Background', 'Alignment'],
  ]);
  expect(items.find(({ label }) => label === 'Athletics')?.defaultValue).toMatchObject({ value: 2 });
  expect(gm.errors).toEqual([]);
});

test('two people save two values at once, one of them offline for a while, and a third reads both', async () => {
  const ids = Object.fromEntries((await getTemplate()).map(({ id, label }) => [label, id]));
  const characterId = await createCharacter(world, campaignId, { name: 'Mira', players: { [annaId]: true } });
  const getSheet = () =>
    withHost(world, async ({ cloud }) => {
      const character = await cloud.get(`campaigns/${campaignId}/characters/${characterId}`);
      return (character as Character | undefined)?.sheet ?? {};
    });
  const openField = (user: User, label: string) =>
    user.open(
      `/character?screen=CHARACTER&screen=CHARACTER_SHEET_FIELD&campaignId=${campaignId}&characterId=${characterId}&fieldId=${ids[label]}`,
    );
  const save = async (user: User, label: string, value: string) => {
    const { button, field, toggle } = controls(user);
    await openField(user, label);
    if (await toggle(/expression/).isChecked()) await toggle(/expression/).click();
    await field('Value').fill(value);
    await user.photograph(`value-${value}`);
    return button('SAVE');
  };
  await signIn(anna, 'anna');
  const annaSaves = await save(anna, 'Str', '18');
  const gmSaves = await save(gm, 'Dex', '16');
  await anna.goOffline();
  await annaSaves.click();
  await gmSaves.click();
  await expect.poll(async () => (await getSheet())[ids.Stealth ?? '']?.value).toBe(3);
  await anna.goOnline();
  await expect.poll(async () => (await getSheet())[ids.Athletics ?? '']?.value).toBe(4);
  expect(await getSheet()).toMatchObject({
    [ids.Dex ?? '']: { value: 16, modifier: 3 },
    [ids.Stealth ?? '']: { value: 3 },
  });
  expect([...gm.errors, ...anna.errors]).toEqual([]);
});
