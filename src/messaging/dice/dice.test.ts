import { describe, expect, it } from 'vitest';
import { Dice } from './Dice';
import { diceOptions, diceRoller, functionRegistry } from './diceRoller';
import { seededRandom } from './seededRandom';

/** A roller whose dice fall as told. */
const rig = (...faces: number[]) =>
  new Dice(functionRegistry, diceOptions, () => {
    const face = faces.shift();
    if (face === undefined) throw new Error('more dice were rolled than foreseen');
    return face - 1;
  });

const messages = (expression: string, faces: number[] = []) =>
  rig(...faces)
    .roll(expression)
    .errors.map(error => error.message);

describe('arithmetic and texts', () => {
  it.each<[string, number | string]>([
    ['ceil(3/2)', 2],
    ['2 + 3 * 4 - 10 % 4 / 2', 13],
    ['2 ** 3 ** 2', 512],
    ['-2 ** 2', 4],
    ['2 * -1.5', -3],
    ['4--1', 5],
    ['- (+2) + (-2)', -4],
    ['.5 + 1e-7 * 0', 0.5],
    ['round(2.5) + ROUND(-2.5)', 1],
    ['-0 * 1', 0],
    ['"❤️ with, ( any \'sign"', "❤️ with, ( any 'sign"],
    ['concat(“curly”, 1.50)', 'curly1.5'],
    ['concat(«да», „ja“)', 'даja'],
    ['"5" + " 2 "', 7],
  ])('%s = %s', (expression, total) => {
    expect(diceRoller.roll(expression)).toMatchObject({ errors: [], total });
  });
});

describe('dice', () => {
  it.each<[string, number[], number, string]>([
    ['4d6 + 2D10', [1, 2, 3, 4, 5, 10], 25, '[1, 2, 3, 4] + [5, <c>10</c>]'],
    ['- d6', [3], -3, '-[3]'],
    ['0d6', [], 0, '[]'],
    ['3d6!', [6, 6, 2, 1, 3], 18, '[<e><c>6</c></e>, <e><c>6</c></e>, 2, 1, 3]'],
    ['2d6!>4', [4, 3, 2], 9, '[<e>4</e>, 3, 2]'],
    ['2d6!3', [3, 6, 4], 13, '[<e>3</e>, <c>6</c>, 4]'],
    ['1d6!p', [6, 6, 2], 12, '[<e><c>6</c></e>, <e>5</e>, 1]'],
    ['3d6!-1', [1, 2, 3], 5, '[1, 2, 3] - 1'],
    ['4d6d', [3, 1, 4, 2], 9, '[3, <d>1</d>, 4, 2]'],
    ['4d6dh2', [3, 1, 4, 2], 3, '[<d>3</d>, 1, <d>4</d>, 2]'],
    ['2d20kh1 + 5', [20, 7], 25, '[<c>20</c>, <d>7</d>] + 5'],
    ['3d8kl', [5, 2, 4], 2, '[<d>5</d>, 2, <d>4</d>]'],
    ['3d8k9', [5, 2, 4], 11, '[5, 2, 4]'],
    ['4d8r<=2', [1, 2, 5, 3, 4, 6], 18, '[<r>1</r>, <r>2</r>, 5, 3, 4, 6]'],
    ['2d8r=1r=3', [1, 3, 2, 8], 10, '[<r>1</r>, <r>3</r>, 2, <c>8</c>]'],
    ['2d8ro<=2', [1, 2, 5], 7, '[<r>1</r>, 2, 5]'],
    ['4dF + 1', [1, 2, 3, 3], 2, '[-1, 0, 1, 1] + 1'],
    ['3d6sa', [3, 1, 2], 6, '[1, 2, 3]'],
    ['3d6 sd', [3, 1, 2], 6, '[3, 2, 1]'],
  ])('%s', (expression, faces, total, renderedExpression) => {
    expect(rig(...faces).roll(expression)).toMatchObject({ errors: [], total, renderedExpression });
  });

  it.each<[string, number[], string, number, string]>([
    ['3d6>=3', [2, 3, 6], 'GreaterOrEqual', 2, '[2, <s>3</s>, <s><c>6</c></s>] >= 3'],
    [
      '5d10>=8f1',
      [8, 1, 1, 1, 5],
      'SubtractFailure',
      -2,
      '[<s>8</s>, <f>1</f>, <f>1</f>, <f>1</f>, 5] >= 8f1',
    ],
    ['3d6=6f<=3', [3, 2, 6], 'SubtractFailure', -1, '[<f>3</f>, <f>2</f>, <s><c>6</c></s>] = 6f<=3'],
    ['(2d20 > 20)', [10, 15], 'Greater', 0, '([10, 15] > 20)'],
    ['d20+5>15', [11], 'Greater', 1, '[11] + 5 > 15'],
    ['3d6kh2>=3', [3, 4, 2], 'GreaterOrEqual', 2, '[<s>3</s>, <s>4</s>, <d>2</d>] >= 3'],
  ])('counts successes of %s', (expression, faces, type, successes, renderedExpression) => {
    expect(rig(...faces).roll(expression)).toMatchObject({
      errors: [],
      successes,
      total: successes,
      renderedExpression,
      reducedExpression: { type },
    });
  });
});

describe('functions', () => {
  it.each<[string, number[], number | string]>([
    ['if(1, 2)', [], 2],
    ['IF(0, 2)', [], 0],
    ['&if(0, 2, 3, d6)', [], 3],
    ['if(d20 > 10, 1, 2)', [10], 2],
    ['if(3d6>=5f1, "hit", "miss")', [6, 1, 1], 'miss'],
    ['if(gte(2d20, 15), "❤️", "☠️")', [7, 8], '❤️'],
    ['if(or(d20>10,gt(3d6, 10)),d20+5,"help")', [3, 1, 1, 1], 'help'],
    ['gt(2d20, 20)', [10, 15], 1],
    ['and() + or()', [], 0],
    ['and(1, "a", 0, d6)', [], 0],
    ['or(-1, "", 2, d6)', [], 1],
    ['not(-1)', [], 1],
    ['log(100, 10)', [], 2],
    ['set(d20, "roll") + get("roll")', [13], 26],
    ['if( set(D20, "v") > 10, get("v"), "❌" )', [16], 16],
    ['pick("🐾", "❤️", "⚡", 1, 2, 3)', [3], '⚡'],
    ['pickn(2.7, "a", "b")', [2, 1], 'ba'],
    ['pickn(0, "a")', [], ''],
    ['includes("str dex con", "dex")', [], 1],
    ['includes("Fire-Ball", "fire ball")', [], 1],
    ['count("a b a", "a")', [], 2],
    ['count("ab", "")', [], 3],
    ['avg(3, "a")', [], 1.5],
    ['avg(3d6>=3, 4)', [3, 4, 1], 3],
    ['eq(2, "2")', [], 1],
    ['gt("10", "9")', [], 0],
    ['gt(10, "9")', [], 1],
    ['eq(1, "one") + lt(1, "one") + gte(1, "one")', [], 0],
    ['eq(0, " ")', [], 1],
  ])('%s with %j = %s', (expression, faces, total) => {
    expect(rig(...faces).roll(expression)).toMatchObject({ errors: [], total });
  });

  it.each([
    ['if(1)', 'IF function expected to have at least two parameters.'],
    ['not()', 'NOT function expected to have only one parameter.'],
    ['lte(1)', 'LTE function expected to two parameters.'],
    ['pickn("a", 1)', 'PICKN function expected first parameter to be a number.'],
    ['get("nothing")', 'GET function found no value of that name.'],
    ['sqrt(1, 2)', 'SQRT function expected to have one parameter.'],
  ])('%s is a wrong call and counts as 0', (expression, message) => {
    const { errors, total } = diceRoller.roll(`1 + ${expression}`);
    expect(errors.map(error => error.message)).toEqual([message]);
    expect(total).toBe(1);
  });

  it('shows a stored roll where it fell and leaves the branch not taken as written', () => {
    const { renderedExpression } = rig(16).roll('if(set(d20,"v")>10,get("v"),2d6kh1+"x")');
    expect(renderedExpression).toBe('if(set([16], "v") > 10, get("v"), 2d6kh1 + "x")');
  });
});

describe('errors', () => {
  it.each([
    '',
    '1 +',
    'd',
    'd + 2',
    'strength',
    ':str:',
    'If(1, 2)',
    '&IF(1, 2)',
    'constructor(1)',
    'toString(1)',
    '__proto__(1)',
    '(1',
    '1)',
    'if(1,)',
    '2d8r',
    '"open',
    '1 2',
    'd20 d6',
  ])('%j is a syntax error', expression => {
    expect(messages(expression)).toEqual([expect.stringMatching(/^Expected /)]);
  });

  it('says what was expected and where', () => {
    expect(messages('2d6 + bonus')).toEqual([
      'Expected a number, dice, a text or a function at character 7, found "bonus"',
    ]);
  });

  it.each([
    ['21d6', 'At most 20 dice can be rolled at once'],
    ['d1001', 'A die has 1 to 1000 sides'],
    ['d0', 'A die has 1 to 1000 sides'],
    ['d1!', 'A die can explode at most 20 times'],
    ['1d1r=1', 'The dice are rerolled too often'],
    ['pickn(1e9, 1)', 'Too many dice'],
    [
      `1${'+set(concat(get("a"), get("a")), "a")'.repeat(50)}`.replace('1', 'set("aa", "a")'),
      'The text is too long',
    ],
    [`${'('.repeat(5000)}1${')'.repeat(5000)}`, 'Too many parentheses inside each other'],
    ['1+'.repeat(50_000), 'The roll is too long'],
  ])('%.20s meets a limit', (expression, message) => {
    expect(diceRoller.roll(expression).errors.map(error => error.message)).toEqual([message]);
  });

  it('lets dice explode on half of their faces', () => {
    const roller = new Dice(functionRegistry, diceOptions, seededRandom(7));
    for (let i = 0; i < 1000; i++) expect(roller.roll('20d2!').errors).toEqual([]);
  });
});

describe('chance', () => {
  const ROLLS = 600_000;

  /** Critical values of chi-square at 1 in 1000, by degrees of freedom. */
  const CRITICAL = { 5: 20.52, 8: 26.12, 19: 43.82 };

  it.each<[string, keyof typeof CRITICAL, number, (total: number) => number]>([
    ['d6', 5, 1, () => 1 / 6],
    ['2d20kh1', 19, 1, total => (2 * total - 1) / 400],
    ['4dF', 8, -4, total => [1, 4, 10, 16, 19, 16, 10, 4, 1][total + 4]! / 81],
  ])('%s falls as it should', { timeout: 60_000 }, (expression, freedom, lowest, chance) => {
    const roller = new Dice(functionRegistry, diceOptions, seededRandom(20_240_229));
    const counts = new Array<number>(freedom + 1).fill(0);
    for (let i = 0; i < ROLLS; i++) counts[Number(roller.roll(expression).total) - lowest]! += 1;
    const distance = counts.reduce((sum, count, i) => {
      const foreseen = ROLLS * chance(i + lowest);
      return sum + (count - foreseen) ** 2 / foreseen;
    }, 0);
    expect(distance).toBeLessThan(CRITICAL[freedom]);
  });
});
