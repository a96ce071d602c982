import { useMemo } from 'react';
import { USER_ACTIVITIES_FIELDS } from '../../core/fields';
import { useUserId } from '../../core/store';
import {
  CONSUMING_NEW_MESSAGES,
  getConsumingNewMessagesKey,
  getSyncData,
  setSyncData,
  useSyncData,
} from '../../core/syncData';
import { OP } from '../db/vocabulary';
import { useCollection } from './cloud';
import { deviceDb } from './databases';
import { fsMessages, MESSAGE_READ, MESSAGE_STATUS } from './messages';
import { fsUserActivities } from './references';

/** Says whether the user is reading a chat's new messages as they come. */
export const setConsumingNewMessages = (campaignId: string, consuming: boolean) => {
  setSyncData(getConsumingNewMessagesKey(campaignId), consuming);
  // Another chat may have been opened since.
  const isOther = !consuming && getSyncData(CONSUMING_NEW_MESSAGES) !== campaignId;
  if (!isOther) setSyncData(CONSUMING_NEW_MESSAGES, consuming ? campaignId : null);
};

/** The unread messages of others in a chat; none, unless told otherwise, while the user reads them as they come. */
export const useChatUnreadCount = (campaignId: string | undefined, hideWhileConsuming = true) => {
  const me = useUserId();
  const [isConsuming] = useSyncData(getConsumingNewMessagesKey(campaignId ?? ''));
  const query = useMemo(
    () =>
      campaignId && me
        ? fsMessages
            .where('campaignId', OP.EQUAL, campaignId)
            .where('read', OP.EQUAL, MESSAGE_READ.UNREAD)
            .where('status', OP.EQUAL, MESSAGE_STATUS.SYNC)
            .where('player', OP.NOT_EQUAL, me)
        : undefined,
    [campaignId, me],
  );
  const [unread = 0, meta, ref] = deviceDb.useCollectionCountLocal(query);
  const isHidden = meta.loading || (hideWhileConsuming && isConsuming);
  return [isHidden ? 0 : unread, meta, ref] as const;
};

/** The moderators' warnings that the user has not read yet; no count until the server has answered. */
export const useUserUnreadActivitiesCount = () => {
  const me = useUserId();
  const [unread, meta] = useCollection(
    !!me && fsUserActivities(me).where(USER_ACTIVITIES_FIELDS.UNREAD, OP.EQUAL, true),
  );
  return [unread?.length, meta] as const;
};
