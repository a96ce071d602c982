import { useLayoutEffect, useRef } from 'react';
import type { View } from 'react-native';
import type { Moments, Timing } from './keyframes';
import type { UsePlayed } from './usePlayed';

/** The pause after a run is part of it: a browser knows none between two. */
const getFrames = (moments: Moments, { duration, iterationDelay }: Timing): Keyframe[] => {
  const share = duration / (duration + iterationDelay);
  const frames = moments.map(({ at, translateX, translateY, ...look }) => ({
    ...look,
    ...((translateX ?? translateY) !== undefined && {
      translate: `${translateX ?? 0}px ${translateY ?? 0}px`,
    }),
    offset: at * share,
  }));
  return share < 1 ? [...frames, { ...frames.at(-1), offset: 1 }] : frames;
};

/** By the browser itself, which needs no script while it runs. */
export const usePlayed: UsePlayed = (moments, timing) => {
  const ref = useRef<View>(null);
  const { duration, delay, iterationCount, iterationDelay, easesOut } = timing;
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement | null;
    const run = element?.animate?.(getFrames(moments, timing), {
      duration: duration + iterationDelay,
      delay,
      iterations: iterationCount,
      easing: easesOut ? 'cubic-bezier(0.33, 1, 0.68, 1)' : 'linear',
      fill: 'both',
    });
    return () => run?.cancel();
    // oxlint-disable-next-line react/exhaustive-deps -- all that `timing` holds
  }, [moments, duration, delay, iterationCount, iterationDelay, easesOut]);
  return { ref };
};
