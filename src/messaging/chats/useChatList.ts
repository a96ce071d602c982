import { useEffect, useMemo, useState } from 'react';
import { CHAT_STATUS, CHAT_USER_STATUS, CHAT_USER_STATUS_FILTERS } from '../../core/chatEnums';
import { internalError } from '../../core/errors';
import { holdsText } from '../../core/letters';
import type { ChatFilters } from '../../core/sharedValues';
import { useDeepCompareMemoize } from '../../data/accessors/memo';
import type { LiveMeta } from '../../data/accessors/useListener';
import { deviceDb, fsChats } from '../../data/app';
import type { Chat } from '../../data/app/records';
import { type Condition, Q } from '../../data/local/conditions';

const { ARCHIVED, UNREAD } = CHAT_USER_STATUS;

const USER_STATUS_TESTS = {
  [CHAT_USER_STATUS_FILTERS.ARCHIVED]: Q.eq(ARCHIVED),
  [CHAT_USER_STATUS_FILTERS.NOT_ARCHIVED]: Q.notEq(ARCHIVED),
  [CHAT_USER_STATUS_FILTERS.UNREAD]: Q.eq(UNREAD),
};

const getConditions = (
  { name, type, lookingForPlayers, userStatus, status }: ChatFilters,
  columnOf: (field: keyof Chat) => string,
): Condition[] => {
  const kinds = [
    ...(type?.length ? [Q.where(columnOf('type'), Q.oneOf([...type]))] : []),
    ...(lookingForPlayers ? [Q.where(columnOf('lookingForPlayers'), Q.eq(true))] : []),
  ];
  return [
    Q.where(columnOf('status'), Q.notEq(CHAT_STATUS.DELETED)),
    ...(status?.length ? [Q.where(columnOf('status'), Q.oneOf([...status]))] : []),
    ...(userStatus && !name ? [Q.where(columnOf('userStatus'), USER_STATUS_TESTS[userStatus])] : []),
    ...(kinds.length ? [Q.or(...kinds)] : []),
    Q.sortBy(columnOf('lastActivityAt'), Q.desc),
  ];
};

interface Found {
  rows: Chat[];
  /** Which filters the rows answer. */
  answers?: unknown;
  error?: unknown;
}

/** The rows of the chat list, live, by their last activity. While new filters load, the rows of before stay. */
export const useChatList = (filters?: ChatFilters): readonly [rows: Chat[], meta: LiveMeta] => {
  const isLoaded = deviceDb.useIsLoaded();
  const [change] = useDeepCompareMemoize(filters);
  const [{ rows, answers, error }, setFound] = useState<Found>({ rows: [] });

  useEffect(() => {
    // A logout closes the database under screens that are still shown.
    const fields = isLoaded ? deviceDb.getCollectionFields(fsChats.path) : undefined;
    if (!fields) return undefined;
    const columns = new Map(fields.map(({ name, column }) => [name, column]));
    return fsChats.onSnapshotNative(
      getConditions(filters ?? {}, field => columns.get(field) ?? ''),
      found => {
        const name = filters?.name;
        const rows = name ? found.filter(chat => holdsText(chat.name ?? '', name)) : found;
        setFound({ rows, answers: change });
      },
      failure => {
        internalError(failure, 'useChatList');
        setFound(before => ({ ...before, answers: change, error: failure }));
      },
    );
    // oxlint-disable-next-line react/exhaustive-deps -- `change` counts the changes of the filters
  }, [isLoaded, change]);

  const loading = answers !== change;
  return useMemo(() => [rows, error ? { loading, error } : { loading }], [rows, loading, error]);
};
