/** How each kind of screen comes, on phones and in large windows. */
import { CardStyleInterpolators, type StackCardStyleInterpolator } from '@react-navigation/stack';
import { isMotionReduced } from '../../ui/theme/motion';
import type { Theme } from '../../ui/theme/processTheme';
import { getFullModalScreenOptions, getModalScreenOptions } from './cards/modal';
import { getSideCarScreenOptions } from './cards/panel';
import { getPopupScreenOptions, type PopupOptions } from './cards/popup';
import { BOUNDED_CARD, HEADER_ROOM, TRANSITION } from './cards/shared';
import { HeaderLeft, HeaderTitle } from './header';
import { getHeaderStyle, type HeaderLevel, type Navigation, type ScreenOptions } from './screenOptions';

export const getScreenModalOptions = (
  level: HeaderLevel | undefined,
  half: boolean | number | undefined,
  isLarge: boolean,
) => (isLarge ? getSideCarScreenOptions(level) : getModalScreenOptions(level, half));

export const getScreenPopupOptions = (
  navigation: Navigation,
  level: HeaderLevel | undefined,
  { popupOptions }: { popupOptions?: PopupOptions },
  isLarge: boolean,
  isStack: boolean,
) => {
  if (isLarge) return getPopupScreenOptions(navigation, level, popupOptions, isStack);
  return popupOptions?.modalStyle === 'template'
    ? getModalScreenOptions(level)
    : getFullModalScreenOptions(level);
};

const slideFromRight: StackCardStyleInterpolator = props =>
  isMotionReduced()
    ? { cardStyle: { opacity: props.current.progress } }
    : CardStyleInterpolators.forHorizontalIOS(props);

/** An ordinary card that slides in from the right; large windows change at once. */
export const getStackOptions = (
  level: HeaderLevel | undefined,
  isLarge: boolean,
  theme: Theme,
): ScreenOptions => ({
  headerTintColor: theme.textBasicColor,
  headerTitleStyle: { fontWeight: 'bold' },
  headerStyle: getHeaderStyle(level, theme),
  headerTitle: props => <HeaderTitle>{props.children}</HeaderTitle>,
  ...HEADER_ROOM,
  headerLeft: () => <HeaderLeft />,
  headerBackTitle: '',
  gestureDirection: 'horizontal',
  animation: isLarge ? 'none' : 'default',
  transitionSpec: TRANSITION,
  cardStyleInterpolator: slideFromRight,
  cardStyle: BOUNDED_CARD,
});
