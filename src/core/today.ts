import { useSyncExternalStore } from 'react';
import { onAppStateChange } from '../platform/appState';
import { getSyncTimestamp } from './clock';

/** The start of a day on this device's calendar, in milliseconds. */
const getStart = (now: Date, days = 0) =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() + days).getTime();
const getToday = () => getStart(getSyncTimestamp());

const listeners = new Set<() => void>();
let timer: ReturnType<typeof setTimeout> | undefined;
let stopFollowing: (() => void) | undefined;

/** Listeners compare the days themselves: one that is told too early draws nothing. */
const tell = () => {
  clearTimeout(timer);
  const now = getSyncTimestamp();
  timer = setTimeout(tell, getStart(now, 1) - now.getTime());
  for (const listener of listeners) listener();
};

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  if (listeners.size === 1) {
    // A device that sleeps over midnight holds up its timers.
    stopFollowing = onAppStateChange(tell);
    tell();
  }
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    clearTimeout(timer);
    stopFollowing?.();
  };
};

/** Draws anew at midnight, for texts such as "yesterday": one timer serves everybody. Gives the start of the day. */
export const useToday = () => useSyncExternalStore(subscribe, getToday, getToday);
