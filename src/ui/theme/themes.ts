import dark from '@eva-design/eva/themes/dark.json';
import light from '@eva-design/eva/themes/light.json';
import { APP_COLOR_SCALE } from './colorScale';
import type { RawTheme } from './processTheme';

// The palette's own choices for small text fall short of a contrast of 4.5 to 1 on its surfaces.
const READABLE_TEXT_ON_LIGHT: RawTheme = {
  'text-disabled-color': '#8C8C8C',
  'text-hint-color': '#696969',
  'text-primary-color': '$color-primary-500',
  'text-success-color': '$color-success-900',
  'text-info-color': '$color-info-500',
  'text-warning-color': '$color-warning-800',
  'text-danger-color': '$color-danger-600',
};
const READABLE_TEXT_ON_DARK: RawTheme = {
  'text-disabled-color': '#8C8C8C',
  'text-hint-color': '#B4B4B4',
  'text-primary-color': '$color-primary-200',
  'text-success-color': '$color-success-400',
  'text-info-color': '$color-info-200',
  'text-warning-color': '$color-warning-300',
  'text-danger-color': '$color-danger-200',
};

export type ThemeName = 'LIGHT' | 'DARK';

export const THEMES: Record<ThemeName, { name: ThemeName; theme: RawTheme }> = {
  LIGHT: {
    name: 'LIGHT',
    theme: { ...light, ...APP_COLOR_SCALE, ...READABLE_TEXT_ON_LIGHT, statusBar: 'dark-content' },
  },
  DARK: {
    name: 'DARK',
    theme: { ...dark, ...APP_COLOR_SCALE, ...READABLE_TEXT_ON_DARK, statusBar: 'light-content' },
  },
};
