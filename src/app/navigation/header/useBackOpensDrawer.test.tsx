import { DrawerActions, useNavigation } from '@react-navigation/native';
import { act, render } from '@testing-library/react';
import { BackHandler } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test, vi } from 'vitest';
import { i18n } from '../../../i18n';
import { getNavigation, NavigationContainer } from '../container';
import { createDrawerNavigator } from '../createDrawerNavigator';
import { checkIsAnyDrawerOpen } from '../destinations';
import { useDrawerKeyboardController } from '../useDrawerKeyboardController';
import { useBackOpensDrawer } from './useBackOpensDrawer';

vi.mock('../../../core/env', async load => ({ ...(await load<object>()), isMobile: true }));

const Drawer = createDrawerNavigator();
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};
const Menu = () => {
  useDrawerKeyboardController();
  return null;
};
const Home = () => {
  useBackOpensDrawer(useNavigation());
  return null;
};

test('the back button opens the menu and then leaves the app; a menu opened by hand it closes', async () => {
  await i18n.init({ lng: 'en' });
  const listeners: (() => unknown)[] = [];
  vi.spyOn(BackHandler, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener);
    return { remove: () => void listeners.splice(listeners.indexOf(listener), 1) };
  });
  const exitApp = vi.spyOn(BackHandler, 'exitApp');
  /** Whether anybody took it; who listens last is asked first. */
  const pressBack = () => {
    let isTaken = false;
    act(() => {
      isTaken = listeners.toReversed().some(listener => listener());
    });
    return isTaken;
  };
  const move = (action: 'openDrawer' | 'closeDrawer') =>
    act(() => getNavigation()?.dispatch(DrawerActions[action]()));

  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer>
        <Drawer.Navigator drawerRole="navigation" drawerContent={() => <Menu />}>
          <Drawer.Screen name="WELCOME_STACK" component={Home} />
        </Drawer.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  expect(pressBack()).toBe(true);
  expect(checkIsAnyDrawerOpen()).toBe(true);
  expect(exitApp).not.toHaveBeenCalled();
  expect(pressBack()).toBe(true);
  expect(exitApp).toHaveBeenCalledOnce();

  move('closeDrawer');
  move('openDrawer');
  // The drawer's own listener, which only phones have, does the rest.
  expect(pressBack()).toBe(false);
  expect(exitApp).toHaveBeenCalledOnce();
});
