/*
 * Runs the text helpers on literal strings and compares exact results, with no storage, mocks or
 * rendering between. Escaping, tag stripping and cutting are checked first, then the word
 * splitting on which the names of macros and references rest. The last two groups build small
 * records and send a text through the repeated substitution, where a value may bring in further
 * commands.
 */
import { describe, expect, it } from 'vitest';
import type { SheetTemplateItem } from '../sheets/records';
import {
  limitText,
  prepareText,
  stripHtml,
  stripHtmlAndUnescape,
  stripSurroundingHtml,
  unescapeText,
} from './escaping';
import { haveAttributes, haveMacros, haveRolls } from './markers';
import { processAttributes, processMacros } from './substitution';
import { kebabCase, lowerCaseWords } from './words';

it('escapes a text for storage and back', () => {
  const text = `Tom & "Ann" <b>don't</b> &lt;`;
  expect(prepareText(`  ${text}\n`)).toBe('Tom &amp; &quot;Ann&quot; &lt;b&gt;don&#39;t&lt;/b&gt; &amp;lt;');
  // The "&lt;" that the user typed is stored as "&amp;lt;". Unescaping goes over the text once, so
  // it ends at "&lt;" and not at "<".
  expect(unescapeText(prepareText(text))).toBe(text);
  expect(prepareText(undefined)).toBe('');
});

it('strips tags', () => {
  expect(stripHtml('a <b\n>c</b> 1 < 2')).toBe('a c 1 < 2');
  expect(stripHtml('<dice>d100<=45</dice> <i><dice>[<s>7</s>] <= 45</dice></i>')).toBe('d100<=45 [7] <= 45');
  // After "<d" comes a 6, neither a blank nor the end of a tag, so "<d6, d20>" is kept as a
  // comparison.
  expect(stripHtml('<dice>or(d20<d6, d20>18)</dice><br/>')).toBe('or(d20<d6, d20>18)');
  expect(stripSurroundingHtml('<diceIcon />')).toBe('');
  expect(stripSurroundingHtml('<e><c>6</c></e>')).toBe('<c>6</c>');
  // Unescaping comes first: "&lt;b&gt;" becomes a real tag and is then stripped.
  expect(stripHtmlAndUnescape('&lt;b&gt;a &amp; b')).toBe('a & b');
});

it('limits a text', () => {
  expect(limitText('abcdefghij', 7)).toBe('abcdefg...');
  // Each die takes two UTF-16 units. A cut at 3 leaves one die and half of the next, and that half
  // is dropped.
  expect(limitText('🎲🎲🎲', 3)).toBe('🎲...');
  expect(limitText(1234567, 7)).toBe('1234567');
  // A maximum of 0 means no limit.
  expect(limitText('abc', 0)).toBe('abc');
});

it('splits words', () => {
  expect(['Fire Ball', 'fireBall', 'fire_ball', 'HP Max', 'd20', "L'Épée"].map(kebabCase)).toEqual([
    'fire-ball',
    'fire-ball',
    'fire-ball',
    'hp-max',
    'd-20',
    'l-epee',
  ]);
  expect(['Str-Dex', '3d6', 'Огненный Шар'].map(lowerCaseWords)).toEqual([
    'str dex',
    '3 d 6',
    'огненный шар',
  ]);
});

// The second round guards against patterns with the flag "g" that remember their last place: with
// `test` the same call could give another answer.
it('tells again and again what a text holds', () => {
  for (let i = 0; i < 2; i++) {
    expect([haveMacros('#a#'), haveAttributes('12:30:'), haveRolls('//d6//')]).toEqual([true, true, true]);
    expect([haveMacros('# a#'), haveAttributes(''), haveRolls('http://a.b, http://c.d')]).toEqual([
      false,
      false,
      false,
    ]);
  }
});

describe('macros', () => {
  const macros = (...list: [string, string | null][]) => ({
    macros: Object.fromEntries(list.map(([name, value], i) => [`id${i}`, { name, value }])),
  });

  // An empty value replaces its command, while null leaves it standing. "#loop#" gains one plus
  // sign in each of the five passes. "$&" must arrive literally, which a replacement string would
  // not allow.
  it.each([
    ['#fire-ball#', 'private'],
    ['#Fire-Ball# #none# #unset#', '#Fire-Ball# #none# #unset#'],
    ['a#empty#b', 'ab'],
    ['#outer#', '//d6 + 1//'],
    ['#money#', 'costs $& and $1'],
    ['#loop#', '+++++#loop#'],
  ])('%s', (text, result) => {
    // "Fire Ball" and the user's "fire-ball" both become "#fire-ball#"; the user's is set later
    // and wins.
    const campaign = macros(
      ['Fire Ball', 'public'],
      ['outer', '//d6 + #inner#//'],
      ['inner', '1'],
      ['unset', null],
    );
    const own = macros(
      ['fire-ball', 'private'],
      ['empty', ''],
      ['loop', '+#loop#'],
      ['money', 'costs $& and $1'],
    );
    expect(processMacros(text, campaign, own)).toBe(result);
  });

  // The first pass gives 900 characters. In the second each replacement adds 897, so 17 fit below
  // 16,384 and the text stops at 16,149.
  it('does not let a macro that calls itself fill the memory', () => {
    const text = processMacros('#a#', macros(['a', '#a#'.repeat(300)]));
    expect(text.length).toBeLessThan(20_000);
  });
});

describe('references', () => {
  // A `ref` hides the label, so ":strength:" is unknown. Sections get no reference, and "-mod"
  // exists only with `haveModifier`.
  const items: SheetTemplateItem[] = [
    { id: 's', type: 'section', label: 'Main' },
    { id: 'a', type: 'number', label: 'Strength', ref: 'str', haveModifier: true },
    { id: 'b', type: 'number', label: 'HP Max' },
    { id: 'constructor', type: 'number', label: 'Odd' },
  ];
  const sheet = { a: { value: 14, modifier: '' }, b: { value: ':str: + 1' } };
  const inventory = { x: { name: 'Long Sword', value: '1d8', quantity: 2 } };

  // ":hp-max:" first becomes ":str: + 1", then "14 + 1". The empty modifier is written as nothing,
  // while ":odd:" has no entry of its own in the sheet and gives 0.
  it.each([
    [':str:/:str-mod:/:strength:', '14//:strength:'],
    [':hp-max:, :hp-max-mod:, :main:', '14 + 1, :hp-max-mod:, :main:'],
    [':odd:', '0'],
    ['Hit://d20+:hp-max:// 2:1//:odd://', 'Hit://d20+14 + 1// 2:1//0//'],
    [':inv-long-sword-val:|:inv-long-sword-mod:|:inv-long-sword-qty:', '1d8||2'],
  ])('%s', (text, result) => {
    expect(processAttributes(text, items, sheet, inventory)).toBe(result);
  });

  // An empty template still counts as one, so the inventory's references are built even without a
  // sheet.
  it('replaces nothing without a template, and the inventory with an empty one', () => {
    expect(processAttributes(':inv-long-sword-qty:', undefined, sheet, inventory)).toBe(
      ':inv-long-sword-qty:',
    );
    expect(processAttributes(':inv-long-sword-qty:', [], undefined, inventory)).toBe('2');
  });
});
