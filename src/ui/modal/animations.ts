import type { Animated, ScaledSize, ViewStyle } from 'react-native';

export const ANIMATIONS = {
  FADE: 'FADE',
  FLIP: 'FLIP',
  SLIDE_UP: 'SLIDE_UP',
  SLIDE_DOWN: 'SLIDE_DOWN',
  SLIDE_LEFT: 'SLIDE_LEFT',
  SLIDE_RIGHT: 'SLIDE_RIGHT',
  ZOOM: 'ZOOM',
} as const;
export type AnimationName = keyof typeof ANIMATIONS;

/** The look on the way from outside (0) to in place (1); a modal leaves the same way back. */
type Motion = (way: Animated.Value, window: ScaledSize) => Animated.WithAnimatedObject<ViewStyle>;

const move = (way: Animated.Value, from: number) =>
  way.interpolate({ inputRange: [0, 1], outputRange: [from, 0] });

export const fade: Motion = way => ({ opacity: way });

export const ANIMATIONS_MAP: Record<AnimationName, Motion> = {
  FADE: fade,
  FLIP: way => ({
    opacity: way,
    transform: [
      { perspective: 800 },
      { rotateX: way.interpolate({ inputRange: [0, 1], outputRange: ['90deg', '0deg'] }) },
    ],
  }),
  SLIDE_UP: (way, { height }) => ({ transform: [{ translateY: move(way, height) }] }),
  SLIDE_DOWN: (way, { height }) => ({ transform: [{ translateY: move(way, -height) }] }),
  SLIDE_LEFT: (way, { width }) => ({ transform: [{ translateX: move(way, -width) }] }),
  SLIDE_RIGHT: (way, { width }) => ({ transform: [{ translateX: move(way, width) }] }),
  ZOOM: way => ({
    opacity: way,
    transform: [{ scale: way.interpolate({ inputRange: [0, 1], outputRange: [0.6, 1] }) }],
  }),
};
