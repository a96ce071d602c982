/*
 * Tests how sheets follow their campaign's template, and which templates are refused. All tests
 * share one campaign and replace its template in turn, so each sets what it needs before it looks
 * at a sheet. Characters are made through the real operation, and changes are judged by the stored
 * record and its log.
 */
import { afterAll, expect, test } from 'vitest';
import { number, openTestCharacters } from './testCharacters';

const people = await openTestCharacters();
afterAll(() => people.close());
const { campaignId, cloud, create, getCharacter, getLog, pathOf, setTemplate, write } = people;

const NOT_ALLOWED = expect.objectContaining({ message: 'zund/notAllowed' });

test('sheets follow the defaults of their template until somebody edits them', async () => {
  await setTemplate([
    number('str', { defaultValue: { value: 10, formula: '10' } }),
    number('luck', { defaultValue: { value: 999, formula: '1d6' } }),
    number('hit', { defaultValue: { value: 10, formula: ':str: + :luck:' } }),
  ]);
  const id = await create();
  const { sheet } = (await getCharacter(id)) as { sheet: Record<string, { value: number }> };
  // The default 999 can't come from 1d6, so a value of 6 or less shows that the dice were rolled.
  const luck = sheet.luck?.value ?? 0;
  expect(luck).toBeLessThanOrEqual(6);
  expect(sheet.hit?.value).toBe(10 + luck);

  // With default: false the entry counts as edited, so the new default of 8 must not replace 14.
  write('anna', pathOf(id), { 'sheet.str': { value: 14, default: false }, _changeUserId: 'anna' });
  await setTemplate([
    number('str', { defaultValue: { value: 8 } }),
    number('luck', { defaultValue: { value: 999, formula: '1d6' }, label: 'fate', ref: 'luck' }),
    number('hit'),
    number('new', { defaultValue: { formula: ':hit: * 2' } }),
  ]);
  // luck keeps its roll, as its formula is the same under a new label. hit has no default any more
  // but keeps its formula, now 14 + luck. new doubles that: with a roll of 3, hit is 17 and new is
  // 34.
  expect((await getCharacter(id)).sheet).toEqual({
    str: { value: 14, default: false },
    luck: { value: luck, formula: '1d6', default: true },
    hit: { value: 14 + luck, formula: ':str: + :luck:' },
    new: { value: 28 + luck * 2, formula: ':hit: * 2', default: true },
  });
  const log = await getLog(id);
  // hit stands in Anna's entry because her new str changed its result. The template's change has
  // no user and names only the entry it added.
  expect(log.map(({ userId, changedFields }) => [userId, changedFields])).toEqual([
    ['anna', ['sheet', 'str', 'hit']],
    [undefined, ['sheet', 'new']],
  ]);
  expect((await getCharacter(id))._changeUserId).toBeUndefined();
});

test('a template that cannot be used is refused by the places of its faults', async () => {
  await expect(setTemplate([number('a')], 'anna')).rejects.toEqual(NOT_ALLOWED);
  await expect(setTemplate([number('a')], 'eve')).rejects.toEqual(NOT_ALLOWED);
  // The first item is fine and serves as the rival for the third, which has the same id. Every
  // fault is gathered into one message, not just the first.
  const faulty = [number('a'), number('b', { label: 'x'.repeat(21) }), number('a'), { id: 'a.b' }];
  await expect(setTemplate(faulty)).rejects.toMatchObject({
    code: 'invalid-argument',
    message: '[1]: label can have 20 characters at most.; [2]: the id is taken.; [3]: id must be an id.',
  });
});

test('a template is as large as a person would make it, or no larger than it was', async () => {
  // The descriptions alone make 400 times 240, or 96,000 characters, while the count stays below
  // the 500 items a list may have.
  const describe = (items: number) =>
    Array.from({ length: items }, (_, i) => number(`n${i}`, { description: 'x'.repeat(240) }));
  const tooLarge = describe(400);
  await expect(setTemplate(tooLarge)).rejects.toMatchObject({ message: 'zund/maxLimitReached' });
  // Written past the operation, as it would refuse this size.
  await cloud.transaction(async ({ update }) =>
    update(`campaigns/${campaignId}/sheetTemplates/${campaignId}`, { sheetTemplate: tooLarge }),
  );
  // Turned round, the template differs but is no larger than the stored one, so it passes. One
  // more item makes it larger, and it is refused.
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
  // Each formula takes in 4000 characters three times, 12,000 in all, and 220 of them come to 2.64
  // million.
  const costly = Array.from({ length: 220 }, (_, i) =>
    number(`n${i}`, { defaultValue: { formula: ':notes::notes::notes:' } }),
  );
  await setTemplate([...cheap, notes, ...costly]);
  // b was 3 + 1 = 4 before the costly template and must still be; the match leaves other entries
  // open.
  expect((await getCharacter(id)).sheet).toMatchObject({ b: { value: 4 } });
});
