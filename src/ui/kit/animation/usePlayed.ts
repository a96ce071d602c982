import { type Ref, useLayoutEffect, useMemo, useState } from 'react';
import { Animated, Easing, type View, type ViewStyle } from 'react-native';
import type { Look, Moments, Timing } from './keyframes';

type Played = { ref?: Ref<View>; style?: Animated.WithAnimatedObject<ViewStyle> };
export type UsePlayed = (moments: Moments, timing: Timing) => Played;

/** The way of one property, through the moments that name it; nothing when none does. */
const follow = (way: Animated.Value, moments: Moments, name: keyof Look) => {
  const named = moments.flatMap(({ at, [name]: value }) => (value === undefined ? [] : [{ at, value }]));
  const [first, last] = [named[0], named.at(-1)];
  if (!first || !last) return undefined;
  if (first === last) return first.value;
  return way.interpolate({
    inputRange: named.map(({ at }) => at),
    outputRange: named.map(({ value }) => value),
    extrapolate: 'clamp',
  });
};

const getStyle = (way: Animated.Value, moments: Moments): Played['style'] => {
  const moves = (['translateX', 'translateY', 'scale'] as const).flatMap(name => {
    const value = follow(way, moments, name);
    return value === undefined ? [] : [{ [name]: value }];
  });
  return { opacity: follow(way, moments, 'opacity'), transform: moves as unknown as ViewStyle['transform'] };
};

/** Plays an animation from its beginning whenever it changes. */
export const usePlayed: UsePlayed = (moments, timing) => {
  const { duration, delay, iterationCount, iterationDelay, easesOut } = timing;
  const [way] = useState(() => new Animated.Value(0));
  useLayoutEffect(() => {
    way.setValue(0);
    const easing = easesOut ? Easing.out(Easing.cubic) : Easing.linear;
    const once = Animated.timing(way, { toValue: 1, duration, easing, useNativeDriver: true });
    const iterations = Number.isFinite(iterationCount) ? iterationCount : -1;
    const all =
      iterations === 1
        ? once
        : Animated.loop(Animated.sequence([once, Animated.delay(iterationDelay)]), { iterations });
    const run = Animated.sequence([Animated.delay(delay), all]);
    run.start();
    return () => run.stop();
  }, [way, moments, duration, delay, iterationCount, iterationDelay, easesOut]);
  return { style: useMemo(() => getStyle(way, moments), [way, moments]) };
};
