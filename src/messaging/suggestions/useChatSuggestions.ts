import debounce from 'lodash/debounce';
import isEqual from 'lodash/isEqual';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { isWeb } from '../../core/env';
import { useTranslation } from '../../i18n';
import { getFirstKey } from './begun';
import { checkInsideDiceExpression } from './cursor';
import { getSuggestionsMap, type SuggestionSources } from './entries';
import { createSuggester } from './getSuggestions';
import type { SuggestionEntry } from './types';

const PAUSE_MS = 250;
const LONGEST_WAIT_MS = 1000;

interface Found {
  suggestions: readonly SuggestionEntry[];
  isInsideDiceExpression: boolean;
  /** For who has not gone through the list yet. */
  firstKey?: string;
  selected: number;
  /** By the user, who has gone through the list. */
  isChosen: boolean;
}
const NOTHING: Found = {
  suggestions: [],
  isInsideDiceExpression: false,
  selected: 0,
  isChosen: false,
};

const moveSelection = (step: number) => (found: Found) => {
  const count = found.suggestions.length;
  return count > 0 ? { ...found, selected: (found.selected + step + count) % count, isChosen: true } : found;
};

/** What completes the text that is being written, as its input reports it. For `InputToolbar`. */
export const useChatSuggestions = ({
  campaign,
  sheetTemplate,
  character,
  userCampaign,
  options,
}: SuggestionSources) => {
  const { t } = useTranslation();
  const suggestionsMap = useMemo(
    () => getSuggestionsMap(t, { campaign, sheetTemplate, character, userCampaign, options }),
    [t, campaign, sheetTemplate, character, userCampaign, options],
  );
  const isWholeTextDice = !!options?.editingDiceExpressions;

  const [found, setFound] = useState(NOTHING);
  const reported = useRef({ text: '', cursor: 0 });

  const find = useMemo(() => {
    const suggest = createSuggester(t, suggestionsMap);
    return () => {
      const { text, cursor } = reported.current;
      const isInsideDiceExpression = isWholeTextDice || checkInsideDiceExpression(text, cursor);
      return {
        suggestions: suggest(text, cursor, isInsideDiceExpression),
        isInsideDiceExpression,
        firstKey: getFirstKey(text, cursor),
      };
    };
  }, [t, suggestionsMap, isWholeTextDice, reported]);

  const evaluate = useMemo(() => {
    const run = () => {
      const now = find();
      setFound(held => {
        const next = { ...(isEqual(held.suggestions, now.suggestions) ? held : NOTHING), ...now };
        return isEqual(held, next) ? held : next;
      });
    };
    return debounce(run, PAUSE_MS, { maxWait: LONGEST_WAIT_MS });
  }, [find]);

  // The list follows its sources also while nobody types.
  useEffect(() => {
    evaluate();
    return () => evaluate.cancel();
  }, [evaluate]);

  const onChatStateUpdated = useCallback(
    (text: string, cursor: number) => {
      reported.current = { text, cursor };
      evaluate();
      // Sent or dismissed: the list has no reason to stay.
      if (!text) evaluate.flush();
    },
    [evaluate, reported],
  );
  /** The list comes a moment after the text: where its entry no longer completes what was typed since, another may. */
  const findCompletion = useCallback(
    (entry?: SuggestionEntry) => {
      const { suggestions } = find();
      return suggestions.find(({ key }) => key === entry?.key) ?? suggestions[0];
    },
    [find],
  );
  const onSelectPreviousSuggestion = useCallback(() => setFound(moveSelection(-1)), []);
  /** Into a list whose first entry is not marked yet, the way leads to that one. */
  const onSelectNextSuggestion = useCallback(
    (isMarked = true) => setFound(moveSelection(isMarked ? 1 : 0)),
    [],
  );

  const { suggestions, isInsideDiceExpression, firstKey, selected, isChosen } = found;
  return {
    suggestions,
    suggestionsMap,
    isInsideDiceExpression,
    firstKey,
    /** For a keyboard: phones have none. */
    selectedSuggestion: isWeb ? suggestions[selected] : undefined,
    isSuggestionChosen: isChosen,
    onChatStateUpdated,
    findCompletion,
    onSelectPreviousSuggestion,
    onSelectNextSuggestion,
  };
};
export type ChatSuggestions = ReturnType<typeof useChatSuggestions>;
