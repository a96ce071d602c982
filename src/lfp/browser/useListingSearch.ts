import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { useReturn } from '../../app/navigation';
import { logEvent } from '../../core/analytics';
import { callableLfpSearch } from '../../core/callables';
import { catchUnknownError } from '../../core/errors';
import { checkIfNetworkError } from '../../core/networkErrors';
import { useRetry } from '../../core/useRetry';
import { getLfpFilters, type StoredFilter } from '../filters/lfpFilters';
import { getServerFilters } from '../filters/serverFilters';
import { createListingSearch } from './createListingSearch';

const createAppSearch = () =>
  createListingSearch({
    search: callableLfpSearch,
    onAnswer: ({ search }, page) => logEvent('LFP_SEARCH', { search: !!search, page }),
    onFailure: catchUnknownError('LookingForPlayers load'),
  });

/** Searches anew whenever the text or the stored filter changes. */
export const useListingSearch = (text: string, filters: StoredFilter) => {
  const [listings] = useState(createAppSearch);
  const state = useSyncExternalStore(listings.subscribe, listings.read, listings.read);
  const start = useCallback(
    (keepsListings?: boolean) =>
      void listings.start({ search: text, filters: getServerFilters(getLfpFilters()) }, keepsListings),
    [listings, text],
  );
  useEffect(() => start(), [start, filters]);
  useRetry(checkIfNetworkError(state.error) && state.error, listings.tryAgain);
  const renew = () => void listings.renew();
  useReturn(renew);
  useEffect(() => listings.stop, [listings]);
  return {
    ...state,
    renew,
    reset: useCallback(() => start(), [start]),
    refresh: useCallback(() => start(true), [start]),
    loadMore: useCallback(() => void listings.loadMore(), [listings]),
  };
};
