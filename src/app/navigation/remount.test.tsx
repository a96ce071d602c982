import { act, render, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, expect, test, vi } from 'vitest';
import { SECOND } from '../../core/time';
import { Text } from '../../ui/kit/Text';
import { isReadyRef, NavigationContainer } from './container';
import { RootStack } from './RootStack';
import { executeUnmounted, remountApp } from './remount';

const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};
const seen: string[] = [];
function Body() {
  useEffect(() => {
    seen.push('opened');
    return () => void seen.push('closed');
  }, []);
  return <Text>The app</Text>;
}

afterEach(() => {
  vi.useRealTimers();
  isReadyRef.current = undefined;
});

test('the app is taken down, work is done without it, and it opens afresh even when that fails', async () => {
  vi.useFakeTimers();
  await executeUnmounted(() => seen.push('never'));
  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer>
        <RootStack>
          <Body />
        </RootStack>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  // In steps: what a timer changes is drawn only after each.
  const pass = async (milliseconds: number) => {
    for (let i = 0; i < 10; i++) await act(() => vi.advanceTimersByTimeAsync(milliseconds / 10));
  };
  await pass(SECOND);
  const work = vi.fn(() => {
    seen.push('worked');
    throw new Error('refused');
  });
  const run = executeUnmounted(work).catch((error: unknown) => String(error));
  await pass(3 * SECOND);
  expect(await run).toContain('refused');
  expect(seen).toEqual(['opened', 'closed', 'worked', 'opened']);
  expect(screen.getByText('The app')).toBeTruthy();

  void remountApp();
  await pass(3 * SECOND);
  expect(seen.slice(4)).toEqual(['closed', 'opened']);
});
