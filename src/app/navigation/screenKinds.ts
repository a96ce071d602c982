import type { ComponentType } from 'react';
import type { Theme } from '../../ui/theme/processTheme';
import type { PopupOptions } from './cards/popup';
import { getScreenModalOptions, getScreenPopupOptions, getStackOptions } from './presets';
import type { HeaderLevel, OptionsSource, ScreenProps } from './screenOptions';

export interface StackScreenProps extends ScreenProps {
  popupOptions?: PopupOptions;
}

interface Look {
  level?: HeaderLevel;
  isLarge: boolean;
  theme: Theme;
  props: StackScreenProps;
}

type Preset = (look: Look) => OptionsSource;

const modal =
  (half: boolean, headerShown: boolean): Preset =>
  ({ level, isLarge }) => ({ ...getScreenModalOptions(level, half, isLarge), headerShown });

const popup =
  (isStack: boolean): Preset =>
  ({ level, isLarge, props }) =>
  ({ navigation }) => ({
    ...getScreenPopupOptions(navigation, level, props, isLarge, isStack),
    headerShown: !isStack,
  });

/** Declares a screen and is never drawn: the navigator reads it. Without a preset it looks as the navigator says. */
const declare = (preset?: Preset): ComponentType<StackScreenProps> & { preset?: Preset } =>
  Object.assign(() => null, { preset });

/** The "stack" kinds hold a navigator, which draws the headers. */
export const SCREEN_KINDS = {
  Screen: declare(),
  Stack: declare(({ level, isLarge, theme }) => ({
    ...getStackOptions(level, isLarge, theme),
    headerShown: false,
  })),
  ModalScreen: declare(modal(false, true)),
  ModalStack: declare(modal(false, false)),
  HalfModalScreen: declare(modal(true, true)),
  HalfModalStack: declare(modal(true, false)),
  PopupScreen: declare(popup(false)),
  PopupStack: declare(popup(true)),
};

export const getKindPreset = (kind: unknown, look: Look) =>
  Object.values(SCREEN_KINDS)
    .find(known => known === kind)
    ?.preset?.(look);
