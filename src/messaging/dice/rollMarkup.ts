import { unescapeText } from '../text/escaping';
import {
  DICE_ROLL_REGEX,
  DICE_SIMPLE_REGEX,
  NUM_WITH_SIGNIFIER_REGEX,
  UNREADABLE_ROLL,
} from '../text/markers';
import { Budget } from './budget';
import type { RollResult } from './Dice';
import { diceRoller } from './diceRoller';
import type { Value } from './values';

export const ROLL_ERROR = '[error]';

const ARROW = ' <b>→</b> ';

/** Kinds of expression whose result is a number of successes. */
const SUCCESS_KINDS = new Set([
  'Equal',
  'Greater',
  'GreaterOrEqual',
  'Less',
  'LessOrEqual',
  'SubtractFailure',
]);

const ROLL_TAGS = /<\/?(?:diceIcon|diceRes|diceError|dice|[bisrfedc]) ?\/?>/gi;

/**
 * Takes the markup's own tags out of what a user wrote, who could else forge dice and results; any other "<" and ">"
 * stays. Where tags appear because others inside them went, every "<" goes.
 */
const withoutRollTags = (text: string) => {
  const kept = text.replace(ROLL_TAGS, '');
  return kept.search(ROLL_TAGS) < 0 ? kept : kept.replaceAll('<', '');
};

const QUOTED = /("[^"]*"|[“„][^“”„]*[“”]|«[^«»]*»)/;

/** Puts signed numbers behind an operator in parentheses, so that "1d20 + -2" reads well: "1d20 + (-2)". */
export const prepareRoll = (expression: string) =>
  expression
    .split(QUOTED)
    .map((part, i) => (i % 2 ? part : part.replace(NUM_WITH_SIGNIFIER_REGEX, '$1($2)')))
    .join('');

export const parseErrors = (errors: readonly { message: string }[]) =>
  errors.map(({ message }) => (message.startsWith('Expected') ? UNREADABLE_ROLL : message)).join('; ');

const isSuccessCount = ({ reducedExpression }: RollResult) => SUCCESS_KINDS.has(reducedExpression.type);

const isFinal = (total: Value) => typeof total === 'string' || Number.isFinite(total);

/** Rolls an expression (without slashes) and writes it down as roll markup. Nothing makes it throw. */
export const roll = (expression: string, budget?: Budget) => {
  const written = withoutRollTags(expression).trim();
  const start = `<diceIcon /><s /><dice>${written}</dice>${ARROW}`;
  try {
    const rolled = diceRoller.roll(prepareRoll(written), budget);
    if (rolled.errors.length) return `${start}<diceError>${parseErrors(rolled.errors)}</diceError>`;
    const { successes, total, renderedExpression } = rolled;
    const result = isSuccessCount(rolled)
      ? `${successes} Success${successes === 1 ? '' : 'es'}`
      : isFinal(total)
        ? withoutRollTags(String(total))
        : ROLL_ERROR;
    return `${start}<i><dice>${renderedExpression}</dice></i>${ARROW}<diceRes>${result}</diceRes>`;
  } catch {
    return `${start}<diceError>Invalid dice formula</diceError>`;
  }
};

/**
 * The bare result of an expression, as sheets store it: a number, a text or a success count as text. With rendering,
 * the dice stand before it, as the roll tests show them.
 */
export const rollResult = (expression: string, withRendering = false, budget?: Budget): Value => {
  try {
    const rolled = diceRoller.roll(prepareRoll(expression), budget);
    if (rolled.errors.length) return ROLL_ERROR;
    const { successes, total, renderedExpression } = rolled;
    if (withRendering) {
      const result = isSuccessCount(rolled)
        ? `${successes} Success${Math.abs(successes) === 1 ? '' : 'es'}`
        : total;
      return `${renderedExpression} → ${result}`;
    }
    if (isSuccessCount(rolled)) return String(successes);
    return isFinal(total) ? total : ROLL_ERROR;
  } catch {
    return ROLL_ERROR;
  }
};

/**
 * Replaces each expression between double slashes by its roll markup, as many as one message may hold. The text
 * around them stays as it is: escape what a user wrote with `prepareText` first.
 */
export const processRoll = <Text extends string | null | undefined>(text: Text) => {
  if (!text) return text;
  const budget = new Budget();
  return text.replace(DICE_ROLL_REGEX, (found: string, expression: string) =>
    budget.isSpent ? found : roll(unescapeText(expression), budget),
  );
};

/** The number of dice that the expressions of a text name. */
export const countRoll = (text?: string | null) => {
  let count = 0;
  for (const [, expression = ''] of (text ?? '').matchAll(DICE_ROLL_REGEX)) {
    for (const [, dice] of unescapeText(expression).matchAll(DICE_SIMPLE_REGEX)) {
      count += Number(dice || 1);
    }
  }
  return count;
};
