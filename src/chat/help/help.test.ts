import { expect, test } from 'vitest';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import texts from '../../i18n/en/client.json';
import { diceFunctions } from '../../messaging/dice/functions';
import { processRoll, rollResult } from '../../messaging/dice/rollMarkup';
import { prepareText, unescapeText } from '../../messaging/text/escaping';
import { processAttributes } from '../../messaging/text/substitution';
import { DICE_SECTIONS } from './diceSections';

const taught = [...JSON.stringify(texts.diceSpecification).matchAll(/<code>(.*?)<\/code>/g)]
  .map(([, code = '']) => unescapeText(code))
  // A whole roll, and not one that has fallen or one between its slashes.
  .filter(code => /\dd\d|^d\d|dF/.test(code) && !/\[|\/\/|:/.test(code));
const tests = DICE_SECTIONS.map(section => section.test ?? '1');
const entries = DICE_SECTIONS.flatMap(({ blocks }) => blocks.flat());
const formulas = entries.flatMap(entry => (typeof entry === 'string' ? [] : entry.formula));

test('every example of the dice specification can be rolled', () => {
  const examples = [...taught, ...tests, ...formulas];
  expect(examples.length).toBeGreaterThan(30);
  expect(examples.filter(example => rollResult(example, true) === '[error]')).toEqual([]);
});

test('every dice function stands in a section', () => {
  expect(Object.keys(diceFunctions).filter(name => !entries.some(entry => entry === name))).toEqual([]);
});

test('the messages of the syntax help are rolled and filled in', () => {
  const { inlineExample3, sheetFieldsExample } = texts.help.chat;
  const sent = processRoll(prepareText(inlineExample3));
  expect(sent.match(/<diceRes>\d+<\/diceRes>/g)).toHaveLength(2);
  const strength = { id: 's', ref: 'str', type: CHARACTER_SHEET_FIELD_TYPES.NUMBER, label: 'Strength' };
  expect(processAttributes(sheetFieldsExample, [strength], { s: { value: 14 } })).toBe('My strength is 14');
});
