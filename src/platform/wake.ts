import type { WatchSleep } from './contracts';

/** A phone closes the connections of an app that sleeps, and tells it so. */
export const watchSleep: WatchSleep = () => () => undefined;
