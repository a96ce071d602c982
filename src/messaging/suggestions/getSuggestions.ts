import sortBy from 'lodash/sortBy';
import { MAX_SUGGESTIONS, SUGGESTION_TYPES } from '../../core/clientConstants';
import { fold } from '../../core/letters';
import type { Translate } from '../../i18n';
import { ATTRIBUTE_CHAR, MACRO_CHAR, SLASHES_CHAR } from '../text/markers';
import { getLastExpression, getLastWord } from './cursor';
import { getDiceFunctionsSuggestions } from './functions';
import type { SuggestionEntry, SuggestionsMap } from './types';

/** The command whose closing marker has just been typed. */
const checkJustFinishedExpression = (marker: string, text: string, cursor: number, map: SuggestionsMap) =>
  text.charAt(cursor - 1) === marker ? map.get(getLastExpression(text, cursor - 1) + marker) : undefined;

/** Answers what completes a text at the cursor. */
export const createSuggester = (t: Translate, map: SuggestionsMap) => {
  const functions = getDiceFunctionsSuggestions(t);
  const entries = [...map.values()].map(entry => ({ entry, key: fold(entry.key) }));

  return (text: string, cursor: number, isInsideDiceExpression: boolean): readonly SuggestionEntry[] => {
    const expression = getLastExpression(text, cursor);
    if (!expression.trim() || text.slice(Math.max(cursor - 2, 0)) === SLASHES_CHAR) return [];

    const word = isInsideDiceExpression ? getLastWord(text, cursor).toLowerCase() : '';
    const named = word ? functions.filter(({ command }) => command.startsWith(word)) : [];
    if (named.length > 0) return named;

    const finished =
      checkJustFinishedExpression(ATTRIBUTE_CHAR, text, cursor, map) ??
      checkJustFinishedExpression(MACRO_CHAR, text, cursor, map);
    if (finished) return [finished];

    const sought = fold(expression);
    const found = entries.flatMap(({ entry, key }) => (key.startsWith(sought) ? [entry] : []));
    return sortBy(found, ['type', 'label', 'order']).slice(0, MAX_SUGGESTIONS);
  };
};

/** The text with a chosen entry in place of what was typed of it, and the cursor behind it. */
export const insertSuggestion = (text: string, cursor: number, { command, type }: SuggestionEntry) => {
  const isFunction = type === SUGGESTION_TYPES.DICE_FUNCTION;
  const before = text.slice(0, cursor);
  const typed = before.endsWith(command)
    ? command
    : (isFunction ? getLastWord : getLastExpression)(text, cursor);
  const start = before.slice(0, before.length - typed.length) + command + (isFunction ? '(' : ' ');
  return { text: start + text.slice(cursor), cursor: start.length };
};
