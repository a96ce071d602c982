import { CommonActions, DrawerActions, type NavigationState } from '@react-navigation/native';
import { CHAT_TYPES, type ChatType } from '../../core/chatEnums';
import { registerHost } from '../../core/host';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import type { RouteParams } from '../../core/routes';
import { getUserId } from '../../core/store';
import {
  CONSUMING_NEW_MESSAGES,
  FAILED_PAGES,
  getConsumingNewMessagesKey,
  getSyncData,
  IS_ANY_DRAWER_OPEN,
  ROUTE_SELECTED_CAMPAIGN,
  setSyncData,
  useSyncData,
} from '../../core/syncData';
import { layers } from '../../platform/layers';
import { afterPaint } from '../../ui/afterPaint';
import { keepTypingFor } from '../../ui/input-toolbar/typingForChat';
import { goOnWriting } from '../../ui/input-toolbar/useTypingAnywhere';
import { getNavigation, navigate } from './container';
import { checkIsHeldBack } from './guardedRouter';

// For flows that have no screen of their own, such as a pressed notification. Nothing opens before the container is ready.

/** They stay as they are when a route inside them changes, and would lie over it. */
const closeDrawers = (level?: NavigationState) => {
  if (level?.type === 'drawer')
    getNavigation()?.dispatch({ ...DrawerActions.closeDrawer(), target: level.key });
  for (const { state } of level?.routes ?? []) closeDrawers(state as NavigationState | undefined);
};

/** `chatId` is the campaign's or the private chat's. */
export const navigateToChat = (type: ChatType, chatId = '') => {
  const navigation = getNavigation();
  if (!navigation) return;
  keepTypingFor(chatId);
  closeDrawers(navigation.getRootState());
  if (navigation.getCurrentRoute()?.name === 'CHAT' && !getSyncData(FAILED_PAGES)) {
    // It turns into the other one at once, and its route follows: see `useAddress`.
    // A drawer that was over it has let go by then.
    if (getSyncData(ROUTE_SELECTED_CAMPAIGN) === chatId) afterPaint(goOnWriting);
    else setSyncData(ROUTE_SELECTED_CAMPAIGN, chatId);
    return;
  }
  // A private chat's route, and its address, name the other user.
  const id =
    type === CHAT_TYPES.PRIVATE_CHAT ? (contactIdFromPrivateChatId(getUserId(), chatId) ?? '') : chatId;
  const chat: RouteParams['MIDDLE_STACK'] = {
    screen: 'CHAT_DRAWER',
    params: { type, id, screen: 'CHAT_STACK', params: { screen: 'CHAT', params: { type, id } } },
  };
  const action = CommonActions.navigate('MIDDLE_STACK', chat);
  navigation.dispatch(action);
  // Until the user has answered, the chat behind an unsaved screen stays as it is.
  if (checkIsHeldBack(action)) return;
  layers.enterNextPage();
  setSyncData(ROUTE_SELECTED_CAMPAIGN, chatId);
};

export const navigateToAskedToJoin = (campaignId = '', atjId = '') =>
  navigate('ASKING_TO_JOIN_STACK', {
    screen: 'ASKING_TO_JOIN_DETAILS',
    params: { campaignId, atjId },
  });

export const navigateToAskingToJoin = (lfpId = '', atjId?: string) =>
  navigate('LOOKING_FOR_PLAYERS_DETAILS_STACK', {
    screen: 'LOOKING_FOR_PLAYERS_DETAILS',
    params: { lfpId, atjId },
  });

export const navigateToModerationWarnings = () =>
  navigate('SETTINGS_STACK', { screen: 'MODERATION_WARNINGS' });

/** Back to the home screen, with no chat selected. */
export const resetRoute = () => {
  getNavigation()?.reset({ index: 0, routes: [{ name: 'MAIN_STACK' }] });
  const consuming = getSyncData(CONSUMING_NEW_MESSAGES);
  if (consuming) setSyncData(getConsumingNewMessagesKey(consuming), false);
  setSyncData(CONSUMING_NEW_MESSAGES, null);
  setSyncData(ROUTE_SELECTED_CAMPAIGN, null);
};
registerHost({ resetRoute });

// Drawers

export const checkIsAnyDrawerOpen = () => getSyncData(IS_ANY_DRAWER_OPEN);
export const useIsAnyDrawerOpen = () => useSyncData(IS_ANY_DRAWER_OPEN)[0];

/** Whether the chat is on screen with nothing over it. */
export const checkSameCampaignFocused = (chatId?: string) => {
  const route = getNavigation()?.getCurrentRoute();
  if (!chatId || route?.name !== 'CHAT' || checkIsAnyDrawerOpen()) return false;
  const { id } = (route.params ?? {}) as { id?: string };
  return !!id && (id === chatId || id === contactIdFromPrivateChatId(getUserId(), chatId));
};
