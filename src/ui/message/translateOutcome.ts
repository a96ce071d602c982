import type { Translate } from '../../i18n';
import type { TextName } from '../../i18n/keys';

/** Messages keep the dice engine's own words; everybody reads them in their language. */
const OUTCOMES: readonly [RegExp, TextName<'client:rolls.outcomes'>][] = [
  [/^(-?\d+) Success(es)?$/, 'successes'],
  [/^Invalid dice roll$/, 'invalidRoll'],
  [/^Invalid dice formula$/, 'invalidFormula'],
  [/^At most (\d+) dice can be rolled at once$/, 'dice'],
  [/^A die has 1 to (\d+) sides$/, 'sides'],
  [/^A die can explode at most (\d+) times$/, 'explosions'],
];

const translateOne = (text: string, t: Translate) => {
  for (const [pattern, name] of OUTCOMES) {
    const match = pattern.exec(text);
    if (match) return t(`client:rolls.outcomes.${name}`, { count: Number(match[1]) });
  }
  return text;
};

/** Of a roll with several errors each. */
export const translateOutcome = (text: string, t: Translate) =>
  text
    .split('; ')
    .map(one => translateOne(one, t))
    .join('; ');
