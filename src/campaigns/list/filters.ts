/*
 * Keeps the chat list's filters in shared state under one key, which the search field, the panel
 * and the count on its button read.
 */
import omit from 'lodash/omit';
import { useCallback } from 'react';
import { CHAT_USER_STATUS_FILTERS } from '../../core/chatEnums';
import type { ChatFilters } from '../../core/sharedValues';
import { CHAT_FILTERS, useSyncData } from '../../core/syncData';

const DEFAULT_FILTERS: ChatFilters = { userStatus: CHAT_USER_STATUS_FILTERS.NOT_ARCHIVED };

/** What the chat list shows, until the app ends. */
export const useChatFilters = () => useSyncData(CHAT_FILTERS, DEFAULT_FILTERS);

/** One field of it. */
export const useChatFiltersProperty = <Field extends keyof ChatFilters>(field: Field) => {
  const [filters, setFilters] = useChatFilters();
  // Passes a function of the current filters, so that several fields set in a row, as the panel
  // does on Apply, keep one another's values.
  const set = useCallback(
    (value: ChatFilters[Field]) => setFilters(current => ({ ...current, [field]: value })),
    [setFilters, field],
  );
  // Takes the field out altogether instead of storing an empty value.
  const remove = useCallback(
    () => setFilters(current => omit(current, field) as ChatFilters),
    [setFilters, field],
  );
  return [filters[field], set, remove] as const;
};

/** How many of the panel's marks are set. */
export const countFilters = ({ type = [], userStatus, lookingForPlayers }: ChatFilters) =>
  type.length + Number(!!lookingForPlayers) + Number(userStatus === CHAT_USER_STATUS_FILTERS.ARCHIVED);
