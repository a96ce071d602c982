import { onAppStateChange } from './appState';
import type { OnPageHide } from './contracts';

export const onPageHide: OnPageHide = report =>
  onAppStateChange(state => {
    if (state === 'background') report();
  });
