import { useEffect, useMemo, useState } from 'react';
import { useIsConnected } from '../../core/connectivity';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { useUserId } from '../../core/store';
import { type Empty, useRefListMemo, useRefRef } from '../accessors/refs';
import { useListener, useListenerList } from '../accessors/useListener';
import { Q } from '../local/conditions';
import type { RealtimeRef } from '../refs/types';
import { deviceDb, syncDb } from './databases';
import type { Contact, Presence, User, UserNotif, UserPrivate } from './records';
import { dbUsers, dbUsersNotif, dbUsersPrivate, dbUsersStatus, fsUserContacts } from './references';
import { dbUsersRefCache, dbUsersRemoteRefCache } from './userCaches';
import { checkUserIsOnline, getContactBlockedData } from './userRules';

type UserIdOrNone = string | Empty;

/** The public profile. The user's own, and one that must be new, come from the server itself. */
export const useUser = (userId: UserIdOrNone, forceRemote = false) => {
  const me = useUserId();
  const ref = useRefRef(syncDb, userId && dbUsers.child(userId));
  const isRemote = forceRemote || userId === me;
  return useListener<User, RealtimeRef | undefined>(ref, isRemote ? dbUsersRemoteRefCache : dbUsersRefCache);
};

/** Public profiles in the order of the ids. */
export const useUsers = (userIds: readonly UserIdOrNone[] | undefined) => {
  const refs = useRefListMemo(userIds?.map(userId => (userId ? dbUsers.child(userId) : undefined)));
  return useListenerList<User, typeof refs>(refs, dbUsersRefCache);
};

/** Whether the user's own phone number is confirmed; nothing while the profile loads. */
export const useMobileConfirmed = () => useUser(useUserId())[0]?.protected?.mobileConfirmed;

const NOBODY: readonly string[] = [];

/** The public profiles that there are, in the order of the ids. */
export const useUsersList = (userIds: readonly string[] = NOBODY) => {
  const [users, meta] = useUsers(userIds);
  return [useMemo(() => users?.filter(user => !!user) ?? [], [users]), meta] as const;
};

/** The user's own private record: the local copy, which the sign-in keeps up to date. */
export const useUserPrivate = () => {
  const me = useUserId();
  return syncDb.useRefLocal<UserPrivate>(me && dbUsersPrivate.child(me));
};

/** How a user is told of news: the copy of this device until the server answers. */
export const useUserNotif = (userId: UserIdOrNone) =>
  syncDb.useRef<UserNotif>(userId && dbUsersNotif.child(userId));

export const useUserContact = (userId: UserIdOrNone) => {
  const me = useUserId();
  const contacts = useMemo(() => me && fsUserContacts(me), [me]);
  return syncDb.useDoc<Contact>(contacts, userId || undefined);
};

export const useUserContactBlockInfo = (userId: UserIdOrNone) => {
  const [contact] = useUserContact(userId);
  return useMemo(() => getContactBlockedData(contact), [contact]);
};

/** How many campaigns of this device have the user as a member; private chats count only when they are asked for. */
export const useCampaignsInCommonCount = (userId: UserIdOrNone, includePrivate = false) => {
  const isLoaded = deviceDb.useIsLoaded();
  const [found, setFound] = useState({ userId, includePrivate, count: 0 });

  useEffect(() => {
    // A logout closes the database under screens that are still shown.
    const fields = isLoaded ? deviceDb.getCollectionFields(CAMPAIGNS) : undefined;
    if (!userId || !fields) return undefined;
    const {
      membersArray = '',
      localStatus = '',
      contact = '',
    } = Object.fromEntries(fields.map(({ name, column }) => [name, column]));
    const conditions = [
      // The ids lie there as texts of JSON; the quotes keep an id from matching a part of another.
      Q.where(membersArray, Q.like(`%"${Q.sanitizeLikeString(userId)}"%`)),
      Q.where(localStatus, Q.eq(CAMPAIGN_LOCAL_STATUS.ACTIVE)),
      ...(includePrivate ? [] : [Q.where(contact, Q.eq(false))]),
    ];
    return deviceDb.localDb.queryNativeCountListener(CAMPAIGNS, conditions, count =>
      setFound({ userId, includePrivate, count }),
    );
  }, [userId, isLoaded, includePrivate]);

  return found.userId === userId && found.includePrivate === includePrivate ? found.count : 0;
};

/**
 * Whether another user is online. Nothing for oneself, where either has blocked the other, and with `requireCommon` for
 * a user with whom one shares no chat.
 */
export const useUserStatus = (userId: UserIdOrNone, requireCommon = false) => {
  const me = useUserId();
  const [contact, { loading }] = useUserContact(userId);
  const inCommon = useCampaignsInCommonCount(requireCommon && userId, true);
  const isVisible =
    userId !== me && !loading && !getContactBlockedData(contact).anyBlock && (!requireCommon || inCommon > 0);
  return syncDb.useRefRemote<Presence>(isVisible && userId && dbUsersStatus.child(userId));
};

/** Without a connection nobody counts as online: who is there cannot be known. */
export const useUserOnline = (userId: UserIdOrNone, requireCommon = false) => {
  const isConnected = useIsConnected() !== false;
  return checkUserIsOnline(useUserStatus(userId, requireCommon)[0]) && isConnected;
};
