import { Appearance, useColorScheme } from 'react-native';
import { logEvent } from '../../core/analytics';
import type { AppState } from '../../core/store';
import { setTheme, store, useSelector } from '../../core/store';
import type { ThemeName } from './themes';

const savedThemeSelector = (state: AppState) => state.template.theme;
const getSchemeName = (scheme?: string | null) => (scheme ?? '').toUpperCase();

export const getSavedTheme = () => savedThemeSelector(store.getState());

/** null follows the device. */
export const setSavedTheme = (theme: ThemeName | null) => {
  logEvent('CHANGED_APPEARANCE', { theme });
  store.dispatch(setTheme(theme));
};

export const useSavedTheme = () => [useSelector(savedThemeSelector), setSavedTheme] as const;

export const getSelectedTheme = () =>
  getSavedTheme() ?? (getSchemeName(Appearance.getColorScheme()) || 'LIGHT');

/** Empty when nothing is saved and the device reports no scheme. */
export const useSelectedTheme = () => {
  const scheme = useColorScheme();
  return useSelector(savedThemeSelector) ?? getSchemeName(scheme);
};

export const toggleSelectedTheme = () => {
  store.dispatch(setTheme(getSelectedTheme() === 'DARK' ? 'LIGHT' : 'DARK'));
};
