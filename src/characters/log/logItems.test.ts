/*
 * Checks which rows `getLoggedChanges` makes of a fixed list of changes, read once with the right
 * to see hidden properties and once without. `read` flattens the result to keys and "element type"
 * strings, so both the order and the choice of rows are compared.
 */
import { expect, test } from 'vitest';
import type { CharacterChange } from '../../core/records';
import { getLoggedChanges } from './logItems';

const change = (key: string, changedFields: string[], more: Partial<CharacterChange> = {}) =>
  ({ key, changedFields, ...more }) as CharacterChange;
const item = (id: string, hidden?: boolean) => ({ id, type: 'text', label: id, hidden }) as const;

/**
 * `curse` was hidden when it changed, `oath` only in the template that `read` passes. `order`
 * touches nothing that gets a row, and `picture` has no `new`, so its types come from the field
 * names alone.
 */
const CHANGES = [
  change('both', ['name', 'color', 'sheet', 'hp', 'curse', 'inventory', 'rope'], {
    new: { sheet: { hp: { value: 3 }, curse: { value: 'x' } }, inventory: { rope: { name: 'Rope' } } },
    sheetTemplateMap: { hp: item('hp'), curse: item('curse', true) },
  }),
  change('order', ['inventoryOrder', '_savedAt']),
  change('secret', ['sheet', 'curse'], {
    new: { sheet: {} },
    sheetTemplateMap: { curse: item('curse', true) },
  }),
  change('hidden since', ['sheet', 'oath'], { new: { sheet: {} }, sheetTemplateMap: { oath: item('oath') } }),
  change('removed', ['inventory', 'rope'], { new: { inventory: { rope: { removed: true } } } }),
  change('picture', ['avatarUrl', 'players']),
];
const read = (canViewHidden: boolean) =>
  getLoggedChanges(CHANGES, [item('oath', true)], canViewHidden).map(({ change: { key }, items }) => [
    key,
    ...items.map(({ element, type }) => `${element} ${type}`),
  ]);

/**
 * These hold no sheet field, so both readings share them.
 */
const OPEN = [
  ['removed', 'rope INVENTORY'],
  ['picture', 'avatarUrl AVATAR', 'players PLAYERS'],
];

test('the log has a row for each thing that changed, in its order', () => {
  expect(read(true)).toEqual([
    ['both', 'name NAME', 'color COLOR', 'hp SHEET_FIELD', 'curse SHEET_FIELD', 'rope INVENTORY'],
    ['secret', 'curse SHEET_FIELD'],
    ['hidden since', 'oath SHEET_FIELD'],
    ...OPEN,
  ]);
});

test('what is or was hidden of a sheet stays so in its log', () => {
  // `both` loses just its `curse` row. `secret` and `hidden since` have no row left and drop out
  // whole.
  expect(read(false)).toEqual([
    ['both', 'name NAME', 'color COLOR', 'hp SHEET_FIELD', 'rope INVENTORY'],
    ...OPEN,
  ]);
});
