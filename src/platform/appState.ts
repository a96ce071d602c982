import { AppState, type AppStateStatus } from 'react-native';

// React Native's own module serves browsers too, where a hidden tab counts as "background".

export const getAppState = (): AppStateStatus => AppState.currentState;

export const onAppStateChange = (report: (state: AppStateStatus) => void) => {
  const subscription = AppState.addEventListener('change', report) as { remove(): void } | undefined;
  return () => subscription?.remove(); // absent without a page, as in Node
};
