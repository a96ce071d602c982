import { useMemo } from 'react';
import { useUserId } from '../../core/store';
import { deviceDb } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import { getUnreadQuery } from './readPositions';

/** The unread messages of others in all chats, or in all but one; the badges show it. */
export const useMessagesUnreadCount = (exceptChatId?: string | null) => {
  const userId = useUserId();
  const query = useMemo(() => {
    if (!userId) return undefined;
    const unread = getUnreadQuery(userId);
    return exceptChatId ? unread.where('campaignId', OP.NOT_EQUAL, exceptChatId) : unread;
  }, [userId, exceptChatId]);
  const [count = 0, meta, ref] = deviceDb.useCollectionCountLocal(query);
  return [count, meta, ref] as const;
};
