import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CHAT_TYPES } from '../../core/chatEnums';
import { logger } from '../../core/logger';
import { getPrivateChatId } from '../../core/privateChat';
import type { Destination } from '../../core/routes';
import { resetStore, setUserId } from '../../core/store';
import {
  CONSUMING_NEW_MESSAGES,
  FAILED_PAGES,
  getConsumingNewMessagesKey,
  getSyncData,
  IS_ANY_DRAWER_OPEN,
  ROUTE_SELECTED_CAMPAIGN,
  setSyncData,
} from '../../core/syncData';
import { i18n } from '../../i18n';
import { getNavigation, isReadyRef, NavigationContainer, navigate } from './container';
import { createStackModalNavigator } from './createStackModalNavigator';
import { createStackNavigator } from './createStackNavigator';
import { checkSameCampaignFocused, navigateToChat, resetRoute } from './destinations';
import { getEvaluatedScreenProps, type ScreenArgs } from './screenOptions';

const Root = createStackNavigator();
const Modal = createStackModalNavigator();
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

const show = (name: string) =>
  function Shown({ route }: { route: { params?: { id?: string } } }) {
    if (route.params?.id === 'broken') throw new Error('a record that cannot be drawn');
    return <Text>{`${name} ${JSON.stringify(route.params ?? {})}`}</Text>;
  };
const Chat = show('chat');
const Nested = ({ name, inner }: { name: string; inner: React.ComponentType<never> }) => (
  <Root.Navigator>
    <Root.Screen name={name} component={inner} />
  </Root.Navigator>
);
const ChatStack = () => <Nested name="CHAT" inner={Chat} />;
const ChatDrawer = () => <Nested name="CHAT_STACK" inner={ChatStack} />;
const Middle = () => <Nested name="CHAT_DRAWER" inner={ChatDrawer} />;
const Settings = () => (
  <Modal.Navigator>
    <Modal.Screen name="SETTINGS" component={show('settings')} />
    <Modal.Screen name="WHATS_NEW" component={show('news')} />
  </Modal.Navigator>
);

const open = () =>
  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer>
        <Root.Navigator>
          <Root.Screen name="MAIN_STACK" component={show('home')} />
          <Root.Screen name="MIDDLE_STACK" component={Middle} />
          <Root.ModalStack name="SETTINGS_STACK" component={Settings} />
        </Root.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
const getRoute = () => getNavigation()?.getCurrentRoute();

beforeEach(async () => {
  await i18n.init({ lng: 'en' });
  window.history.replaceState(null, '', '/');
  isReadyRef.current = undefined;
  setUserId('anna');
});
afterEach(() => {
  resetStore();
});

test('a route opens only when a navigator knows it, and each change of screen is noted once', () => {
  expect(navigate('SETTINGS_STACK')).toBe(false);
  open();
  const seen = () => logger.entries.filter(({ kind }) => kind === 'route').map(({ values }) => values[0]);
  const before = seen().length;
  const go = (...destination: Destination) => {
    let isOpened = false;
    act(() => {
      isOpened = navigate(...destination);
    });
    return isOpened;
  };

  expect(go('AUTH_STACK')).toBe(false);
  expect(getRoute()?.name).toBe('MAIN_STACK');
  expect(go('SETTINGS_STACK')).toBe(true);
  go('SETTINGS_STACK', { screen: 'SETTINGS' });
  go('SETTINGS_STACK', { screen: 'WHATS_NEW' });
  act(() => getNavigation()?.goBack());
  expect(seen().slice(before)).toEqual(['SETTINGS', 'WHATS_NEW', 'SETTINGS']);
});

test('a chat opens from anywhere, is known while it is in front, and is left for the home screen', () => {
  open();
  const chatId = getPrivateChatId('anna', 'ben') as string;
  act(() => {
    navigate('SETTINGS_STACK');
  });
  act(() => navigateToChat(CHAT_TYPES.PRIVATE_CHAT, chatId));
  expect(getRoute()).toMatchObject({ name: 'CHAT', params: { type: CHAT_TYPES.PRIVATE_CHAT, id: 'ben' } });
  expect(getSyncData(ROUTE_SELECTED_CAMPAIGN)).toBe(chatId);
  expect([chatId, 'ben', 'other', undefined].map(checkSameCampaignFocused)).toEqual([
    true,
    true,
    false,
    false,
  ]);
  setSyncData(IS_ANY_DRAWER_OPEN, true);
  expect(checkSameCampaignFocused(chatId)).toBe(false);
  setSyncData(IS_ANY_DRAWER_OPEN, false);

  setSyncData(CONSUMING_NEW_MESSAGES, 'c1');
  act(resetRoute);
  expect(getRoute()?.name).toBe('MAIN_STACK');
  expect(getSyncData(getConsumingNewMessagesKey('c1'))).toBe(false);
  expect(getSyncData(CONSUMING_NEW_MESSAGES)).toBeNull();
});

test('a page that cannot be drawn says so, and the app goes on', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  open();
  act(() => navigateToChat(CHAT_TYPES.CAMPAIGN, 'broken'));
  screen.getByText(/^This page could not be shown/);
  act(() => navigateToChat(CHAT_TYPES.CAMPAIGN, 'c1'));
  screen.getByText(/^chat .*c1/);
  expect(getSyncData(FAILED_PAGES)).toBe(0);
  vi.restoreAllMocks();
});

test("a screen's own options win over the navigator's, those over its kind's, and an absent one over none", () => {
  const theme = { backgroundBasicColor3: 'three' } as never;
  const merge = (own: object, navigator: object) =>
    getEvaluatedScreenProps(
      { name: 'CHAT', options: () => own },
      navigator,
      { title: 'kind', headerStyle: { height: 10, elevation: 4 } },
      theme,
    ).options({} as ScreenArgs);

  expect(merge({ title: undefined, headerLevel: 3 }, {})).toMatchObject({
    headerMode: 'screen',
    title: 'kind',
    headerStyle: { height: 10, elevation: 0, backgroundColor: 'three' },
  });
  expect(
    merge({ headerLevel: 3 }, { title: 'navigator', headerStyle: { backgroundColor: 'own' } }),
  ).toMatchObject({
    title: 'navigator',
    headerStyle: { backgroundColor: 'own' },
  });
});
