import { useEffect, useRef } from 'react';
import { tryLater } from './persist';

/**
 * Tries again by itself what a screen says has failed. Each failure is one of its own, or there was none in between. What may
 * be gone for good, as pictures, is asked for ever more rarely: it has no longest wait.
 */
export const useRetry = (failure: unknown, tryAgain: () => void, longestWait?: number) => {
  const tries = useRef(0);
  // oxlint-disable-next-line react/exhaustive-deps -- once for each failure
  useEffect(() => (failure ? tryLater(tryAgain, tries.current++, longestWait) : undefined), [failure]);
};
