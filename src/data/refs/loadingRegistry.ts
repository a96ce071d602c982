/** Whether any load still waits for its first answer: the app's status bar shows it. */

import { useEffect, useState } from 'react';
import { generateId } from '../../core/ids';
import { createListeners } from '../../core/listeners';
import { SECOND } from '../../core/time';

const keys = new Set<string>();
const { subscribe, tell } = createListeners();

const isLoading = () => keys.size > 0;

/** Loads of the same query share a key: the first of them that has its answer ends it for all. */
export const registerLoading = (key = `uild_rl${generateId()}`) => {
  keys.add(key);
  tell();
  return () => {
    keys.delete(key);
    tell();
  };
};

/** Follows with a delay, so that a short loading is never shown. */
export const useIsLoadingData = (delay = SECOND) => {
  const [isShown, setIsShown] = useState(isLoading);
  useEffect(() => {
    let last = isLoading();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const follow = (next: boolean) => {
      last = next;
      clearTimeout(timer);
      timer = setTimeout(() => setIsShown(next), delay);
    };
    const onChange = () => {
      if (isLoading() !== last) follow(!last);
    };
    const unsubscribe = subscribe(onChange);
    // It may have turned between the drawing and now.
    if (last !== isShown) follow(last);
    return () => {
      unsubscribe();
      clearTimeout(timer);
    };
    // oxlint-disable-next-line react/exhaustive-deps -- what showed at the start is compared once
  }, [delay]);
  return isShown;
};
