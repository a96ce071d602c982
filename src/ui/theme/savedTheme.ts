import { Appearance, useColorScheme } from 'react-native';
import { logEvent } from '../../core/analytics';
import type { AppState } from '../../core/store';
import { setTheme, store, useSelector } from '../../core/store';
import type { ThemeName } from './themes';

const savedThemeSelector = (state: AppState) => state.template.theme;
const getSchemeName = (scheme?: string | null) => (scheme ?? '').toUpperCase();

export const getSavedTheme = () => savedThemeSelector(store.getState());

/** Each tab saves all that it knows: one that had not heard of a choice would later save the older one over it. */
const otherTabs =
  typeof window !== 'undefined' && typeof BroadcastChannel !== 'undefined'
    ? new BroadcastChannel('theme')
    : undefined;
otherTabs?.addEventListener('message', ({ data }: MessageEvent<ThemeName | null>) => {
  store.dispatch(setTheme(data));
});

const choose = (theme: ThemeName | null) => {
  store.dispatch(setTheme(theme));
  otherTabs?.postMessage(theme);
};

/** null follows the device. */
export const setSavedTheme = (theme: ThemeName | null) => {
  logEvent('CHANGED_APPEARANCE', { theme });
  choose(theme);
};

export const useSavedTheme = () => [useSelector(savedThemeSelector), setSavedTheme] as const;

export const getSelectedTheme = () =>
  getSavedTheme() ?? (getSchemeName(Appearance.getColorScheme()) || 'LIGHT');

/** Empty when nothing is saved and the device reports no scheme. */
export const useSelectedTheme = () => {
  const scheme = useColorScheme();
  return useSelector(savedThemeSelector) ?? getSchemeName(scheme);
};

/** @public */
export const toggleSelectedTheme = () => {
  choose(getSelectedTheme() === 'DARK' ? 'LIGHT' : 'DARK');
};
