import { afterAll, beforeAll, expect, test } from 'vitest';
import type { SheetTemplateItem } from '../../../src/core/records';
import { type Data, erase } from '../cloud';
import { testPicture } from '../pictures/testPicture';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, run, write, join } = people;

const NOT_ALLOWED = expect.objectContaining({ message: 'zund/notAllowed' });
const number = (id: string, more: Partial<SheetTemplateItem> = {}): SheetTemplateItem => ({
  ...{ id, type: 'number', label: id },
  ...more,
});

let campaignId = '';
beforeAll(async () => {
  await join('gm', 'anna', 'ben', 'eve');
  await run('gm', 'CAMPAIGN_CREATE', { campaign: { name: 'Attic' } });
  campaignId = (await cloud.query({ from: 'campaigns', where: [['owner', '==', 'gm']] }))[0]?.id ?? '';
  await run('gm', 'MEMBERS_ADD', { campaignId, membersIds: ['anna', 'ben'] });
});

const pathOf = (id: string) => `campaigns/${campaignId}/characters/${id}`;
const getCharacter = async (id: string) => (await cloud.get(pathOf(id))) as Data;
const getSummary = async (id: string) =>
  ((await cloud.get(`campaigns/${campaignId}`))?.characters as Data | undefined)?.[id];
const getLog = async (id: string) =>
  (await cloud.query({ from: `${pathOf(id)}/changes`, orderBy: [['createdAt']] })).map(({ data }) => data);
const setTemplate = (sheetTemplate: object[], uid = 'gm') =>
  run(uid, 'SHEET_TEMPLATE_UPDATE', { campaignId, sheetTemplate });
const create = async (character: object = {}) => {
  const known = new Set(
    (await cloud.query({ from: `campaigns/${campaignId}/characters` })).map(({ id }) => id),
  );
  const given = { name: 'Mira', color: 2, players: { anna: true, eve: true }, ...character };
  await run('gm', 'CHARACTER_CREATE', { campaignId, character: given });
  const all = await cloud.query({ from: `campaigns/${campaignId}/characters` });
  return all.find(({ id }) => !known.has(id))?.id ?? '';
};

test('a character is made, changed by its player, copied and deleted, and its campaign knows', async () => {
  await setTemplate([number('str', { defaultValue: { value: 12 } })]);
  const id = await create({ avatarUrl: testPicture() });
  const info = {
    name: 'Mira',
    color: 2,
    players: { anna: true },
    avatarUrl: expect.stringContaining('http'),
  };
  const sheet = { str: { value: 12, default: true } };
  expect(await getCharacter(id)).toMatchObject({ ...info, sheet, _changeUserId: 'gm' });
  expect(await getSummary(id)).toEqual(info);
  expect(await getLog(id)).toEqual([]);

  // A player sends the whole record, but doesn't decide who plays.
  const sent = { name: 'Mirabel', color: 3, players: { anna: true, ben: true } };
  const update = (uid: string) =>
    run(uid, 'CHARACTER_UPDATE', { campaignId, characterId: id, character: sent });
  await expect(update('ben')).rejects.toEqual(NOT_ALLOWED);
  await update('anna');
  await update('anna');
  expect(await getSummary(id)).toEqual({ ...info, name: 'Mirabel', color: 3 });
  await update('gm');
  expect(await getLog(id)).toMatchObject([
    { userId: 'anna', changedFields: ['name', 'color'], old: { name: 'Mira' }, new: { name: 'Mirabel' } },
    { userId: 'gm', changedFields: ['players'], new: { players: { anna: true, ben: true } } },
  ]);

  const duplicate = () =>
    run('gm', 'CHARACTER_DUPLICATE', { campaignId, characterId: id, copyId: 'Copy0000000000000000' });
  const [copy, ...others] = (await Promise.all([duplicate(), duplicate()])) as [Data, Data];
  expect([...others, await duplicate()]).toEqual([copy, copy]);
  const original = await getCharacter(id);
  expect(copy).toMatchObject({ name: 'Mirabel 2', players: {}, sheet });
  expect(copy.avatarUrl).not.toBe(original.avatarUrl);
  const third = (await run('gm', 'CHARACTER_DUPLICATE', { campaignId, characterId: copy.key })) as Data;
  expect(third.name).toBe('Mirabel 3');
  await run('gm', 'CHARACTER_DELETE', { campaignId, characterId: copy.key });
  const again = (await duplicate()) as Data;
  expect(await getCharacter(String(again.key))).toMatchObject({ name: 'Mirabel 4', _deleted: false });

  await expect(run('anna', 'CHARACTER_DELETE', { campaignId, characterId: id })).rejects.toEqual(NOT_ALLOWED);
  for (const _ of [1, 2]) await run('gm', 'CHARACTER_DELETE', { campaignId, characterId: id });
  expect(await getCharacter(id)).toMatchObject({ _deleted: true });
  expect(await getSummary(id)).toMatchObject({ name: 'Mirabel', deleted: true });
  await expect(update('gm')).rejects.toMatchObject({ code: 'not-found' });
});

test('sheets follow the defaults of their template until somebody edits them', async () => {
  await setTemplate([
    number('str', { defaultValue: { value: 10, formula: '10' } }),
    number('luck', { defaultValue: { value: 999, formula: '1d6' } }),
    number('hit', { defaultValue: { value: 10, formula: ':str: + :luck:' } }),
  ]);
  const id = await create();
  const { sheet } = (await getCharacter(id)) as { sheet: Record<string, { value: number }> };
  const luck = sheet.luck?.value ?? 0;
  expect(luck).toBeLessThanOrEqual(6);
  expect(sheet.hit?.value).toBe(10 + luck);

  write('anna', pathOf(id), { 'sheet.str': { value: 14, default: false }, _changeUserId: 'anna' });
  await setTemplate([
    number('str', { defaultValue: { value: 8 } }),
    number('luck', { defaultValue: { value: 999, formula: '1d6' }, label: 'fate', ref: 'luck' }),
    number('hit'),
    number('new', { defaultValue: { formula: ':hit: * 2' } }),
  ]);
  expect((await getCharacter(id)).sheet).toEqual({
    str: { value: 14, default: false },
    luck: { value: luck, formula: '1d6', default: true },
    hit: { value: 14 + luck, formula: ':str: + :luck:' },
    new: { value: 28 + luck * 2, formula: ':hit: * 2', default: true },
  });
  const log = await getLog(id);
  expect(log.map(({ userId, changedFields }) => [userId, changedFields])).toEqual([
    ['anna', ['sheet', 'str', 'hit']],
    [undefined, ['sheet', 'new']],
  ]);
  expect((await getCharacter(id))._changeUserId).toBeUndefined();
});

test('a template that cannot be used is refused by the places of its faults', async () => {
  await expect(setTemplate([number('a')], 'anna')).rejects.toEqual(NOT_ALLOWED);
  await expect(setTemplate([number('a')], 'eve')).rejects.toEqual(NOT_ALLOWED);
  const faulty = [number('a'), number('b', { label: 'x'.repeat(21) }), number('a'), { id: 'a.b' }];
  await expect(setTemplate(faulty)).rejects.toMatchObject({
    code: 'invalid-argument',
    message: '[1]: label can have 20 characters at most.; [2]: the id is taken.; [3]: id must be an id.',
  });
});

test('a template is as large as a person would make it, or no larger than it was', async () => {
  const describe = (items: number) =>
    Array.from({ length: items }, (_, i) => number(`n${i}`, { description: 'x'.repeat(240) }));
  const tooLarge = describe(400);
  await expect(setTemplate(tooLarge)).rejects.toMatchObject({ message: 'zund/maxLimitReached' });
  await cloud.transaction(async ({ update }) =>
    update(`campaigns/${campaignId}/sheetTemplates/${campaignId}`, { sheetTemplate: tooLarge }),
  );
  await setTemplate(tooLarge.toReversed());
  await expect(setTemplate(describe(401))).rejects.toMatchObject({ message: 'zund/maxLimitReached' });
});

test('formulas that would hold up everybody else leave the sheets as they were', async () => {
  const cheap = [
    number('a', { defaultValue: { value: 3 } }),
    number('b', { defaultValue: { formula: ':a: + 1' } }),
  ];
  await setTemplate(cheap);
  const id = await create();
  const notes = number('notes', { type: 'text area', defaultValue: { value: 'x'.repeat(4000) } });
  const costly = Array.from({ length: 220 }, (_, i) =>
    number(`n${i}`, { defaultValue: { formula: ':notes::notes::notes:' } }),
  );
  await setTemplate([...cheap, notes, ...costly]);
  expect((await getCharacter(id)).sheet).toMatchObject({ b: { value: 4 } });
});

test('two people save two fields, a third reads both, and each stands in the log', async () => {
  await setTemplate([number('a'), number('b'), number('sum'), number('roll')]);
  const id = await create();
  write('gm', pathOf(id), {
    'sheet.sum': { formula: ':a: + :b:', value: 0 },
    'sheet.roll': { formula: '1d1000', value: 5000 },
    _changeUserId: 'gm',
  });
  // Each has computed the sum on a device that did not know of the other.
  const save = (uid: string, field: string, value: number) =>
    write(uid, pathOf(id), {
      [`sheet.${field}`]: { value },
      'sheet.sum.formula': ':a: + :b:',
      'sheet.sum.value': value,
      'sheet.roll.formula': '1d1000',
      'sheet.roll.value': 5000 + value,
      _changeUserId: uid,
    });
  save('anna', 'a', 3);
  save('gm', 'b', 4);
  expect((await getCharacter(id)).sheet).toMatchObject({ sum: { value: 7 }, roll: { value: 5004 } });
  const [, first, second] = await getLog(id);
  expect(first).toMatchObject({
    userId: 'anna',
    old: { sheet: { sum: { value: 0 } } },
    new: { sheet: { sum: { value: 3 } } },
  });
  expect(second).toMatchObject({
    ...{ userId: 'gm', changedFields: ['sheet', 'b', 'sum', 'roll'] },
    ...{ old: { sheet: { sum: { value: 3 } } }, new: { sheet: { sum: { value: 7 } } } },
    sheetTemplateMap: { b: { id: 'b', label: 'b', type: 'number' } },
  });

  // A late result of a formula that the game master has replaced.
  write('gm', pathOf(id), { 'sheet.sum': { value: 50 }, _changeUserId: 'gm' });
  save('anna', 'a', 9);
  expect((await getCharacter(id)).sheet).toMatchObject({ a: { value: 9 }, sum: { value: 50 } });
  expect(await getLog(id)).toHaveLength(5);

  // A result whose entry was refused before.
  const lost = { 'sheet.lost.formula': ':a:', 'sheet.lost.value': 9 };
  write('anna', pathOf(id), { ...lost, 'sheet.a': { value: 8 }, _changeUserId: 'anna' });
  const { sheet } = await getCharacter(id);
  expect(sheet).toMatchObject({ a: { value: 8 } });
  expect(sheet).not.toHaveProperty('lost');
});

test('players cannot touch what is locked, and its formulas go on', async () => {
  const locked = { locked: true };
  await setTemplate([number('xp', locked), number('level', locked), number('note'), number('gold')]);
  const id = await create();
  const save = (uid: string, data: Data) => write(uid, pathOf(id), { ...data, _changeUserId: uid });
  save('gm', { 'sheet.xp': { value: 100 }, 'sheet.level': { formula: ':xp: / 100 + :note:', value: 1 } });
  const { sheet } = await getCharacter(id);
  const attempts: Data[] = [
    { 'sheet.xp': { value: 900 } },
    { 'sheet.xp.value': 900 },
    { 'sheet.xp.default': true },
    { 'sheet.xp': erase },
    { 'sheet.level.value': 1 },
    { sheet: { note: { value: 1 } } },
    { sheet: erase },
  ];
  for (const attempt of attempts) {
    expect(() => save('anna', attempt), JSON.stringify(attempt)).toThrow('permissions');
  }
  expect((await getCharacter(id)).sheet).toEqual(sheet);
  save('anna', { 'sheet.note': { value: 2 } });
  expect((await getCharacter(id)).sheet).toMatchObject({ xp: { value: 100 }, level: { value: 3 } });
  expect(() => save('ben', { 'sheet.note': { value: 3 } })).toThrow('permissions');
});

test('the log tells of made and lost things, and not of their order', async () => {
  const id = await create();
  const save = (data: Data) => write('anna', pathOf(id), { ...data, _changeUserId: 'anna' });
  const rope = { id: 'r', name: 'Rope', quantity: 1 };
  save({ 'inventory.r': rope, inventoryOrder: ['r'] });
  save({ inventoryOrder: [] });
  save({ 'inventory.r': erase });
  expect(await getLog(id)).toMatchObject([
    { changedFields: ['inventory', 'r'], old: {}, new: { inventory: { r: { ...rope, created: true } } } },
    { old: { inventory: { r: rope } }, new: { inventory: { r: { ...rope, removed: true } } } },
  ]);
  await run('anna', 'MEMBER_LEAVE', { campaignId });
  expect((await getLog(id)).at(-1)).toMatchObject({
    userId: 'anna',
    changedFields: ['players'],
    new: { players: {} },
  });
});
