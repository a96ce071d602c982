import type { StackCardStyleInterpolator } from '@react-navigation/stack';
import {
  HALF_MODAL_TOP,
  MODAL_CARD_SCALE,
  MODAL_MOBILE_STYLE,
  MODAL_MOBILE_STYLE_OPTIONS,
  MODAL_TOP,
  SHEET_WIDTH,
} from '../../../core/layout';
import type { HeaderLevel, ScreenOptions } from '../screenOptions';
import {
  BOUNDED_CARD,
  CLIPPED,
  DIMMED,
  getFade,
  getModalHeader,
  getOverCard,
  move,
  RADIUS,
  run,
  TRANSITION,
  toStyle,
} from './shared';

/** Rises from the bottom and leaves a strip of the screen below it free. */
const createModalCard =
  (top: number, coveredScale: number): StackCardStyleInterpolator =>
  ({ current, next, layouts: { screen } }) =>
    toStyle(
      {
        ...CLIPPED,
        borderTopLeftRadius: next ? 0 : RADIUS,
        borderTopRightRadius: next ? 0 : RADIUS,
        marginHorizontal: Math.max(next ? 0 : RADIUS, (screen.width - SHEET_WIDTH) / 2),
        marginTop: next ? 0 : top,
        ...getFade(current.progress),
        transform: [
          { translateY: next ? 0 : move(current.progress, screen.height, 0) },
          { scale: next ? run(next.progress, 1, coveredScale) : 1 },
        ],
      },
      run(current.progress, 0, DIMMED),
    );

export const getModalScreenOptions = (level?: HeaderLevel, half?: boolean | number): ScreenOptions => {
  const halfTop = typeof half === 'number' ? half : HALF_MODAL_TOP;
  const isOwnCard = !!half || MODAL_MOBILE_STYLE === MODAL_MOBILE_STYLE_OPTIONS.SHRINK;
  return {
    ...getOverCard(level),
    headerShown: true,
    ...(isOwnCard && {
      // It begins below the status bar.
      headerStatusBarHeight: 0,
      cardStyleInterpolator: createModalCard(half ? halfTop : MODAL_TOP, half ? 1 : MODAL_CARD_SCALE),
    }),
  };
};

/** Covers the whole screen. */
export const getFullModalScreenOptions = (level?: HeaderLevel): ScreenOptions => ({
  ...getModalHeader(level),
  headerShown: true,
  presentation: 'modal',
  animation: 'default',
  transitionSpec: TRANSITION,
  cardStyle: BOUNDED_CARD,
});
