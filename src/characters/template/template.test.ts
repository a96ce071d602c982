import { expect, test } from 'vitest';
import type { SheetTemplateItem } from '../../core/records';
import {
  deleteFormControlProps,
  formatRef,
  putItem,
  recalculateDefaults,
  removeItem,
  toPropertyValues,
} from './items';
import { nameItems } from './saveError';
import { changeItems, changeWithLoss, EMPTY, followStored, takeBack } from './workingCopy';

/** "A: x y" is a section with two fields. */
const build = (text: string): SheetTemplateItem[] =>
  text.split(' ').flatMap(word => {
    if (!word) return [];
    const [id = '', label = id] = word.replace(':', '').split('=');
    return [{ id, label, type: word.includes(':') ? 'section' : 'number' }];
  });
const print = (items: readonly SheetTemplateItem[]) =>
  items
    .map(({ id, label, type }) => id + (type === 'section' ? ':' : '') + (label === id ? '' : `=${label}`))
    .join(' ');

test('what is not saved survives the save of another game master', () => {
  const cases: [base: string, mine: string, theirs: string, merged: string][] = [
    ['A: x y', 'A: x=mine y', 'A: x y=theirs', 'A: x=mine y=theirs'],
    ['A: x y', 'A: x y new', 'A: x other y', 'A: x other y new'],
    ['A: x y', 'A: y x', 'A: x other y', 'A: y x other'],
    ['A: x y', 'A: x', 'A: x y=theirs', 'A: x'],
    ['A: x y', 'A: x=mine y', 'A: y', 'A: x=mine y'],
    ['A: x y', 'A: x y', 'A: y', 'A: y'],
    ['A: x', '', 'A: x B:', 'B:'],
    ['', 'A: x', 'B: y', 'A: x B: y'],
  ];
  for (const [base, mine, theirs, merged] of cases) {
    const copy = changeItems(followStored(EMPTY, build(base)), build(mine));
    expect([base, mine, theirs, print(followStored(copy, build(theirs)).items)]).toEqual([
      ...[base, mine, theirs, merged],
    ]);
  }
});

test('what one press took away comes back, without undoing what followed', () => {
  let copy = followStored(EMPTY, build('A: x y B: z'));
  copy = changeWithLoss(copy, removeItem(copy.items, 'A'));
  expect(print(copy.items)).toBe('B: z');
  copy = changeItems(copy, build('B: z=late'));
  copy = changeWithLoss(copy, build('E: e'));
  copy = followStored(copy, build('A: x y B: z other'));
  copy = takeBack(copy);
  expect(print(copy.items)).toBe('B: z=late other');
  copy = takeBack(copy);
  expect(print(copy.items)).toBe('A: x y B: z=late other');
  expect(copy.losses).toEqual([]);
});

test('items are found by their ids, wherever they have moved', () => {
  const items = build('A: x y B: z');
  const [fresh] = build('new') as [SheetTemplateItem];
  expect(print(putItem(items, { ...fresh, id: 'x' }, { place: 4 }))).toBe('A: x=new y B: z');
  expect(print(putItem(items, fresh, { place: 1, previousId: 'y' }))).toBe('A: x y new B: z');
  expect(print(putItem(items, fresh, { place: 9, previousId: 'gone' }))).toBe('A: x y B: z new');
  expect(print(removeItem(items, 'gone'))).toBe('A: x y B: z');
});

test('a field is stored without what only its form knows', () => {
  const formula = { formula: '1 + 1', value: 2 };
  const item: SheetTemplateItem = { id: 'a', label: 'A', type: 'number', defaultValue: formula };
  const values = toPropertyValues(item);
  expect(deleteFormControlProps(values)).toEqual(item);
  expect(deleteFormControlProps({ ...values, type: 'text area' }).defaultValue).toEqual({ value: 2 });
  expect(deleteFormControlProps({ ...values, useDefaultValues: false })).toEqual({
    id: 'a',
    label: 'A',
    type: 'number',
  });
  expect(formatRef('My  Ref--2')).toBe('my--ref-2');
  const reader: SheetTemplateItem = { ...item, id: 'b', label: 'B', defaultValue: { formula: ':a: * 2' } };
  expect(recalculateDefaults([item, reader])[1]?.defaultValue).toEqual({ formula: ':a: * 2', value: 4 });
});

test('what the server refuses is told by the names of the fields', () => {
  const message = '[1]: label is too long; [7]: is [0] odd; nothing';
  expect(nameItems(message, build('A: x=Strength'))).toBe(
    'Strength: label is too long; [7]: is [0] odd; nothing',
  );
});
