import { useCallback, useEffect, useState } from 'react';
import {
  clearSyncData,
  getSyncData,
  type SyncKey,
  type SyncValues,
  setSyncData,
  syncDataListenerOnce,
} from './syncData';

/**
 * How one screen asks another: the question lies under one shared key, and the answer comes under another or takes its
 * place. The other screen calls `useQuestion`; opened by its address it finds none.
 */
export const createQuestion = <Asked extends SyncKey, Answered extends SyncKey>(
  asked: Asked,
  answered: Answered,
) => {
  /** A screen that was left ends only when it has slid away, and must not answer what was asked since. */
  let latest = 0;
  return {
    /** Ends with the answer, or with nothing when the other screen is left, cannot open, or something else is asked. */
    ask: (question: SyncValues[Asked], openScreen: () => unknown) =>
      new Promise<SyncValues[Answered] | undefined>(resolve => {
        clearSyncData(answered);
        latest += 1;
        setSyncData(asked, question);
        syncDataListenerOnce(answered, answer => {
          clearSyncData(asked);
          clearSyncData(answered);
          resolve(answer);
        });
        if (openScreen() === false) clearSyncData(answered);
      }),

    useQuestion: () => {
      const [{ question, number }] = useState(() => ({ question: getSyncData(asked), number: latest }));
      const answer = useCallback(
        (value: SyncValues[Answered]) => {
          if (question !== undefined && number === latest) setSyncData(answered, value);
        },
        [question, number],
      );
      useEffect(
        () => () => {
          if (question !== undefined && number === latest) clearSyncData(answered);
        },
        [question, number],
      );
      return [question, answer] as const;
    },
  };
};
