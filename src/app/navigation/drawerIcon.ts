import { createContext, useContext } from 'react';

const DEFAULT_ICON = 'menu';

/** The icon of the button that opens the drawer around a screen. */
export const DrawerIconContext = createContext<string | undefined>(DEFAULT_ICON);

export const useDrawerIcon = () => useContext(DrawerIconContext) ?? DEFAULT_ICON;
