import { beforeAll, expect, it } from 'vitest';
import { i18n, t } from '../../i18n';
import { diceRoller } from '../../messaging/dice/diceRoller';
import { diceFunctions } from '../../messaging/dice/functions';
import { parseErrors } from '../../messaging/dice/rollMarkup';
import { translateOutcome, translateRolls } from './translateOutcome';

beforeAll(() => i18n.init());

const FAULTY = [
  ...Object.keys(diceFunctions).flatMap(name => [`${name}()`, `${name}(1, 1, 1)`]),
  ...[
    'bonus',
    'get("a")',
    'pickn("a", 1)',
    '21d6',
    'd0',
    'd1!',
    'd1r1',
    'pickn(1e9, 1)',
    '1+'.repeat(50_000),
  ],
  `${'('.repeat(60)}1${')'.repeat(60)}`,
  `d6${'s'.repeat(30)}`,
  `${'get()+'.repeat(20)}1`,
  `set("aa", "a")${'+set(concat(get("a"), get("a")), "a")'.repeat(50)}`,
];

/** The engine's own words are not free of slips. */
const simplify = (text: string) => text.replace(/ have|s(?=\.)/g, '');

it('finds words for every error of the dice engine, which in English are its own', () => {
  const errors = FAULTY.flatMap(expression => {
    const text = parseErrors(diceRoller.roll(expression).errors);
    return text ? [text] : [];
  });
  expect(errors.length).toBeGreaterThan(30);
  for (const error of errors) {
    expect(simplify(translateOutcome(error, t))).toBe(simplify(error));
    expect(translateOutcome(error, key => `(${key})`)).toMatch(/^(\(client:[\w:.]+\)(; |$))+$/);
  }
});

it('tells the outcomes of rolls within a text, and leaves the rest as it stands', () => {
  const say = (text: string) => translateRolls(text, key => `(${key})`);
  const start = '<diceIcon /><s /><dice>bonus</dice>';
  expect(say(`Hit ${start}<diceError>Invalid dice roll</diceError>!`)).toBe(
    `Hit ${start}<diceError>(client:rolls.outcomes.invalidRoll)</diceError>!`,
  );
  expect(say(`${start}<diceRes>2 Successes</diceRes> ${start}<diceRes>17</diceRes>`)).toBe(
    `${start}<diceRes>(client:rolls.outcomes.successes)</diceRes> ${start}<diceRes>17</diceRes>`,
  );
});
