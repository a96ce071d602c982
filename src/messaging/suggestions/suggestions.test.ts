import { describe, expect, it } from 'vitest';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { Translate } from '../../i18n';
import { checkInsideDiceExpression, getLastExpression, getLastWord, regexLastIndexOf } from './cursor';
import { getSuggestionsMap, type SuggestionSources } from './entries';
import { createSuggester, insertSuggestion } from './getSuggestions';
import { findUnfilled } from './unfilled';

const t = ((key: string) => key) as Translate;
const { SECTION, NUMBER } = CHARACTER_SHEET_FIELD_TYPES;
const sources: SuggestionSources = {
  sheetTemplate: {
    sheetTemplate: [
      { id: '0', type: SECTION, label: 'ATTRIBUTES' },
      { id: '1', type: NUMBER, label: 'Strength', ref: 'str', haveModifier: true },
      { id: '2', type: NUMBER, label: 'Strange Luck' },
      { id: '3', type: NUMBER, label: '' },
    ],
  },
  character: {
    sheet: { 1: { value: 16, modifier: 3 } },
    inventory: { a: { name: 'Silk Rope', value: 50, quantity: 2 } },
  },
  campaign: { macros: { a: { name: 'Fire Ball', value: 'public' }, b: { name: 'Heal', value: '//d8//' } } },
  userCampaign: { macros: { c: { name: 'fireBall', value: 'my own' } } },
};

/** The cursor stands at "|". */
const cut = (marked: string) => [marked.replace('|', ''), marked.indexOf('|')] as const;

const suggest = (marked: string, options?: SuggestionSources['options']) => {
  const [text, cursor] = cut(marked);
  const isInside = !!options?.editingDiceExpressions || checkInsideDiceExpression(text, cursor);
  const found = createSuggester(t, getSuggestionsMap(t, { ...sources, options }))(text, cursor, isInside);
  return found.map(({ key }) => key).join(' ');
};

describe('the text before the cursor', () => {
  it.each([
    ['roll :Str|', ':str', 'Str'],
    ['hi #atk# :|', ':', ':'],
    ['hello|', 'hello', 'hello'],
    ['//1d20+ab|cd', '/1d20+ab', 'ab'],
    ['//&ab|', '&ab', '&ab'],
    ['|abc', '', ''],
  ])('%s', (marked, expression, word) => {
    expect(getLastExpression(...cut(marked))).toBe(expression);
    expect(getLastWord(...cut(marked)).replace(/^:(?=Str)/, '')).toBe(word);
  });

  it('finds the last match that begins up to an end', () => {
    expect([undefined, 3, 0, -5].map(end => regexLastIndexOf('a-b-c', /-/, end))).toEqual([3, 3, -1, -1]);
    expect(regexLastIndexOf('XaXb', /x/i)).toBe(2);
  });

  it.each([
    ['//|1d20//', true],
    ['//1d20|//', true],
    ['//1d20//|', false],
    ['/|/1d20', false],
    ['//1d2|', true],
    ['a| //', true],
    ['//d20\n|a', false],
    ['http://a.b and| http://c.d', false],
    ['//if(1, "http://a", |2)//', true],
  ])('%s is inside an expression: %s', (marked, isInside) => {
    expect(checkInsideDiceExpression(...cut(marked))).toBe(isInside);
  });
});

describe('completions', () => {
  it.each([
    ['x :|', ':strange-luck: :str: :str-mod: :inv-silk-rope-val: :inv-silk-rope-mod: :inv-silk-rope-qty:'],
    ['x :STR|', ':strange-luck: :str: :str-mod:'],
    ['x :strángé|', ':strange-luck:'],
    ['roll :str:|', ':str:'],
    ['cast #|', '#heal# #fire-ball#'],
    ['cast #heal#|', '#heal#'],
    ['/|', '//'],
    ['d //|', ''],
    ['|', ''],
    ['hello |', ''],
    ['//1d20 + a|', '&and &avg &abs'],
    ['//&ab|', '&abs'],
    ['a|', ''],
  ])('%s', (marked, keys) => expect(suggest(marked)).toBe(keys));

  it('follow the options of their input', () => {
    expect(suggest('ro|', { editingDiceExpressions: true })).toBe('&round');
    expect(suggest('#|', { '#': { hidden: true } })).toBe('');
    expect(suggest(':|', { ':': { hidden: true } })).toBe('');
    expect(suggest('//ab|', { '&': { hidden: true } })).toBe('&abs');
  });

  it('hold the values of the chosen character, and the own macro in place of a public one', () => {
    const map = getSuggestionsMap(t, sources);
    expect([':str:', ':str-mod:', ':strange-luck:'].map(key => map.get(key)?.value)).toEqual([16, 3, '']);
    expect(map.get('#fire-ball#')).toMatchObject({
      value: 'my own',
      field: 'client:rolls.suggestionFields.private',
    });
    expect([...map.keys()].filter(key => key.startsWith(':inv'))).toHaveLength(3);
  });

  it.each([
    ['I use :str| now', ':str-mod:', 'I use :str-mod: | now'],
    ['//1d20 + a|', '&avg', '//1d20 + avg(|'],
    ['//&a|', '&abs', '//abs(|'],
    ['hit :str:|', ':str:', 'hit :str: |'],
  ])('%s and %s give %s', (marked, key, expected) => {
    const entry = getSuggestionsMap(t, sources).get(key);
    const { text, cursor } = insertSuggestion(...cut(marked), entry!);
    expect(`${text.slice(0, cursor)}|${text.slice(cursor)}`).toBe(expected);
  });
});

it.each([
  ['I have :str: and luck', ':str:', undefined],
  ['// d20 + :str-mod: //', ':str-mod:', undefined],
  ['A smile :p: // d20 + :inv-silk-rope-val: //', ':inv-silk-rope-val:', undefined],
  ['// d20 + :strength: // :str:', ':str:', ':strength:'],
  ['#gone# // d20 + #gone# //', '#gone#', '#gone#'],
  ['#gone# :strength: // d20 //', undefined, undefined],
  ['// d20 + :inv-silk-rope-mod: //', ':inv-silk-rope-mod:', ':inv-silk-rope-mod:'],
  ['// d20:inv-silk-rope-mod: + :inv-silk-rope-qty: //', ':inv-silk-rope-mod:', undefined],
])('what has no value in "%s"', (text, forPerson, forCharacter) => {
  const known = getSuggestionsMap(t, sources);
  expect([findUnfilled(text, known, false), findUnfilled(text, known, true)]).toEqual([
    forPerson,
    forCharacter,
  ]);
});
