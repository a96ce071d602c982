import { MODAL_MOBILE_STYLE, MODAL_MOBILE_STYLE_OPTIONS } from '../../core/layout';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { KindStackNavigator, type StackProps } from './createStackNavigator';
import { HeaderLeftModal, HeaderRightModal } from './header';
import { getStackOptions } from './presets';
import { SCREEN_KINDS } from './screenKinds';
import type { HeaderLevel, ScreenOptions } from './screenOptions';

export const useStackOptions = (level?: HeaderLevel) =>
  getStackOptions(level, useIsLargeScreen(), useTheme());

const startsBelowStatusBar = MODAL_MOBILE_STYLE === MODAL_MOBILE_STYLE_OPTIONS.SHRINK;

export const useStackModalOptions = (level?: HeaderLevel): ScreenOptions => {
  const isLarge = useIsLargeScreen();
  return {
    ...useStackOptions(level),
    gestureDirection: 'vertical',
    headerLeft: () => <HeaderLeftModal />,
    headerRight: () => <HeaderRightModal />,
    headerStatusBarHeight: startsBelowStatusBar && !isLarge ? 0 : undefined,
  };
};

function StackModalNavigator(props: StackProps) {
  return <KindStackNavigator {...props} plain={useStackModalOptions(props.screenOptions?.headerLevel)} />;
}

/** The stack inside a modal, side panel or popup: its headers lead back and close the whole of it. */
export const createStackModalNavigator = () => ({ ...SCREEN_KINDS, Navigator: StackModalNavigator });
