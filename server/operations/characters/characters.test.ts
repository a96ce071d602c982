import { afterAll, expect, test } from 'vitest';
import { type Data, erase } from '../cloud';
import { testPicture } from '../pictures/testPicture';
import { number, openTestCharacters } from './testCharacters';

const people = await openTestCharacters();
afterAll(() => people.close());
const { campaignId, cloud, create, getCharacter, getLog, pathOf, run, setTemplate, write } = people;

const NOT_ALLOWED = expect.objectContaining({ message: 'zund/notAllowed' });
const getSummary = async (id: string) =>
  ((await cloud.get(`campaigns/${campaignId}`))?.characters as Data | undefined)?.[id];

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
