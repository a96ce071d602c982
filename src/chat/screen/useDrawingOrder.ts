import { useCallback, useEffect, useState } from 'react';
import { updateCampaignLastActiveAt } from '../../messaging/chats/campaigns';

/** Whoever waits longer for the messages can write before they come. */
const PATIENCE = 300;

/** The messages come first: whether they are seen, so that the rest can be drawn, and what their list calls then. */
export const useDrawingOrder = (chatId: string | undefined) => {
  const [seenChat, setSeenChat] = useState<string>();
  const onMessagesSeen = useCallback(() => setSeenChat(chatId), [chatId]);
  useEffect(() => {
    const timer = setTimeout(onMessagesSeen, PATIENCE);
    return () => clearTimeout(timer);
  }, [onMessagesSeen]);
  const areMessagesSeen = !!chatId && seenChat === chatId;
  useEffect(() => {
    if (areMessagesSeen) updateCampaignLastActiveAt(chatId).catch(() => undefined);
  }, [chatId, areMessagesSeen]);
  return [areMessagesSeen, onMessagesSeen] as const;
};
