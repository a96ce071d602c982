import type { ComponentProps } from 'react';
import { isWeb } from '../../core/env';
import { useIcons } from './iconPacks';
import { useSelectedTheme } from './savedTheme';
import { ThemeProvider as KitThemeProvider } from './ThemeProvider';
import { useTextFonts } from './textFonts';
import { THEMES, type ThemeName } from './themes';

// Read at load: the navigation rewrites the address as soon as it starts.
const addressTheme = isWeb
  ? new URLSearchParams(globalThis.location?.search).get('theme')?.toUpperCase()
  : undefined;

const isThemeName = (name: string): name is ThemeName => Object.hasOwn(THEMES, name);

export function ThemeProvider(props: Partial<ComponentProps<typeof KitThemeProvider>>) {
  const icons = useIcons();
  const selected = useSelectedTheme();
  const name = addressTheme ?? selected;
  if (!useTextFonts()) return null;
  return (
    <KitThemeProvider theme={THEMES[isThemeName(name) ? name : 'DARK'].theme} icons={icons} {...props} />
  );
}
