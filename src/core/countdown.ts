import { getSyncTimestamp } from './clock';
import { MINUTE, SECOND } from './time';

/** A phrase in words changes every second only near the end. */
const getTickPeriod = (timeLeft: number) => (timeLeft <= 2 * MINUTE ? SECOND : MINUTE);

interface CountdownEvents {
  /** Milliseconds, never below zero; called at once and at every tick. */
  onTick: (timeLeft: number) => void;
  /** Once per countdown, also when the end had passed before it began. */
  onEnded?: () => void;
}

/** Counts down to a time; the returned function stops it. */
export const startCountdown = (end: Date, { onTick, onEnded }: CountdownEvents) => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tick = () => {
    const timeLeft = end.getTime() - getSyncTimestamp().getTime();
    if (timeLeft > 0) timer = setTimeout(tick, getTickPeriod(timeLeft));
    onTick(Math.max(timeLeft, 0));
    if (timeLeft <= 0) onEnded?.();
  };
  tick();
  return () => clearTimeout(timer);
};
