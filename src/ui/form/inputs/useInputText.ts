import { useState } from 'react';
import { getDecimalSign, writeNumber } from '../../../i18n/numbers';
import { maskNumber, maskText, parseNumber } from './mask';

export interface TextRules {
  /** A pattern or function, applied to what is typed before it is shown. */
  mask?: string | ((text: string) => string);
  /** Stored value to text; only together with `parse`. */
  format?: string | ((value: unknown) => string);
  /** Text to stored value; a text holds the characters to leave out. */
  parse?: string | ((text: string) => unknown);
  number?: boolean;
}

const toText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

const readNumber = (text: string) => parseNumber(text, getDecimalSign());

const getRules = ({ mask, format, parse, number }: TextRules) => ({
  mask:
    typeof mask === 'string'
      ? (text: string) => maskText(text, mask)
      : (mask ?? (number ? maskNumber : undefined)),
  format:
    format && parse
      ? typeof format === 'string'
        ? (value: unknown) => maskText(toText(value), format)
        : format
      : number
        ? writeNumber
        : undefined,
  parse:
    typeof parse === 'string'
      ? (text: string) => [...text].filter(sign => !parse.includes(sign)).join('')
      : (parse ?? (number ? readNumber : undefined)),
});

/** Nothing typed and nothing stored are the same: passing through an empty field is no change. */
const isSame = (a: unknown, b: unknown) => Object.is(a, b) || toText(a) === toText(b);

/** Between the text that a field shows and the value that its form stores. */
export const useInputText = (
  value: unknown,
  onChange: ((value: unknown) => void) | undefined,
  given: TextRules,
) => {
  const { mask, format, parse } = getRules(given);
  const read = (next: unknown) => ({
    given: next,
    stored: next,
    typed: toText(format ? format(next) : next),
  });

  const [held, setHeld] = useState(() => read(value));
  let current = held;
  if (value !== held.given) {
    current = isSame(value, held.stored) ? { ...held, given: value } : read(value);
    setHeld(current);
  }

  const text = mask ? mask(current.typed) : format ? toText(format(current.stored)) : current.typed;

  const type = (typed: string) => {
    const meant = parse ? parse(typed) : typed;
    const stored = Number.isNaN(meant) ? current.stored : meant;
    const isChanged = !isSame(stored, current.stored);
    // A character that is left out does not appear either.
    const shown = typeof given.parse === 'string' ? toText(stored) : typed;
    if (isChanged || mask) setHeld({ ...current, stored: isChanged ? stored : current.stored, typed: shown });
    if (isChanged) onChange?.(stored);
  };
  /** What stays once the field is left: of "14-6" only the 8 is stored. */
  const number = parse === readNumber ? readNumber(text) : undefined;
  const isForeign = Number.isNaN(number);
  const outcome = number === undefined || isForeign ? text : toText(writeNumber(number));
  // A text that was stored before the field took numbers keeps nobody from saving the others.
  const isNoNumber = isForeign && current.typed !== toText(current.stored);
  return { text, type, outcome, isNoNumber };
};
