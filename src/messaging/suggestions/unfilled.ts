import { ATTRIBUTES_REGEX, DICE_ROLL_REGEX, MACROS_REGEX } from '../text/markers';
import type { SuggestionsMap } from './types';

const getFields = (text: string) => text.match(ATTRIBUTES_REGEX) ?? [];

/**
 * The first command that would be sent as it stands, though a value was meant: a field of the sheet that only a character
 * has, or anything unknown within a roll, which then can't be read. Macros are replaced before.
 */
export const findUnfilled = (text: string, known: SuggestionsMap, isCharacter: boolean) => {
  const field = isCharacter ? undefined : getFields(text).find(command => known.has(command));
  if (field) return field;
  const rolls = text.match(DICE_ROLL_REGEX)?.join('\n') ?? '';
  return [...getFields(rolls), ...(rolls.match(MACROS_REGEX) ?? [])].find(command => !known.has(command));
};
