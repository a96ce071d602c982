import isEqual from 'lodash/isEqual';
import pickBy from 'lodash/pickBy';
import { LFP_BASE_FILTER } from '../../core/constants';
import type { StoredFilter } from './lfpFilters';

const isList = (types: StoredFilter['types']): types is Extract<typeof types, readonly unknown[]> =>
  Array.isArray(types);

/** The stored filter with a tick for each chosen type, as check boxes take it. */
export const getInitialValues = (filters: StoredFilter): StoredFilter =>
  isList(filters.types)
    ? { ...filters, types: Object.fromEntries(filters.types.map(type => [type, true])) }
    : filters;

const toComparable = (filters: StoredFilter) => {
  const values = getInitialValues(filters);
  // A type that was ticked and unticked again is as if it had never been touched.
  return { ...values, types: pickBy(values.types) };
};

export const checkIsBaseFilter = (filters: StoredFilter) =>
  isEqual(toComparable(filters), toComparable(LFP_BASE_FILTER));
