import { useEffect, useLayoutEffect, useState } from 'react';
import { CHAT_TYPES } from '../../core/chatEnums';
import { host } from '../../core/host';
import { useNavigation } from '../../core/navigation';
import { checkPrivateChat, contactIdFromPrivateChatId } from '../../core/privateChat';
import type { ScreenProps } from '../../core/routes';
import { useUserId } from '../../core/store';
import {
  CHAT_HAVE_FOCUS,
  clearSyncData,
  getSyncData,
  ROUTE_SELECTED_CAMPAIGN,
  setSyncData,
  useSyncData,
} from '../../core/syncData';
import { useIsLargeScreen } from '../../ui/kit';
import { getChatCampaignId } from './getChatCampaignId';

type Params = ScreenProps<'CHAT'>['route']['params'] | undefined;

/** The chat that was chosen last, else that of the route: a screen that is new comes with a chat of its own. */
export const useChatId = (params: Params) => {
  const routeChat = getChatCampaignId(useUserId(), params);
  const [selected] = useSyncData(ROUTE_SELECTED_CAMPAIGN);
  const [before, setBefore] = useState(selected);
  if (before && before !== selected) setBefore(undefined);
  return (selected !== before && selected) || routeChat;
};

/** Tells the other screens of the chat while it has the focus. */
export const useShownChat = (params: Params) => {
  const [hasFocus] = useSyncData(CHAT_HAVE_FOCUS);
  const chatId = useChatId(params);

  useLayoutEffect(() => {
    if (!chatId) host.resetRoute();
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

/**
 * The route, and with it the address, follows a chat that was chosen. Each change of a route draws all navigators, so the
 * chat comes first, unless it is about to lose the focus, or the route changes the room that it has.
 */
export const useAddress = (chatId: string | undefined, params: Params, isChatDrawn: boolean) => {
  const navigation = useNavigation();
  const me = useUserId();
  const [hasFocus] = useSyncData(CHAT_HAVE_FOCUS);
  const isBehind = !!chatId && chatId !== getChatCampaignId(me, params);
  // Beside campaigns stand their details.
  const isResized =
    useIsLargeScreen() && checkPrivateChat(chatId) !== (params?.type === CHAT_TYPES.PRIVATE_CHAT);
  const isDue = isBehind && (isChatDrawn || !hasFocus || isResized);
  useEffect(() => {
    // An address or the browser's arrows may have led to another chat since this one was drawn.
    const selected = getSyncData(ROUTE_SELECTED_CAMPAIGN);
    if (!isDue || (selected && selected !== chatId)) return;
    const contactId = contactIdFromPrivateChatId(me, chatId);
    const next = contactId
      ? { type: CHAT_TYPES.PRIVATE_CHAT, id: contactId }
      : { type: CHAT_TYPES.CAMPAIGN, id: chatId };
    // The route of the drawer with the campaign's details first, which is a step for the browser's arrows; then its own, which
    // names the address.
    navigation.getParent()?.getParent()?.replaceParams(next);
    navigation.replaceParams(next);
  }, [isDue, chatId, me, navigation]);
};
