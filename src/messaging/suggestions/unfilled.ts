import { ATTRIBUTES_REGEX, DICE_ROLL_REGEX, MACROS_REGEX } from '../text/markers';
import type { SuggestionsMap } from './types';

/** What follows a sign and ends a sum. Elsewhere nothing may be meant: "d20:inv-sword-mod:" is a roll with and without. */
const NEEDED = /(?:[-+*(,]|[^/]\/)\s*(:[^\s:]+:)(?=\s*[)*/,])/g;

const getFields = (text: string) => text.match(ATTRIBUTES_REGEX) ?? [];

/**
 * The first command that would be sent as it stands, though a value was meant: a field of the sheet that only a character
 * has, or anything unknown or empty within a roll, which then can't be read. Macros are replaced before.
 */
export const findUnfilled = (text: string, known: SuggestionsMap, isCharacter: boolean) => {
  const field = isCharacter ? undefined : getFields(text).find(command => known.has(command));
  if (field) return field;
  const rolls = text.match(DICE_ROLL_REGEX)?.join('\n') ?? '';
  const unknown = [...getFields(rolls), ...(rolls.match(MACROS_REGEX) ?? [])].find(
    command => !known.has(command),
  );
  // An empty field of the sheet counts as 0, but one of a thing leaves nothing there.
  const isEmpty = (command: string) =>
    /^:inv-.*-(val|mod):$/.test(command) && (known.get(command)?.value ?? '') === '';
  return unknown ?? Array.from(rolls.matchAll(NEEDED), ([, command = '']) => command).find(isEmpty);
};
