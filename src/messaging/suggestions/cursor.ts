/** What stands just before the cursor. Texts are whole inputs, cursors offsets into them. */
import { ATTRIBUTES_REGEX, MACROS_REGEX, SLASHES_CHAR } from '../text/markers';

/** Where the last match begins that begins at or before `end`; -1 when there is none. */
export const regexLastIndexOf = (text: string, pattern: RegExp, end = text.length) => {
  const flags = pattern.flags.includes('g') ? pattern.flags : `${pattern.flags}g`;
  const searched = text.slice(0, Math.max(end, 0) + 1);
  let last = -1;
  for (const { index } of searched.matchAll(new RegExp(pattern.source, flags))) last = index;
  return last;
};

const getLastExpressionIndex = (text: string) => Math.max(regexLastIndexOf(text, /[@#:&/]/), 0);

/** The command that is being typed, from its marker on and in lower case. Finished ones before it do not count. */
export const getLastExpression = (text: string, cursor: number) => {
  if (!text || cursor <= 0) return '';
  const before = text.slice(0, cursor).replace(ATTRIBUTES_REGEX, ' ').replace(MACROS_REGEX, ' ');
  return before.slice(getLastExpressionIndex(before)).toLowerCase();
};

/** The word before the cursor, with the marker that it begins with. */
export const getLastWord = (text: string, cursor: number) => {
  const before = text.slice(0, Math.max(cursor, 0));
  const end = regexLastIndexOf(before, /\W/);
  return before.slice(/[&@#:]/.test(before.charAt(end)) ? end : end + 1);
};

/** From two slashes to the next two or to the end of the line. The slashes of a web link are none of these. */
export const EXPRESSIONS_REGEX = /(?<!https?:)\/\/(?:https?:\/\/|(?!https?:\/\/).)*?(?:\/\/|$)/gim;

export const checkInsideDiceExpression = (text: string, cursor: number) => {
  if (!text || !cursor) return false;
  for (const { 0: found, index } of text.matchAll(EXPRESSIONS_REGEX)) {
    const end = index + found.length - (found.endsWith(SLASHES_CHAR) ? 2 : 0);
    // Slashes with nothing after them have just been typed, wherever the cursor is reported to be.
    if (found === SLASHES_CHAR || (cursor >= index + 2 && cursor <= end)) return true;
  }
  return false;
};
