import { useEffect, useRef, useState } from 'react';
import { AccessibilityInfo, Animated, Easing } from 'react-native';
import { isMobile } from '../../core/env';

let isReduced = false;
const setReduced = (reduced: boolean) => {
  isReduced = reduced;
};
AccessibilityInfo.isReduceMotionEnabled().then(setReduced, () => undefined);
AccessibilityInfo.addEventListener('reduceMotionChanged', setReduced);

/** Whoever asks for less motion gets things that fade in place instead of moving. */
export const isMotionReduced = () => isReduced;

/** The way to 0 (off) or 1 (on). */
export const moveToFlag = (value: Animated.Value, on: boolean, duration: number) =>
  Animated.timing(value, {
    toValue: on ? 1 : 0,
    duration,
    easing: Easing.out(Easing.cubic),
    useNativeDriver: isMobile,
  });

/** Of panels that come and go beside a text that is being written. */
export const ANIMATION_DURATION = 300;

/** Whether a panel is gone: at once open, but closed only when its way out has been seen. Closed at first. */
export const useClosedAfterDelay = (isOpen: boolean, delay = ANIMATION_DURATION) => {
  const [isClosed, setClosed] = useState(true);
  if (isOpen && isClosed) setClosed(false);
  useEffect(() => {
    if (isOpen || isClosed) return undefined;
    const timer = setTimeout(() => setClosed(true), delay);
    return () => clearTimeout(timer);
  }, [isOpen, isClosed, delay]);
  return isClosed && !isOpen;
};

/** Runs from 0 (off) to 1 (on) whenever `on` changes; at the first drawing only when it is told to start elsewhere. */
export const useFlagAnimation = (on: boolean, duration = 180, start = on) => {
  const [value] = useState(() => new Animated.Value(start ? 1 : 0));
  const shown = useRef(start);
  useEffect(() => {
    if (shown.current === on) return undefined;
    shown.current = on;
    const run = moveToFlag(value, on, duration);
    run.start();
    return () => run.stop();
  }, [on, value, duration]);
  return value;
};
