/*
 * Checks with a real stack navigator that ImageViewer closes when its screen goes away. The order
 * matters: the dialog must have been seen open before the navigation, or its absence at the end
 * would prove nothing.
 */
import { act, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { getNavigation, NavigationContainer } from '../../../app/navigation/container';
import { createStackNavigator } from '../../../app/navigation/createStackNavigator';
import { store } from '../../../core/store';
import { IMAGE_VIEWER_PROPS, setSyncData } from '../../../core/syncData';
import { ImageViewer } from './ImageViewer';

const Stack = createStackNavigator();
const Elsewhere = () => null;
/**
 * With initial metrics SafeAreaProvider renders its children at once, without waiting for a
 * measurement.
 */
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

test('a picture does not outlast the chat that it was opened in', async () => {
  render(
    <Provider store={store}>
      <SafeAreaProvider initialMetrics={METRICS}>
        <NavigationContainer>
          <Stack.Navigator>
            <Stack.Screen name="CHAT" component={ImageViewer} />
            <Stack.Screen name="COMING_SOON" component={Elsewhere} />
          </Stack.Navigator>
        </NavigationContainer>
      </SafeAreaProvider>
    </Provider>,
  );
  const picture = { source: { uri: 'data:image/png;base64,AA==' }, imageInfo: { player: 'ann' } };
  act(() => setSyncData(IMAGE_VIEWER_PROPS, picture));
  await screen.findByRole('dialog');
  // Leaving CHAT runs the cleanup of the viewer's focus effect, which clears the key. The key's
  // value lives outside the component, so without that the viewer mounted by the next reset would
  // open with the old picture.
  act(() => getNavigation()?.resetRoot({ index: 0, routes: [{ name: 'COMING_SOON' }] }));
  act(() => getNavigation()?.resetRoot({ index: 0, routes: [{ name: 'CHAT' }] }));
  expect(screen.queryByRole('dialog')).toBeNull();
});
