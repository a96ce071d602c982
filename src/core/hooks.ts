import { type DependencyList, useEffect, useRef } from 'react';

/** A reference that is true while the component is mounted. */
export const useIsMountedRef = () => {
  const isMounted = useRef(true);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return isMounted;
};

/**
 * Runs an asynchronous step while a screen is shown. The body tests `isShown.current` after each wait, reports its own
 * failures, and may answer a function that cleans up; an answer that comes after the end is dropped.
 */
export const useAsyncEffect = (
  body: (isShown: { current: boolean }) => unknown,
  dependencies: DependencyList,
) => {
  useEffect(() => {
    const isShown = { current: true };
    let cleanUp: unknown;
    const keep = (result: unknown) => {
      cleanUp = result;
    };
    const result = body(isShown);
    if (result instanceof Promise) void result.then(keep);
    else keep(result);
    return () => {
      isShown.current = false;
      if (typeof cleanUp === 'function') cleanUp();
    };
    // oxlint-disable-next-line react/exhaustive-deps -- the caller gives them
  }, dependencies);
};
