import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaInsetsContext, SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test } from 'vitest';
import { i18n } from '../../i18n';
import { SafeAreaView, Screen } from '../../ui/kit';
import { RawModal } from '../../ui/modal';
import { NavigationContainer } from './container';
import { createStackNavigator } from './createStackNavigator';

const Stack = createStackNavigator();
const PHONE = { top: 47, left: 0, right: 0, bottom: 34 };
const METRICS = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: PHONE };

const Page = () => (
  <Screen>
    <Text>Page</Text>
    <RawModal visible>
      <SafeAreaView>
        <Text>Picture</Text>
      </SafeAreaView>
    </RawModal>
  </Screen>
);

const getPadding = (text: string) => {
  let sum = 0;
  for (let node = screen.getByText(text).parentElement; node; node = node.parentElement) {
    sum += Number.parseFloat(getComputedStyle(node).paddingTop) || 0;
  }
  return sum;
};

test('only what reaches the upper edge of a phone keeps clear of its bar', async () => {
  await i18n.init({ lng: 'en' });
  const open = (headerShown: boolean) =>
    render(
      <SafeAreaProvider initialMetrics={METRICS}>
        {/* The provider itself would measure the page of the test. */}
        <SafeAreaInsetsContext.Provider value={PHONE}>
          <NavigationContainer>
            <Stack.Navigator>
              <Stack.Screen name="WELCOME" component={Page} options={{ headerShown }} />
            </Stack.Navigator>
          </NavigationContainer>
        </SafeAreaInsetsContext.Provider>
      </SafeAreaProvider>,
    );
  const { unmount } = open(true);
  expect([getPadding('Page'), getPadding('Picture')]).toEqual([0, 47]);
  unmount();
  open(false);
  expect(getPadding('Page')).toBe(47);
});
