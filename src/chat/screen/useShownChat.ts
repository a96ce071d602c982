import { useEffect, useLayoutEffect } from 'react';
import { host } from '../../core/host';
import type { ScreenProps } from '../../core/routes';
import { useUserId } from '../../core/store';
import {
  CHAT_HAVE_FOCUS,
  clearSyncData,
  ROUTE_SELECTED_CAMPAIGN,
  setSyncData,
  useSyncData,
} from '../../core/syncData';
import { updateCampaignLastActiveAt } from '../../messaging/chats/campaigns';
import { getChatCampaignId } from './getChatCampaignId';

/** The chat that was chosen last, else that of the route. Tells the other screens while it has the focus. */
export const useShownChat = (params: ScreenProps<'CHAT'>['route']['params'] | undefined) => {
  const routeChat = getChatCampaignId(useUserId(), params);
  const [selected] = useSyncData<string | null>(ROUTE_SELECTED_CAMPAIGN);
  const [hasFocus] = useSyncData<boolean>(CHAT_HAVE_FOCUS);
  const chatId = selected || routeChat;

  useLayoutEffect(() => {
    if (chatId) updateCampaignLastActiveAt(chatId).catch(() => undefined);
    else host.resetRoute();
  }, [chatId]);
  useEffect(() => {
    setSyncData(ROUTE_SELECTED_CAMPAIGN, chatId);
    return () => clearSyncData(ROUTE_SELECTED_CAMPAIGN);
  }, [chatId]);
  // After the one above: a chat without the focus leaves the key clear, and shows what its route says.
  useEffect(() => {
    if (hasFocus) setSyncData(ROUTE_SELECTED_CAMPAIGN, chatId);
    else clearSyncData(ROUTE_SELECTED_CAMPAIGN);
  }, [chatId, hasFocus]);
  return chatId;
};
