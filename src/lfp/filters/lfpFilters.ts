import { useMemo } from 'react';
import {
  type AppState,
  resetLfpFilters as resetAction,
  setLfpFilters as setAction,
  store,
  useSelector,
} from '../../core/store';

/** What the user looks for, kept across restarts until the logout. */
export const lfpFilterSelector = (state: AppState) => state.lfpFilters;
export type StoredFilter = ReturnType<typeof lfpFilterSelector>;

export const getLfpFilters = () => lfpFilterSelector(store.getState());
export const setLfpFilters = (filters: StoredFilter) => store.dispatch(setAction(filters));
export const resetLfpFilters = () => store.dispatch(resetAction());

export const useLfpFilters = () => {
  const filters = useSelector(lfpFilterSelector);
  return useMemo(() => [filters, setLfpFilters, resetLfpFilters] as const, [filters]);
};
