/*
 * Checks the patches that saving or removing an item produces, without a database: the item
 * itself, the formulas that read the inventory, and the order list. The tests share one template
 * and one character and vary the permission, the sheet or the order.
 */
import { expect, test } from 'vitest';
import type { Character, SheetTemplate } from '../../core/records';
import { FieldValue } from '../../data/db/vocabulary';
import { getItemPatch, getItemRemoval } from './itemPatch';

const template = {
  key: 'c1',
  sheetTemplate: [
    { id: 'load', type: 'number', label: 'Load' },
    { id: 'worth', type: 'number', label: 'Worth', locked: true },
    { id: 'luck', type: 'number', label: 'Luck' },
  ],
  lockedIds: ['worth'],
} as SheetTemplate;
/**
 * The stored values fit one rope: 1 * 2 for load and 1 * 5 for worth. There is no inventoryOrder,
 * so the first save writes the whole list.
 */
const character = {
  key: 'vesper',
  sheet: {
    load: { formula: ':inv-rope-qty: * 2', value: 2 },
    worth: { formula: ':inv-rope-qty: * 5', value: 5 },
    luck: { value: 7 },
  },
  inventory: { r1: { id: 'r1', name: 'Rope', quantity: 1 } },
} as Character;
const player = { character, template, canEditLocked: false };

test('a thing is saved with what formulas make of it, and with nothing else of the sheet', () => {
  // Three ropes make load 3 * 2 = 6. Worth would change too but is locked for this player, and
  // luck has no formula, so both stay out.
  const rope = { name: 'Rope', quantity: 3 };
  expect(getItemPatch({ ...player, itemId: 'r1' }, rope)).toEqual({
    'inventory.r1': { ...rope, id: 'r1' },
    'sheet.load.formula': ':inv-rope-qty: * 2',
    'sheet.load.value': 6,
    inventoryOrder: ['r1'],
  });
  // With the permission, worth is written as well: 3 * 5 = 15.
  expect(getItemPatch({ ...player, itemId: 'r1', canEditLocked: true }, rope)).toMatchObject({
    'sheet.worth.value': 15,
  });
});

test('what hangs on a locked roll counts with the roll that everybody sees', () => {
  const items = [
    { id: 'fate', type: 'number', label: 'Fate', locked: true },
    { id: 'doom', type: 'number', label: 'Doom' },
  ] as const;
  // A fresh roll of fate would give at least 1001. Doom must use the stored 7 instead: 7 + 3 ropes
  // = 10.
  const sheet = {
    fate: { formula: '1d1000 + 1000', value: 7 },
    doom: { formula: ':fate: + :inv-rope-qty:', value: 8 },
  };
  const place = {
    ...{ character: { ...character, sheet }, itemId: 'r1', canEditLocked: false },
    template: { key: 'c1', sheetTemplate: [...items], lockedIds: ['fate'] },
  };
  expect(getItemPatch(place, { name: 'Rope', quantity: 3 })).toMatchObject({ 'sheet.doom.value': 10 });
});

test('the order takes new things at its end and lets removed ones go', () => {
  const ordered = { ...player, character: { ...character, inventoryOrder: ['r1'] } };
  const chalk = { name: 'Chalk', quantity: 1 };
  expect(getItemPatch({ ...ordered, itemId: 'c1' }, chalk)).toEqual({
    'inventory.c1': { ...chalk, id: 'c1' },
    inventoryOrder: FieldValue.arrayUnion('c1'),
  });
  // Nothing changes for the formulas and r1 is already stored, so the item is all that is written.
  expect(getItemPatch({ ...ordered, itemId: 'r1' }, { name: 'Rope', quantity: 1 })).toEqual({
    'inventory.r1': { id: 'r1', name: 'Rope', quantity: 1 },
  });
  expect(getItemRemoval({ ...ordered, itemId: 'r1' })).toMatchObject({
    'inventory.r1': FieldValue.delete(),
    inventoryOrder: FieldValue.arrayRemove('r1'),
  });
});
