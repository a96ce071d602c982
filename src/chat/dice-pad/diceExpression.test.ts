import { expect, test } from 'vitest';
import { checkCanRoll, EMPTY_EXPRESSION, pressKey, typeKey, writeExpression } from './diceExpression';

const press = (keys: string) => writeExpression(keys.split(' ').reduce(pressKey, EMPTY_EXPRESSION));

test.each([
  ['d6 d6 d6', '3d6'],
  ['d100 d100', '2d100'],
  ['dF dF', '2dF'],
  ['d6 d8', 'd6 + d8'],
  ['2 d6 + 3', '2d6 + 3'],
  ['2 d6 5', '2d6 + 5'],
  ['1 2', '12'],
  ['+ -', '-'],
  ['- d6', '- d6'],
  // A die of one's own
  ['d d', '2d'],
  ['d 2 0', 'd20'],
  ['3 d 7', '3d7'],
  ['d 1 2 d6', 'd12 + d6'],
  ['d 1 2 d12', '2d12'],
  ['3 d6 d', '3d6 + d'],
  ['d 1 del 2', 'd + 2'],
  ['d 1 + 2 3', 'd1 + 23'],
  // Taking back
  ['del', ''],
  ['3 d6 del', '3'],
  ['d6 del', ''],
  ['1 2 del', '1'],
  ['2 d6 5 del', '2d6 +'],
  ['2 d6 + del', '2d6'],
  ['2 d6 AC', ''],
])('%s gives "%s"', (keys, text) => {
  expect(press(keys)).toBe(text);
});

test('what is unfinished or beyond the limits cannot be rolled', () => {
  const texts = [
    '',
    'd',
    '3d6 + d',
    '2d6 +',
    '-',
    'd0',
    'd1001',
    '999d6',
    '5',
    '- d6',
    '2dF',
    '3d6 + 2',
    'd100',
  ];
  expect(texts.filter(checkCanRoll)).toEqual(['5', '- d6', '2dF', '3d6 + 2', 'd100']);
});

test.each([
  ['2d6+3', '2d6 + 3'],
  ['d%', 'd100'],
  ['4dF', '4dF'],
  ['2d% - D20', '2d100 - d20'],
  ['2x(d)6', '2d6'],
])('typing %s gives "%s"', (typed, text) => {
  const typeNext = (held: typeof EMPTY_EXPRESSION, key: string) => typeKey(held, key) ?? held;
  expect(writeExpression([...typed].reduce(typeNext, EMPTY_EXPRESSION))).toBe(text);
});
