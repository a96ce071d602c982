/*
 * Checks the way from an edited sheet to what is saved: formulas are settled first, then the patch
 * is taken from the difference to the sheet before. Which dice may fall again is up to the
 * callback given to `settleSheet`. Defaults come in by a merge or by a roll for one character.
 */
import { expect, test } from 'vitest';
import { applyDefaults, getSheetPatch } from './changes';
import { rollDefault, settleSheet } from './recalculation';
import type { SheetTemplateItem } from './records';

const items: SheetTemplateItem[] = ['a', 'b', 'c'].map(id => ({ id, label: id, type: 'number' }));

test('a save writes what was edited, of the rest only what formulas gave, and nothing that is locked', () => {
  const before = {
    a: { value: 1 },
    b: { formula: ':a: * 2', value: 2 },
    c: { formula: ':a: * 3', value: 3, default: true },
  };
  const after = settleSheet(items, { ...before, a: { value: 5 } }, {}, () => true);
  // With `a` at 5, `b` becomes 10 and `c` 15. Only `a` is written whole, so the `default` flag of
  // `c` stays out of the patch.
  expect(getSheetPatch(before, after, ['a'])).toEqual({
    'sheet.a': { value: 5 },
    ...{ 'sheet.b.formula': ':a: * 2', 'sheet.b.value': 10 },
    ...{ 'sheet.c.formula': ':a: * 3', 'sheet.c.value': 15 },
  });
  expect(Object.keys(getSheetPatch(before, after, ['a'], ['b', 'c']))).toEqual(['sheet.a']);
  // Being edited is not enough: an entry equal to the old one is filtered out first.
  expect(getSheetPatch(before, before, ['a'])).toEqual({});
});

test('dice fall once, and what depends on them fits; what somebody has seen fall stays', () => {
  // The dice give 1001 to 2000, so the stored 7 shows whether a roll was kept.
  const sheet = { a: { formula: '1d1000 + 1000', value: 7 }, b: { formula: ':a: + 1' } };
  const rolled = settleSheet(items, sheet, {}, () => false);
  expect(rolled.a?.value).toBeGreaterThan(1000);
  expect(rolled.b?.value).toBe(Number(rolled.a?.value) + 1);
  expect(settleSheet(items, sheet, {}, () => true)).toMatchObject({ a: { value: 7 }, b: { value: 8 } });
});

test('dice are rolled for what the sheet has become, also where their formula had failed', () => {
  const sheet = {
    a: { value: 5 },
    b: { formula: ':a: * 2', value: 0 },
    c: { formula: '1d1 + :b:', value: 1 },
  };
  expect(settleSheet(items, sheet, {}, () => false)).toMatchObject({ c: { value: 11 } });
  // An error does not count as a fallen roll, so it gives way although the callback keeps
  // everything: 1 + 5 * 2 = 11.
  const failed = { ...sheet, c: { ...sheet.c, value: '[error]' } };
  expect(settleSheet(items, failed, {}, () => true)).toMatchObject({ c: { value: 11 } });
});

test('a character that goes back to the default rolls it, once', () => {
  const luck = { ...items[0]!, defaultValue: { formula: '1d1000 + 1000', value: 7 } };
  const sheet = { b: { formula: '1d1000 + 1000', value: 8 } };
  const rolled = rollDefault([luck, ...items.slice(1)], luck, sheet);
  expect(rolled?.value).toBeGreaterThan(1000);
  expect(settleSheet(items, { ...sheet, a: rolled }, {}, () => true).a).toEqual(rolled);
});

test('defaults reach entries that are missing or follow them, and no others', () => {
  const [a, b, c] = items as [SheetTemplateItem, SheetTemplateItem, SheetTemplateItem];
  const template = [{ ...a, defaultValue: { value: 1 } }, { ...b, defaultValue: { value: 2 } }, c];
  // `a` has left its default, `c` has none in the template and loses only the flag, and `gone` is
  // no field of the template.
  const sheet = { a: { value: 9, default: false }, c: { value: 3, default: true }, gone: { value: 4 } };
  expect(applyDefaults(template, sheet)).toEqual({
    a: { value: 9, default: false },
    b: { value: 2, default: true },
    c: { value: 3 },
    gone: { value: 4 },
  });
});
