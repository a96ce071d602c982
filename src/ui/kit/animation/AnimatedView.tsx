import { useMemo } from 'react';
import { Animated, type ViewProps } from 'react-native';
import { ANIMATION_DURATION, isMotionReduced } from '../../theme/motion';
import { type AnimationName, getMoments, type Keyframes, type Timing } from './keyframes';
import { usePlayed } from './usePlayed';

interface AnimatedViewProps extends ViewProps, Partial<Omit<Timing, 'easesOut'>> {
  /** By name or by keyframes, which are a constant: a new object plays again. */
  animation: AnimationName | Keyframes;
}

/** Plays its animation when it appears and whenever it gets another. One that leaves stays hidden at its end. */
export function AnimatedView({
  animation,
  duration = ANIMATION_DURATION,
  delay = 0,
  iterationCount = 1,
  iterationDelay = 0,
  style,
  ...rest
}: AnimatedViewProps) {
  const moments = useMemo(() => getMoments(animation, isMotionReduced()), [animation]);
  const easesOut = typeof animation === 'string';
  const played = usePlayed(moments, { duration, delay, iterationCount, iterationDelay, easesOut });
  return <Animated.View {...rest} ref={played.ref} style={[style, played.style]} />;
}
