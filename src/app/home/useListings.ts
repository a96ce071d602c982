import { useEffect, useRef, useState } from 'react';
import { callableLfpSearch, type FoundListing } from '../../core/callables';
import { useIsConnected } from '../../core/connectivity';
import { LOAD_LFP_MAX } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { checkIfNetworkError } from '../../core/networkErrors';
import { useRetry } from '../../core/useRetry';
import { useReturn } from '../navigation/useReturn';

type Filters = NonNullable<Parameters<typeof callableLfpSearch>[0]['filters']>;

export interface Listings {
  /** What was found last; absent until the first answer. */
  listings?: FoundListing[];
  /** Whether the last search had no answer, for want of a connection or otherwise. */
  isFailed: boolean;
  /** Absent without a connection, as the search then begins by itself. */
  retry?: () => void;
}

/**
 * Searches once for given filters, which must stay the same object. A search that was in vain begins again by itself, or
 * when it is asked to.
 */
export const useListings = (filters: Filters, context: string): Listings => {
  const isOffline = useIsConnected() === false;
  const [listings, setListings] = useState<FoundListing[]>();
  const [failure, setFailure] = useState<unknown>();
  /** Who knows of the failure is not told again. */
  const [attempt, setAttempt] = useState({ isQuiet: false });
  const answered = useRef<Filters>(undefined);

  useEffect(() => {
    if (isOffline || answered.current === filters) return undefined;
    let isWanted = true;
    const search = async () => {
      if (!attempt.isQuiet) setFailure(undefined);
      try {
        const found = await callableLfpSearch({ filters, skip: 0, limit: LOAD_LFP_MAX });
        if (!isWanted) return;
        answered.current = filters;
        setListings(found);
        setFailure(undefined);
      } catch (error) {
        if (!isWanted) return;
        setFailure(error);
        if (!attempt.isQuiet) unknownError(error, context);
      }
    };
    void search();
    return () => {
      isWanted = false;
    };
  }, [filters, isOffline, attempt, context]);

  useRetry(checkIfNetworkError(failure) && failure, () => setAttempt({ isQuiet: true }));

  // That nobody looks for players is soon no longer true.
  useReturn(() => {
    if (listings?.length !== 0) return;
    answered.current = undefined;
    setAttempt({ isQuiet: true });
  });

  return {
    listings,
    isFailed: !!failure || isOffline,
    retry: isOffline ? undefined : () => setAttempt({ isQuiet: false }),
  };
};
