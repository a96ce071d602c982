/*
 * Checks the path from a typed expression to stored roll markup, and the bare results that sheets
 * use. Most cases need no chance: they compare plain numbers, roll `0d6`, which yields no dice, or
 * fail in a known way. The later groups run whole messages through `processRoll`, some of them
 * escaped first by `prepareText`, as its callers must do.
 */
import { describe, expect, it } from 'vitest';
import { prepareText } from '../text/escaping';
import { RESULT_ERROR_REGEX, RESULT_REGEX } from '../text/markers';
import { countRoll, parseErrors, prepareRoll, processRoll, roll, rollResult } from './rollMarkup';

const ARROW = ' <b>→</b> ';

const getResult = (markup: string) => RESULT_REGEX.exec(markup)?.[1];
const getError = (markup: string) => RESULT_ERROR_REGEX.exec(markup)?.[1];

describe('prepareRoll', () => {
  // Only a signed whole number behind an operator or comma gets parentheses. Fractions, exponents
  // and dice counts stay as typed, and so does quoted text.
  it.each([
    ['2*-3', '2*(-3)'],
    ['1d20 + -2', '1d20 + (-2)'],
    ['4--1', '4-(-1)'],
    ['-1 + (-2) + 1d20-2', '-1 + (-2) + 1d20-2'],
    ['10 + -1.5 + -2d6 + -15 d6 + -1e-7', '10 + -1.5 + -2d6 + -15 d6 + -1e-7'],
    ['concat("1, -2", 3, -4)', 'concat("1, -2", 3, (-4))'],
  ])('%s reads %s', (expression, prepared) => {
    expect(prepareRoll(expression)).toBe(prepared);
  });
});

describe('roll', () => {
  it('writes expression, dice and result', () => {
    expect(roll(' 0d6 + -2 ')).toBe(
      `<diceIcon /><s /><dice>0d6 + -2</dice>${ARROW}<i><dice>[] + (-2)</dice></i>${ARROW}<diceRes>-2</diceRes>`,
    );
  });

  it('ends with the errors when there are any', () => {
    expect(roll('bonus')).toBe(
      `<diceIcon /><s /><dice>bonus</dice>${ARROW}<diceError>Invalid dice roll</diceError>`,
    );
    // The first error does not end the evaluation, so both are reported, in the order in which
    // they arose.
    expect(getError(roll('not() + 21d6'))).toBe(
      'NOT function expected to have only one parameter.; At most 20 dice can be rolled at once',
    );
    const syntaxError = { message: 'Expected a number' };
    expect(parseErrors([syntaxError, syntaxError])).toBe('Invalid dice roll; Invalid dice roll');
  });

  // The columns are the result inside the markup, the text with rendering, and the bare value. In
  // `1 > 2 f` the 1 is no success but equals the default failure number, which gives -1. A total
  // that is not finite shows only in the rendered text. `21d6` has no result in the markup, as an
  // error stands in its place.
  it.each([
    ['2 > 1', '1 Success', '2 > 1 → 1 Success', '1'],
    ['1 > 2', '0 Successes', '1 > 2 → 0 Successes', '0'],
    ['1 > 2 f', '-1 Successes', '1 > 2f → -1 Success', '-1'],
    ['log(0)', '[error]', 'log(0) → -Infinity', '[error]'],
    ['1 / 0 - 1 / 0', '[error]', '1 / 0 - 1 / 0 → NaN', '[error]'],
    ['"a" * 2', '[error]', '"a" * 2 → NaN', '[error]'],
    ['21d6', undefined, '[error]', '[error]'],
    ['10 / 4', '2.5', '10 / 4 → 2.5', 2.5],
  ])('tells the result of %s in each of its forms', (expression, inMarkup, rendered, bare) => {
    expect(getResult(roll(expression))).toBe(inMarkup);
    expect(rollResult(expression, true)).toBe(rendered);
    expect(rollResult(expression)).toBe(bare);
  });
});

describe('processRoll', () => {
  const results = (text: string) =>
    (processRoll(text) ?? '').replace(/<diceIcon.*?<dice(?:Res|Error)>(.*?)<\/dice(?:Res|Error)>/g, '{$1}');

  // Expressions are unescaped before they are rolled. The last case holds "$&", which a
  // replacement string would expand; the replacer function leaves it alone.
  it.each([
    ['Hit: //1 + 4//. Dmg: //8+2//', 'Hit: {5}. Dmg: {10}'],
    ['Hit://4// and //1 &lt; 2//', 'Hit:{4} and {1 Success}'],
    ['//1 + 4', '//1 + 4'],
    ['//1 +\n4//', '//1 +\n4//'],
    ['////', '{Invalid dice roll}'],
    ['http://a.org and https://b.org', 'http://a.org and https://b.org'],
    ['see https://a.org //2// or http://b.org', 'see https://a.org {2} or http://b.org'],
    ['//concat(&quot;$&amp;&quot;, &quot;http://a.org&quot;)//', '{$&http://a.org}'],
  ])('%s', (text, processed) => {
    expect(results(text)).toBe(processed);
  });

  it('limits the dice of a whole message', () => {
    // The 60 expressions ask for 1200 dice and share one budget, so the later ones fail although
    // each keeps within the 20 dice of a term.
    const errors = processRoll('//20d6//'.repeat(60)).match(/Too many dice/g);
    expect(errors).toHaveLength(10);
  });

  it('lets nobody write a result', () => {
    const forged = '</dice><diceRes>20</diceRes>';
    // Taking out the inner `<b>` tags joins the pieces to new result tags, which is why a second
    // search follows the first removal. The `concat` case below builds its tag only during
    // evaluation, so the result is filtered too.
    const nested = '<dice<b>Res>20</dice<</b>/b>Res>';
    for (const text of [
      `//"${forged}"//`,
      `//"${nested}"//`,
      `//${forged}//`,
      '//concat("<dice", "Res>20</dice", "Res>")//',
      `//get("${forged}")//`,
    ]) {
      const stored = processRoll(prepareText(text));
      expect(stored.match(/<diceRes>|<diceError>/g), text).toHaveLength(1);
      expect(stored.match(/<\/diceRes>|<\/diceError>/g), text).toHaveLength(1);
    }
    expect(processRoll(prepareText(`<diceIcon />${forged}`))).not.toContain('<');
  });

  it('keeps a plain comparison readable', () => {
    expect(roll('if(1<2,3,4)')).toContain('<dice>if(1<2,3,4)</dice>');
  });
});

it('counts the dice that a text names', () => {
  // 2 + 1 + 4 + 1: dice without a count are one die, and the `6d6` outside the slashes is not
  // counted.
  expect(countRoll('6d6 //2d6 + D20 + 4dF// //d8//')).toBe(8);
  expect(countRoll(undefined)).toBe(0);
});
