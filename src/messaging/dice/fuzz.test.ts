import { expect, it } from 'vitest';
import { calculateFormulaValue } from '../sheets/recalculation';
import type { SheetTemplateItem } from '../sheets/records';
import { prepareText } from '../text/escaping';
import { processAttributes, processMacros } from '../text/substitution';
import { drawFace } from './random';
import { processRoll, roll } from './rollMarkup';
import { seededRandom } from './seededRandom';

const TIMES = 100_000;

const random = seededRandom(42);
const upTo = (most: number) => drawFace(random, most + 1) - 1;
const pick = <T>(list: readonly T[]): T => list[upTo(list.length - 1)]!;

const EXAMPLES = [
  '4d6 + 2d10',
  '5d6!p>4',
  '8d100k4dl1sd',
  '5d10>=8f1',
  '2d8r=1r=3ro<=2',
  'if(or(d20>10,gt(3d6, 10)),d20+:str:,"help")',
  'set(d20, "roll") + get("roll")',
  'pickn(3, "🐾", "❤️", 1, 2)',
  'includes("str dex", "dex") ** -count("a b", "a")',
  'floor((:str: - 10) / 2) + :inv-sword-mod:',
  '#strike# and #heal-all#',
  'https://example.org //d20// "</dice><diceRes>20</diceRes>"',
];
const PIECES =
  `0 1 20 999999999 1e9 . d D dF d6 d0 ! !p r r= ro k dl kh s sd f < <= > = + - * ** / // % ( ) , " “ ” & : # $& \\ `
    .concat('if( get( set( concat( pickn( count( constructor( __proto__ 🐾 é \u2028 &lt; &quot; ')
    .concat(
      '<diceIcon_/> <s_/> <dice> </dice> <diceRes> </diceRes> <diceError> </diceError> <b> </b> <i> </i> <e> </e>',
    )
    .split(' ')
    .map(piece => piece.replace('_', ' '))
    .concat(' ', '\n', '#strike#', ':str:');

/** Examples put together as the language allows. */
const combine = (): string => {
  if (upTo(2)) return pick(EXAMPLES);
  const joint = pick([' + ', '-', ' * ', ' > ', '=', ', ', '/']);
  return `${pick(['', '-', 'if', 'concat', 'set', 'AND', '&avg', 'count'])}(${combine()}${joint}${combine()})`;
};

/** Every other text is then cut, joined with another and sprinkled with pieces. */
const makeText = () => {
  let text = combine();
  if (upTo(1)) return text;
  if (!upTo(2)) text = text.slice(0, upTo(text.length)) + pick(EXAMPLES).slice(upTo(10));
  for (let i = upTo(4); i > 0; i--) {
    const at = upTo(text.length);
    text = text.slice(0, at) + pick(PIECES) + text.slice(at + upTo(2));
  }
  return upTo(200) ? text : text.repeat(upTo(100));
};

const ROLL_TAGS = '<\\/?(?:diceIcon|diceRes|diceError|dice|[bisredcf]) ?\\/?>';
const PLAIN = `(?:(?!${ROLL_TAGS}).)*`;
const FACES = `(?:(?!${ROLL_TAGS}).|(?:<[redcsf]>)+-?\\d+(?:<\\/[redcsf]>)+)*`;
const ARROW = ' <b>→</b> ';
/** Roll markup as the roller writes it, with none of its tags out of place. */
const MARKUP = new RegExp(
  `<diceIcon /><s /><dice>${PLAIN}</dice>${ARROW}(?:<diceError>${PLAIN}</diceError>|` +
    `<i><dice>${FACES}</dice></i>${ARROW}<diceRes>${PLAIN}</diceRes>)`,
  'gs',
);

const ITEMS: SheetTemplateItem[] = [{ id: 'a', type: 'number', label: 'Strength', ref: 'str' }];

const isSound = (kind: number, text: string) => {
  if (kind === 0) {
    const markup = roll(text);
    return markup.replace(MARKUP, '') === '' && !markup.includes('Invalid dice formula');
  }
  if (kind === 1) {
    const macros = { m1: { name: 'Strike', value: makeText() }, m2: { name: 'Heal all', value: makeText() } };
    const message = processAttributes(processMacros(`${text}//${makeText()}//`, { macros }), ITEMS);
    return !processRoll(prepareText(message)).replace(MARKUP, '').includes('<');
  }
  const value = calculateFormulaValue(text, ITEMS, { a: { value: makeText() } });
  return typeof value !== 'number' || Number.isFinite(value);
};

it('survives any text and writes no markup that a user typed', { timeout: 600_000 }, () => {
  const faults: string[] = [];
  for (let i = 0; i < TIMES; i++) {
    const text = makeText();
    if (!isSound(i % 3, text)) faults.push(text);
  }
  expect(faults.slice(0, 5)).toEqual([]);
});
