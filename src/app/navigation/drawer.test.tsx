import { DrawerActions } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { TextInput } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, expect, test } from 'vitest';
import { CHAT_TYPES } from '../../core/chatEnums';
import { i18n } from '../../i18n';
import { getNavigation, isReadyRef, NavigationContainer, navigate } from './container';
import { createDrawerNavigator } from './createDrawerNavigator';
import { createStackNavigator } from './createStackNavigator';
import { checkIsAnyDrawerOpen, navigateToChat } from './destinations';
import { useDrawerKeyboardController } from './useDrawerKeyboardController';

const Drawer = createDrawerNavigator();
const Stack = createStackNavigator();
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

const Content = () => {
  useDrawerKeyboardController();
  return null;
};
const Plain = () => null;
const ChatStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT" component={Plain} />
  </Stack.Navigator>
);
const ChatDrawer = () => (
  <Drawer.Navigator drawerRole="complementary" drawerContent={() => <Content />}>
    <Drawer.Screen name="CHAT_STACK" component={ChatStack} />
  </Drawer.Navigator>
);
const MiddleStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT_DRAWER" component={ChatDrawer} />
    <Stack.ModalStack name="USER_STACK" component={Plain} />
  </Stack.Navigator>
);

const draw = (children: ReactNode) => (
  <SafeAreaProvider initialMetrics={METRICS}>
    <NavigationContainer>{children}</NavigationContainer>
  </SafeAreaProvider>
);
const openDrawer = (target?: string) => {
  act(() => getNavigation()?.dispatch({ ...DrawerActions.openDrawer(), target }));
  expect(checkIsAnyDrawerOpen()).toBe(true);
};

beforeEach(async () => {
  await i18n.init({ lng: 'en' });
  window.history.replaceState(null, '', '/');
  isReadyRef.current = undefined;
});

test('a drawer that lay open covers nothing once the window is wide enough to keep it', () => {
  const drawAs = (drawerType: 'slide' | 'permanent') =>
    draw(
      <Drawer.Navigator
        drawerRole="navigation"
        screenOptions={{ drawerType }}
        drawerContent={() => <Content />}
      >
        <Drawer.Screen name="WELCOME_STACK" component={Plain} />
      </Drawer.Navigator>,
    );
  const { rerender } = render(drawAs('slide'));
  openDrawer();
  rerender(drawAs('permanent'));
  expect(checkIsAnyDrawerOpen()).toBe(false);
  rerender(drawAs('slide'));
  expect(checkIsAnyDrawerOpen()).toBe(false);
});

test('who writes already goes on while the content of a closed drawer comes', () => {
  const Chat = () => <TextInput aria-label="Message" />;
  const drawWith = (drawerContent: () => ReactNode) =>
    draw(
      <Drawer.Navigator drawerRole="navigation" drawerContent={drawerContent}>
        <Drawer.Screen name="MIDDLE_STACK" component={Chat} />
      </Drawer.Navigator>,
    );
  const { rerender } = render(drawWith(() => null));
  const field = screen.getByLabelText('Message');
  act(() => field.focus());
  rerender(drawWith(() => <Content />));
  expect(document.activeElement).toBe(field);
  openDrawer();
  expect(document.activeElement).not.toBe(field);
});

test('a chat opens in front of the menu, and of the details of the chat before', () => {
  render(
    draw(
      <Drawer.Navigator drawerRole="navigation" drawerContent={() => <Content />}>
        <Drawer.Screen name="MIDDLE_STACK" component={MiddleStack} />
      </Drawer.Navigator>,
    ),
  );
  act(() => navigateToChat(CHAT_TYPES.CAMPAIGN, 'c1'));
  openDrawer();
  act(() => void navigate('USER_STACK', { screen: 'USER_PUBLIC_PROFILE', params: { userId: 'ben' } }));
  act(() => navigateToChat(CHAT_TYPES.CAMPAIGN, 'c2'));
  expect(getNavigation()?.getCurrentRoute()).toMatchObject({ name: 'CHAT', params: { id: 'c2' } });
  expect(checkIsAnyDrawerOpen()).toBe(false);

  openDrawer(getNavigation()?.getRootState()?.key);
  act(() => navigateToChat(CHAT_TYPES.CAMPAIGN, 'c2'));
  expect(checkIsAnyDrawerOpen()).toBe(false);
});
