/*
 * Draws the two hooks inside the same nesting of navigators that the app's chat has, and checks
 * which chat is shown against which chat the route names. One test walks through a chain of
 * states, each step starting from the chat, focus and route that the step before has left, so the
 * steps cannot be reordered.
 */
import { act, render } from '@testing-library/react';
import { useEffect, useLayoutEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { navigateToChat } from '../../app/navigation';
import { getNavigation, NavigationContainer } from '../../app/navigation/container';
import { createStackNavigator } from '../../app/navigation/createStackNavigator';
import { CHAT_TYPES } from '../../core/chatEnums';
import type { ScreenProps } from '../../core/routes';
import { setUserId, store } from '../../core/store';
import { CHAT_HAVE_FOCUS, ROUTE_SELECTED_CAMPAIGN, setSyncData } from '../../core/syncData';
import { useAddress, useShownChat } from './useShownChat';

const Stack = createStackNavigator();
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

/**
 * A plain object outside React: setting isDrawn draws nothing by itself, and counts from the next
 * render of Chat.
 */
const seen: { chatId?: string; isDrawn: boolean } = { isDrawn: true };
function Chat({ route: { params } }: ScreenProps<'CHAT'>) {
  const chatId = useShownChat(params);
  useAddress(chatId, params, seen.isDrawn);
  // Without dependencies it runs after each render, so chatId is that of the last committed one.
  useEffect(() => {
    seen.chatId = chatId;
  });
  return null;
}
const ChatStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT" component={Chat} />
  </Stack.Navigator>
);
const ChatDrawer = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT_STACK" component={ChatStack} />
  </Stack.Navigator>
);
/** As the real one, it makes the chat of its route the chosen one. */
function Drawer({ route: { params } }: { route: { params?: { id?: string } } }) {
  useLayoutEffect(() => setSyncData(ROUTE_SELECTED_CAMPAIGN, params?.id), [params?.id]);
  return <ChatDrawer />;
}
const Middle = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT_DRAWER" component={Drawer} />
  </Stack.Navigator>
);

/**
 * The id as the route holds it: for a private chat that is the contact's, not the chat's.
 */
const getRouteChat = () => (getNavigation()?.getCurrentRoute()?.params as { id?: string } | undefined)?.id;
const choose = (id: string) => act(() => navigateToChat(CHAT_TYPES.CAMPAIGN, id));

test('a chosen chat shows at once; its route follows when it is drawn, or when something covers it', () => {
  setUserId('me');
  setSyncData(CHAT_HAVE_FOCUS, true);
  render(
    <Provider store={store}>
      <SafeAreaProvider initialMetrics={METRICS}>
        <NavigationContainer>
          <Stack.Navigator>
            <Stack.Screen name="MIDDLE_STACK" component={Middle} />
          </Stack.Navigator>
        </NavigationContainer>
      </SafeAreaProvider>
    </Provider>,
  );
  choose('c1');
  expect([seen.chatId, getRouteChat()]).toEqual(['c1', 'c1']);

  // Not drawn, still in focus and both chats being campaigns: nothing makes the route due, so it
  // stays at c1 while c2 shows. Losing the focus then brings it to c2.
  seen.isDrawn = false;
  choose('c2');
  expect([seen.chatId, getRouteChat()]).toEqual(['c2', 'c1']);
  act(() => setSyncData(CHAT_HAVE_FOCUS, false));
  expect([seen.chatId, getRouteChat()]).toEqual(['c2', 'c2']);

  // The browser's arrows and addresses change the route: the chat that was chosen before must not win over it.
  seen.isDrawn = true;
  // Focus returns first, so that c2 is the chosen chat again when the route moves to c3.
  act(() => setSyncData(CHAT_HAVE_FOCUS, true));
  const params = { type: CHAT_TYPES.CAMPAIGN, id: 'c3' };
  act(() =>
    getNavigation()?.navigate('MIDDLE_STACK', {
      screen: 'CHAT_DRAWER',
      params: { ...params, screen: 'CHAT_STACK', params: { screen: 'CHAT', params } },
    }),
  );
  expect([seen.chatId, getRouteChat()]).toEqual(['c3', 'c3']);

  // In a wide window the details beside a campaign go with its route: the chat must not be drawn in their room first.
  vi.spyOn(document.documentElement, 'clientWidth', 'get').mockReturnValue(1280);
  // The mocked width alone tells nobody; the event makes the window's listeners measure again.
  act(() => void window.dispatchEvent(new Event('resize')));
  seen.isDrawn = false;
  // From campaign c3 to a private chat on a large screen the route is due at once, though isDrawn
  // is false and the focus is kept. For the user me, the chat ann,me gives the route id ann.
  act(() => navigateToChat(CHAT_TYPES.PRIVATE_CHAT, 'ann,me'));
  expect(getRouteChat()).toBe('ann');
  setUserId(null);
  vi.restoreAllMocks();
});
