import camelCase from 'lodash/camelCase';
import type { Translate } from '../../i18n';
import type { TextName } from '../../i18n/keys';

/** Messages keep the dice engine's own words; everybody reads them in their language. Its syntax errors are one by then. */
const OUTCOMES: readonly [RegExp, TextName<'client:rolls.outcomes'>][] = [
  [/^(?<count>-?\d+) Success(es)?$/, 'successes'],
  [/^Invalid dice roll$/, 'invalidRoll'],
  [/^Invalid dice formula$/, 'invalidFormula'],
  [/^At most (?<count>\d+) dice can be rolled at once$/, 'dice'],
  [/^A die has 1 to (?<count>\d+) sides$/, 'sides'],
  [/^A die can explode at most (?<count>\d+) times$/, 'explosions'],
  [/^The dice are rerolled too often$/, 'rerolls'],
  [/^Too many dice$/, 'tooManyDice'],
  [/^The roll is too long$/, 'rollLength'],
  [/^The text is too long$/, 'textLength'],
  [/^Too many parentheses inside each other$/, 'parentheses'],
  [/^Too many modifiers of one roll$/, 'modifiers'],
  [/^Too many errors$/, 'errors'],
  [/^(?<name>\w+) function expected to (have )?(?<parameters>.+) parameters?\.$/, 'parameters'],
  [/^GET function found no value of that name\.$/, 'noValue'],
  [/^PICKN function expected first parameter to be a number\.$/, 'noNumber'],
];

const translateOne = (text: string, t: Translate) => {
  for (const [pattern, name] of OUTCOMES) {
    const match = pattern.exec(text);
    if (!match) continue;
    const { parameters, ...values } = match.groups ?? {};
    return t(`client:rolls.outcomes.${name}`, { ...values, parameters: camelCase(parameters) });
  }
  return text;
};

/** Of a roll with several errors each. */
export const translateOutcome = (text: string, t: Translate) =>
  text
    .split('; ')
    .map(one => translateOne(one, t))
    .join('; ');

/** A stored text with the outcomes of its rolls in the reader's language, for what is copied or told without being drawn. */
export const translateRolls = (text: string, t: Translate) =>
  text.replace(
    /(<(diceRes|diceError)>)(.+?)(?=<\/\2>)/g,
    (_, tag: string, _name, outcome: string) => tag + translateOutcome(outcome, t),
  );
