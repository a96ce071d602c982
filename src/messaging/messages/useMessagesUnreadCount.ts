import { useMemo } from 'react';
import { useUserId } from '../../core/store';
import { deviceDb } from '../../data/app';
import { getUnreadQuery } from './readPositions';

/** The unread messages of others in all chats; the badges show it. */
export const useMessagesUnreadCount = () => {
  const userId = useUserId();
  const query = useMemo(() => (userId ? getUnreadQuery(userId) : undefined), [userId]);
  const [count = 0, meta, ref] = deviceDb.useCollectionCountLocal(query);
  return [count, meta, ref] as const;
};
