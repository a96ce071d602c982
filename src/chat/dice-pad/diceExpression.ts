/** What the dice pad's keys make of an expression: plain tokens, put together one key at a time. */
import { ROLL_ERROR, rollResult } from '../../messaging/dice/rollMarkup';

export const TYPES = { NUM: 'NUM', DICE: 'DICE', OPER: 'OPER' } as const;

interface DiceExpression {
  tokens: readonly string[];
  /** The sides of a die are being typed, after "d(x)". */
  isCustomDie: boolean;
}

export const EMPTY_EXPRESSION: DiceExpression = { tokens: [], isCustomDie: false };
/** The key of a die whose sides are typed. */
const CUSTOM_DIE = 'd';

const getType = (token: string) => {
  if (token === '+' || token === '-') return TYPES.OPER;
  return /^\d+$/.test(token) ? TYPES.NUM : TYPES.DICE;
};

/** "3d6" is three of "d6". */
const readDie = (token: string) => {
  const at = token.indexOf('d');
  return { count: token.slice(0, at), die: token.slice(at) };
};

type Change = (last: string, key: string, isCustomDie: boolean) => readonly string[];

/** Gives what takes the place of the last token. */
const CHANGES: Record<keyof typeof TYPES, Change> = {
  DICE: (last, key) => {
    const type = getType(last);
    if (type === TYPES.NUM) return [last + key];
    if (type === TYPES.OPER) return [last, key];
    const { count, die } = readDie(last);
    return die === key ? [`${count === '' ? 2 : Number(count) + 1}${key}`] : [last, '+', key];
  },
  OPER: (last, key) => (getType(last) === TYPES.OPER ? [key] : [last, key]),
  NUM: (last, key, isCustomDie) => {
    const type = getType(last);
    if (type === TYPES.OPER) return [last, key];
    return type === TYPES.NUM || isCustomDie ? [last + key] : [last, '+', key];
  },
};

const shorten = (last: string, isCustomDie: boolean) => {
  const type = getType(last);
  if (type === TYPES.OPER) return '';
  return type === TYPES.DICE && !isCustomDie ? readDie(last).count : last.slice(0, -1);
};

/** The expression after one more key: a digit, an operator, a die, "del" or "AC". */
export const pressKey = ({ tokens, isCustomDie }: DiceExpression, key: string): DiceExpression => {
  const last = tokens.at(-1);
  const before = tokens.slice(0, -1);
  if (key === 'AC') return EMPTY_EXPRESSION;
  if (key === 'del') {
    const rest = last ? shorten(last, isCustomDie) : '';
    return { tokens: rest ? [...before, rest] : before, isCustomDie: false };
  }
  const type = getType(key);
  return {
    tokens: last ? [...before, ...CHANGES[type](last, key, isCustomDie)] : [key],
    isCustomDie: key === CUSTOM_DIE || (isCustomDie && type === TYPES.NUM),
  };
};

/** The keys of a keyboard that mean one of the pad's, beside digits and operators. */
const TYPED: Record<string, string> = {
  d: CUSTOM_DIE,
  '%': 'd100',
  f: 'dF',
  backspace: 'del',
  delete: 'AC',
};

/** What a typed key makes of the expression; nothing when it has no meaning here. */
export const typeKey = (expression: DiceExpression, typed: string): DiceExpression | undefined => {
  const key = /^[\d+-]$/.test(typed) ? typed : TYPED[typed.toLowerCase()];
  if (!key) return undefined;
  // "d%" and "dF" are one key of the pad, and two of a keyboard.
  const completesDie = /^d./.test(key) && expression.isCustomDie && expression.tokens.at(-1)?.endsWith('d');
  return pressKey(completesDie ? pressKey(expression, 'del') : expression, key);
};

export const writeExpression = ({ tokens }: DiceExpression) => tokens.join(' ');

/** Whether it gives a result as it stands: a die without sides or a "+" at the end waits for more. */
export const checkCanRoll = (text: string) => !!text && rollResult(text) !== ROLL_ERROR;
