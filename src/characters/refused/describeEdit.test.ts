/*
 * Runs `describeEdit` on one write that mixes typed entries, formula results, a removal and other
 * fields.
 */
import { expect, test } from 'vitest';
import { FieldValue } from '../../data/db/vocabulary';
import { describeEdit } from './describeEdit';

test('a refused edit gives back what was typed, and not what formulas made of it', () => {
  const items = [{ id: 'story', type: 'text area', label: 'Story' }] as const;
  const data = {
    'sheet.story': { value: 'She never came home.', default: false },
    'sheet.gone': { formula: ':str: + 1', value: 4, modifier: 0 },
    'sheet.load.formula': ':inv-rope-qty:',
    'sheet.load.value': 3,
    'inventory.r1': { id: 'r1', name: 'Rope', quantity: 3, description: 'Wet' },
    'inventory.r2': FieldValue.delete(),
    inventoryOrder: ['r1'],
    _changeUserId: 'mira',
  };
  // `gone` has no template item, hence no label; its formula wins over the value 4, and the
  // modifier 0 is kept.
  expect(describeEdit(data, items)).toEqual(['Story: She never came home.', ':str: + 1, 0', 'Rope: 3, Wet']);
});
