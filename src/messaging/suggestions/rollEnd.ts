/** Who begins a roll with a button gets its end too: without it the roll would go out as plain text. */
import { SLASHES_CHAR } from '../text/markers';
import { checkInsideDiceExpression } from './cursor';

const END = ` ${SLASHES_CHAR}`;

export const endsWithRollEnd = (text: string) => text.endsWith(END);

/** `start` ends at the caret, `rest` begins there. */
export const addRollEnd = (start: string, rest: string) =>
  !rest.trim() && start.trimEnd().endsWith(SLASHES_CHAR) && checkInsideDiceExpression(start, start.length)
    ? start + END
    : start + rest;

/** The text, which ends with a given end, without the roll before it if that has stayed empty. */
export const dropEmptyRoll = (text: string) => {
  const start = text.slice(0, -END.length).trimEnd();
  return start.endsWith(SLASHES_CHAR) ? start.slice(0, -SLASHES_CHAR.length) : text;
};

/** The text without an end that nothing needs any more, as its roll was ended by hand or taken away. */
export const dropSpareRollEnd = (text: string) => {
  const start = text.slice(0, -END.length);
  return endsWithRollEnd(text) && !checkInsideDiceExpression(start, start.length) ? start : text;
};
