/** What all cards above a screen have in common: how they move, and their header. */
import type { StackCardInterpolatedStyle } from '@react-navigation/stack';
import { type Animated, Easing, type ViewStyle } from 'react-native';
import { isWeb } from '../../../core/env';
import { isMotionReduced } from '../../../ui/theme/motion';
import { HeaderLeft, HeaderTitle } from '../header';
import { getHeaderLevelStyle, type HeaderLevel, type ScreenOptions } from '../screenOptions';

export const RADIUS = 10;
export const DIMMED = 0.7;

type Progress = Animated.AnimatedInterpolation<number>;

/** Runs with a card's way in: `from` outside, `to` in place. */
export const run = (progress: Progress, from: number, to: number) =>
  progress.interpolate({ inputRange: [0, 1], outputRange: [from, to] });

/** As `run`, for what moves; with less motion a card stands in its place at once, and fades in there. */
export const move = (progress: Progress, from: number, to: number) =>
  isMotionReduced() ? to : run(progress, from, to);
export const getFade = (progress: Progress) => isMotionReduced() && { opacity: progress };

const MOVE = {
  animation: 'timing',
  config: { duration: 220, easing: Easing.out(Easing.cubic) },
} as const;
export const TRANSITION = { open: MOVE, close: MOVE };

/** The library's types know neither the browser's units nor that a card's style takes any style. */
export const toStyle = (cardStyle: object, overlayOpacity: unknown) =>
  ({ cardStyle, overlayStyle: { opacity: overlayOpacity } }) as StackCardInterpolatedStyle;

/**
 * What is merely hidden can be scrolled to: a browser would throw the screen below aside, to meet a field that takes the
 * focus on a card that still slides in.
 */
export const CLIPPED = { overflow: isWeb ? 'clip' : 'hidden' } as ViewStyle;

// On a bare web page a card has no height of its own, and lists would draw every row.
export const BOUNDED_CARD: ViewStyle = { flex: 1, ...CLIPPED };

/** The title stands in the middle while there is room, and is cut before it runs under a button. */
const SIDE = (isWeb ? { minWidth: 'fit-content' } : { flexBasis: 'auto' }) as ViewStyle;
export const HEADER_ROOM = {
  headerTitleAlign: 'center',
  headerTitleContainerStyle: { flexShrink: 1, maxWidth: '100%', marginHorizontal: 8 },
  headerLeftContainerStyle: SIDE,
  headerRightContainerStyle: SIDE,
} as const satisfies ScreenOptions;

export const getModalHeader = (level?: HeaderLevel): ScreenOptions => ({
  headerStyle: getHeaderLevelStyle(level),
  headerTitle: props => <HeaderTitle>{props.children}</HeaderTitle>,
  ...HEADER_ROOM,
  headerLeft: () => <HeaderLeft isModal />,
});

export const getOverCard = (level?: HeaderLevel): ScreenOptions => ({
  ...getModalHeader(level),
  presentation: 'transparentModal',
  // Browsers animate nothing unless they are told to.
  animation: 'default',
  transitionSpec: TRANSITION,
  cardStyle: { ...BOUNDED_CARD, backgroundColor: 'transparent' },
  cardOverlayEnabled: true,
});
