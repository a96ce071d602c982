import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { registerHost } from '../../core/host';
import { type IconPack, IconRegistry } from './iconPacks';
import { processTheme, type RawTheme, type Theme } from './processTheme';
import { THEMES } from './themes';

const ThemeContext = createContext<Theme>(processTheme(THEMES.LIGHT.theme));

/** The resolved theme of the last global provider drawn, for code that runs outside a screen. */
export let _theme: Theme | undefined;
export const getTheme = () => _theme;
const keepGlobalTheme = (theme: Theme) => {
  _theme = theme;
};
registerHost({ theme: getTheme });

interface Props {
  theme: RawTheme;
  icons?: IconPack[];
  globalTheme?: boolean;
  children?: ReactNode;
}

export function ThemeProvider({ theme, icons, globalTheme = true, children }: Props) {
  const resolved = useMemo(() => processTheme(theme), [theme]);
  // Before the children are drawn, since they may ask for it while drawing.
  if (globalTheme) keepGlobalTheme(resolved);
  return (
    <IconRegistry icons={icons}>
      <ThemeContext.Provider value={resolved}>{children}</ThemeContext.Provider>
    </IconRegistry>
  );
}

export const useTheme = () => useContext(ThemeContext);
