/**
 * What comes over the network may fail to come. One rule for all of it: a failure is forgotten, and what failed is asked for
 * again by itself, at once when the network is back.
 */
import { connection } from '../platform/connection';
import { SECOND } from './time';

const LONGEST = 30 * SECOND;
/** Timers hold no more: a longer wait would end at once, and the tries would never rest. */
const LONGEST_TIMER = 2 ** 31 - 1;

/**
 * Runs the next try: with the next network, or, as a network may lead nowhere and a server be down, after a wait that
 * doubles with each vain one, up to the longest. Answers what calls it off.
 */
export const tryLater = (run: () => void, triesBefore = 0, longest = LONGEST) => {
  let isOver = false;
  const go = (isConnected: boolean) => {
    if (isOver || !isConnected) return;
    stop();
    run();
  };
  const ask = () => void connection.isConnected().then(go, () => go(true));
  const timer = setTimeout(ask, Math.min(SECOND * 2 ** triesBefore, longest, LONGEST_TIMER));
  const release = connection.onChange(go);
  const stop = () => {
    isOver = true;
    clearTimeout(timer);
    release();
  };
  return stop;
};

/** Ends when it is time for the next try. */
export const waitForNextTry = (triesBefore?: number, longest?: number) =>
  new Promise<void>(resolve => {
    tryLater(resolve, triesBefore, longest);
  });

/** Ends when it has come. For what nothing works without, or what nobody is told of. */
export const persist = async <T>(load: () => Promise<T>, triesBefore = 0): Promise<T> => {
  try {
    return await load();
  } catch {
    await waitForNextTry(triesBefore);
    return persist(load, triesBefore + 1);
  }
};

/** Loads once and keeps the answer, but no failure: the next one who asks tries again. */
export const keepLoaded = <T>(load: () => Promise<T>) => {
  let kept: Promise<T> | undefined;
  return async () => {
    const own = (kept ??= load());
    try {
      return await own;
    } catch (error) {
      if (kept === own) kept = undefined;
      throw error;
    }
  };
};
