import { useMemo } from 'react';
import { useUserId } from '../../core/store';
import { syncDb } from '../../data/app';
import { fsUserContacts } from '../../data/app/references';
import { OP } from '../../data/db/vocabulary';

export const BLOCKED_PATH = 'protected.blocked';

const useBlockedQuery = () => {
  const me = useUserId();
  return useMemo(() => !!me && fsUserContacts(me).where(BLOCKED_PATH, OP.NOT_EQUAL, null), [me]);
};

/** The contacts that the user has blocked, of those that the loaders keep on this device. */
export const useUsersContactsBlocked = () => syncDb.useCollectionLocal(useBlockedQuery());

export const useUsersContactsBlockedCount = () => syncDb.useCollectionCountLocal(useBlockedQuery());
