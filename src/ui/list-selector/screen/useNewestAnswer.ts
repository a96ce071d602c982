import { useCallback, useEffect, useRef, useState } from 'react';
import { logger } from '../../../core/logger';
import { type ListOption, sortByTitle } from '../options';

export interface Answer {
  options?: ListOption[];
  isLoading?: boolean;
  error?: unknown;
}

/**
 * The options that were asked for last, sorted. Answers to earlier questions, and those that come after the screen has
 * closed, are dropped.
 */
export const useNewestAnswer = (initial?: Answer) => {
  const [answer, setAnswer] = useState(initial);
  const turn = useRef(0);

  const drop = useCallback(() => {
    turn.current++;
    setAnswer(undefined);
  }, []);
  const ask = useCallback(async (question: () => Promise<ListOption[]>) => {
    const own = ++turn.current;
    const tell = (next: Answer) => {
      if (own === turn.current) setAnswer(next);
    };
    tell({ isLoading: true });
    try {
      tell({ options: sortByTitle(await question()) });
    } catch (error) {
      logger.info('options of a list', error);
      tell({ error });
    }
  }, []);
  useEffect(
    () => () => {
      turn.current++;
    },
    [],
  );
  return { answer, ask, drop };
};
