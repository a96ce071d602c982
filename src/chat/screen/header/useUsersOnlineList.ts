import isEqual from 'lodash/isEqual';
import { useMemo } from 'react';
import { useIsConnected } from '../../../core/connectivity';
import { useUserId } from '../../../core/store';
import { useKept, useMemoIsEqual } from '../../../data/accessors/memo';
import {
  checkUserIsOnline,
  dbUsersStatus,
  fsUserContacts,
  getContactBlockedData,
  syncDb,
} from '../../../data/app';

const NOBODY: string[] = [];
const isChanged = (held: boolean[], next: boolean[]) => !isEqual(held, next);

/**
 * One flag for each id, in their order. The user, and whoever has blocked them or whom they have blocked, count as away;
 * without a connection everybody.
 */
export const useUsersOnlineList = (userIds: readonly string[] = NOBODY) => {
  const me = useUserId();
  const isConnected = useIsConnected() !== false;
  const contactsRef = useMemo(() => me && fsUserContacts(me), [me]);
  const [contacts, { loading }] = syncDb.useCollectionList(contactsRef, userIds);
  const visible = userIds.map(
    (userId, i) => !loading && userId !== me && !getContactBlockedData(contacts?.[i]).anyBlock,
  );
  const refs = useMemoIsEqual(
    () => userIds.map((userId, i) => (visible[i] ? dbUsersStatus.child(userId) : undefined)),
    [userIds, visible],
  );
  const [statuses] = syncDb.useRefsListRemote(refs);
  return useKept(
    userIds.map((_, i) => isConnected && !!visible[i] && checkUserIsOnline(statuses?.[i])),
    isChanged,
  );
};
