import { expect, test } from 'vitest';
import type { SheetTemplateItem } from '../src/core/records';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { callAs, createCampaign, createCharacter, withHost } from './harness/campaign';

const world = await startWorld();
const gm = await world.join('gm');
const anna = await world.join('anna', { viewport: DESKTOP, colorScheme: 'dark' });
const gmId = await createAccount(world, 'gm');
const annaId = await createAccount(world, 'anna');
const campaignId = await createCampaign(world, 'Attic', gmId, annaId);
await Promise.all([signIn(gm, 'gm'), signIn(anna, 'anna')]);

/** On the screen in front: those below it stay in the page. */
const controls = ({ page }: Pick<User, 'page'>) => ({
  button: (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last(),
  field: (name: string | RegExp) => page.getByRole('textbox', { name, exact: true }).last(),
  /** What a pointer meets: the input itself lets presses through. */
  formula: (name: string) =>
    page
      .locator('[role=presentation]')
      .filter({ has: page.getByRole('combobox', { name, exact: true }) })
      .last(),
  toggle: (name: RegExp) => page.getByRole('switch', { name }).last(),
});
const getTemplate = () =>
  withHost(world, async ({ cloud }) => {
    const template = await cloud.get(`campaigns/${campaignId}/sheetTemplates/${campaignId}`);
    return (template?.sheetTemplate ?? []) as { id: string; label: string; defaultValue?: object }[];
  });

test('a game master builds a template from the example, and takes back what went wrong', async () => {
  const { button, field, formula, toggle } = controls(gm);
  await gm.open(`/campaignSheetTemplate?campaignId=${campaignId}`);
  await button('USE D&D5e STARTER SHEET').click();
  await gm.photograph('example');

  await button('Edit Section, SKILLS').click();
  await button('DELETE SECTION').click();
  await button('Edit Section, SKILLS').waitFor({ state: 'detached' });
  await button('UNDO').click();
  await button('Edit Section, SKILLS').waitFor();

  // Another game master saves, who knows nothing of all this.
  const house = { id: 'house', type: 'section', label: 'HOUSE RULES' };
  await callAs(world, gmId, 'SHEET_TEMPLATE_UPDATE', { campaignId, sheetTemplate: [house] });
  await button('Edit Section, HOUSE RULES').waitFor();

  // By keys alone.
  await toggle(/Sort Mode/).click();
  const race = gm.page.getByRole('radio', { name: 'Move Race' });
  await race.press(' ');
  await race.press('ArrowUp');
  await gm.page.getByText(/^Race, \d+ of \d+$/).waitFor({ state: 'attached' });
  await gm.photograph('sort');
  // Escape puts it back, and closes nothing.
  await race.press('Escape');
  await gm.page.getByText(/^Race, 3 of \d+$/).waitFor({ state: 'attached' });
  await race.and(gm.page.locator(':focus')).press(' ');
  await race.press('ArrowUp');
  await race.press(' ');
  // By hand: by the radio button, or by the handle that stands beside it once it is ticked.
  const drag = async (name: string, left: number, way: number) => {
    const place = await gm.page.getByRole('radio', { name }).boundingBox();
    const [x, y] = [(place?.x ?? 0) + left, (place?.y ?? 0) + 11];
    await gm.page.mouse.move(x, y);
    await gm.page.mouse.down();
    await gm.page.mouse.move(x, y + way / 2, { steps: 4 });
    await gm.page.mouse.move(x, y + way, { steps: 4 });
    await gm.photograph('drag');
    await gm.page.mouse.up();
  };
  await gm.page.getByRole('radio', { name: 'Move XP' }).hover();
  await drag('Move XP', 11, -90);
  const alignment = gm.page.getByRole('radio', { name: 'Move Alignment' });
  await alignment.click();
  await alignment.press('ArrowUp');
  await drag('Move Alignment', -14, -50);
  await toggle(/Sort Mode/).click();

  await button(/^Str/).click();
  await gm.photograph('property');
  // A control below the edge comes into view, and the header stays.
  const getTop = async () => (await button('CONFIRM').boundingBox())?.y;
  const top = await getTop();
  await toggle(/^Default Value/).focus();
  await gm.page.keyboard.press('Tab');
  expect(await getTop()).toBe(top);
  await formula('Expression/Formula').click();
  await gm.page.locator('textarea:focus').waitFor();
  await gm.photograph('formula');
  await gm.page.keyboard.type(' + 4');
  await gm.page.getByText('14', { exact: true }).waitFor();
  await button('CONFIRM').click();
  // Typed over what is selected, before there is a field to type in.
  await gm.page
    .getByRole('combobox', { name: 'Expression/Formula', exact: true })
    .last()
    .press('ControlOrMeta+a');
  await gm.page.keyboard.type('(8 + 6)');
  await expect.poll(() => gm.page.locator('textarea:focus').inputValue()).toBe('(8 + 6)');
  await button('CONFIRM').click();
  await field('Reference').fill('dex');
  await button('CONFIRM').click();
  await gm.page.getByText('There is another field with the same reference').waitFor();
  await gm.photograph('clash');
  await field('Reference').fill('str');
  // Its second half would save the template, and close it.
  await button('CONFIRM').dblclick({ delay: 100 });
  await button('Save').click();
  await expect.poll(async () => (await getTemplate()).length).toBe(42);
  const items = await getTemplate();
  expect(items.slice(0, 6).map(({ label }) => label)).toEqual([
    ...['GENERAL', 'Race', 'Class', 'Alignment', 'XP', 'Background'],
  ]);
  expect(items.find(({ label }) => label === 'Athletics')?.defaultValue).toMatchObject({ value: 2 });
  expect(gm.errors).toEqual([]);
});

test('two people save two values at once, one of them offline for a while, and a third reads both', async () => {
  const id = await createCampaign(world, 'Cellar', gmId, annaId);
  const property = { type: 'number', haveModifier: false };
  await callAs(world, gmId, 'SHEET_TEMPLATE_UPDATE', {
    campaignId: id,
    sheetTemplate: [
      { id: 'money', type: 'section', label: 'Money' },
      { ...property, id: 'gold', label: 'Gold' },
      { ...property, id: 'silver', label: 'Silver' },
      {
        ...property,
        id: 'purse',
        label: 'Purse',
        defaultValue: { formula: '1000 + :gold: * 10 + :silver:' },
      },
    ],
  });
  const characterId = await createCharacter(world, id, { name: 'Mira', players: { [annaId]: true } });
  const getPath = (fieldId: string) =>
    `/character?screen=CHARACTER&screen=CHARACTER_SHEET_FIELD&campaignId=${id}&characterId=${characterId}&fieldId=${fieldId}`;
  const type = async (user: User, fieldId: string, value: string) => {
    await user.open(getPath(fieldId));
    await controls(user)
      .field(/: Value$/)
      .fill(value);
    await user.photograph(fieldId);
  };
  await type(anna, 'gold', '3');
  await type(gm, 'silver', '4');
  const watcher = await gm.newTab(getPath('purse'));
  const showsResult = (result: string) => watcher.getByText(result, { exact: true }).last().waitFor();
  const getSheet = () =>
    withHost(world, async ({ cloud }) => {
      const character = await cloud.get(`campaigns/${id}/characters/${characterId}`);
      return character?.sheet;
    });
  await showsResult('1000');

  await anna.goOffline();
  await controls(anna).button('SAVE').click();
  await controls(gm).button('SAVE').click();
  await showsResult('1004');
  // The game master's own browser shows it before the server has it.
  await expect.poll(getSheet).toMatchObject({ purse: { value: 1004 } });
  await anna.goOnline();
  await showsResult('1034');

  // What hangs on her change has been locked when it arrives: that is no reason to refuse it.
  const template = await withHost(world, ({ cloud }) => cloud.get(`campaigns/${id}/sheetTemplates/${id}`));
  const items = (template?.sheetTemplate ?? []) as SheetTemplateItem[];
  const lockPurse = (locked: boolean) =>
    callAs(world, gmId, 'SHEET_TEMPLATE_UPDATE', {
      campaignId: id,
      sheetTemplate: items.map(item => (item.id === 'purse' ? { ...item, locked } : item)),
    });
  await type(anna, 'gold', '5');
  await anna.goOffline();
  await controls(anna).button('SAVE').click();
  await controls(anna).button('SAVE').waitFor({ state: 'detached' });
  await lockPurse(true);
  await anna.goOnline();
  await expect.poll(getSheet).toMatchObject({ gold: { value: 5 }, purse: { value: 1054 } });
  expect(await anna.page.getByText('Change not saved').count()).toBe(0);
  await lockPurse(false);

  // The field changes and goes while she writes: her text stays, and SAVE gives it back.
  await type(anna, 'silver', '77');
  await type(gm, 'silver', '6');
  await controls(gm).button('SAVE').click();
  // In the sheet, which lies below.
  const row = anna.page.getByRole('button', { name: /^Silver 6/, includeHidden: true });
  await row.waitFor({ state: 'attached' });
  await callAs(world, gmId, 'SHEET_TEMPLATE_UPDATE', {
    campaignId: id,
    sheetTemplate: items.filter(item => item.id !== 'silver'),
  });
  await row.waitFor({ state: 'detached' });
  /** In both windows of the game master: what one hears late would cover for a moment what the other has saved. */
  const showsPurse = async (value: string) => {
    await showsResult(value);
    await gm.page.getByRole('button', { name: `Purse ${value}` }).waitFor();
  };
  await showsPurse('[error]');
  await controls(anna).button('SAVE').click();
  await anna.page.getByText('Silver: 77').waitFor();
  await anna.photograph('gone');
  await callAs(world, gmId, 'SHEET_TEMPLATE_UPDATE', { campaignId: id, sheetTemplate: items });
  await showsPurse('1056');

  // A value of one's own, and back to the default.
  const { button, field, toggle } = controls({ page: watcher });
  await toggle(/expression/).click();
  await field(/: Value$/).fill('9');
  await button('SAVE').click();
  await expect.poll(getSheet).toMatchObject({ purse: { value: 9, default: false } });
  await button(/^Purse/).click();
  await watcher.getByRole('checkbox', { name: /Restore Default/, checked: false }).click();
  await expect.poll(() => toggle(/expression/).isChecked()).toBe(true);
  await button('SAVE').click();
  await button('SAVE').waitFor({ state: 'detached' });
  await expect.poll(getSheet).toMatchObject({ purse: { value: 1056, default: true } });

  // In the same field the later one sees what they would replace, and the log, read before, has it too.
  const open = await anna.newTab(`/character?campaignId=${id}&characterId=${characterId}`);
  const shows = (name: RegExp) => open.getByRole('button', { name }).waitFor();
  await shows(/^Gold 5/);
  await type(anna, 'gold', '8');
  await type(gm, 'gold', '17');
  await controls(gm).button('SAVE').click();
  await shows(/^Gold 17/);
  await controls(anna).button('SAVE').click();
  await anna.page.getByText('Gold: 17').waitFor();
  await anna.photograph('overtaken');
  await controls(anna).button('Replace').click();
  await shows(/^Gold 8/);
  await open.getByRole('tab', { name: /LOG/ }).click();
  await open.getByText('17', { exact: true }).first().waitFor();

  // Who has only opened the field is shown and told the newer value, and replaces it as they would have the older.
  await anna.open(getPath('gold'));
  const gold = controls(anna).field(/: Value$/);
  const getSelected = () => anna.page.evaluate(() => String(getSelection()));
  await expect.poll(getSelected).toBe('8');
  await type(gm, 'gold', '12');
  const told = anna.page.getByText('another change was saved here. Gold: 12').waitFor({ state: 'attached' });
  await controls(gm).button('SAVE').click();
  await told;
  await expect.poll(() => gold.inputValue()).toBe('12');
  await anna.page.keyboard.type('14');
  expect(await gold.inputValue()).toBe('14');

  const log = await withHost(world, ({ cloud }) =>
    cloud.query({ from: `campaigns/${id}/characters/${characterId}/changes`, orderBy: [['createdAt']] }),
  );
  expect(log.slice(0, 2).map(({ data }) => [data.userId, data.changedFields])).toEqual([
    [gmId, ['sheet', 'silver', 'purse']],
    [annaId, ['sheet', 'gold', 'purse']],
  ]);
  // Requests that the lost network has ended may be told of after its return.
  const errors = [...gm.errors, ...anna.errors].filter(error => !error.includes('net::ERR_'));
  expect(errors).toEqual([]);
});

test('a character without a sheet gets one with a press', async () => {
  const id = await createCampaign(world, 'Cellar', gmId, annaId);
  const characterId = await createCharacter(world, id, { name: 'Rook', players: { [annaId]: true } });
  const address = `/character?campaignId=${id}&characterId=${characterId}`;
  await Promise.all([gm.open(address), anna.open(address)]);
  const offer = (user: User) => controls(user).button('USE D&D5e STARTER SHEET');
  await anna.page.getByText('No Sheet Template was found in this campaign.').waitFor();
  expect(await offer(anna).count()).toBe(0);
  await offer(gm).click();
  await anna.page.getByText('ATTRIBUTES').waitFor();
  await gm.page.getByText('ATTRIBUTES').waitFor();
});
