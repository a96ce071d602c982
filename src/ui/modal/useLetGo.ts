import { useEffect, useLayoutEffect, useRef } from 'react';
import type { View } from 'react-native';
import { layers } from '../../platform/layers';

const stay = () => undefined;

/**
 * A modal that leaves lets go of the pointer and the keys at once: who is quick acts in what lies below. For the first view
 * inside it, as its effects run before anything else there takes the focus.
 */
export const useLetGo = (shows: boolean) => {
  const layer = useRef<View>(null);
  const goBack = useRef<() => void>(stay);
  const follow = useRef<() => () => void>(() => stay);
  const goOn = useRef<() => void>(stay);
  useEffect(() => {
    goBack.current = layers.keepFocus();
    follow.current = layers.followFocus();
    return () => goOn.current();
  }, []);
  useLayoutEffect(() => {
    // The platform's modal gives the focus back when it goes, and would take it from where the user is by then.
    return () => {
      goOn.current = follow.current();
    };
  }, []);
  // Before other effects of the same step, which may lead the focus into a new screen.
  useLayoutEffect(
    () => (shows || !layer.current ? undefined : layers.leave(layer.current, goBack.current)),
    [shows],
  );
  return layer;
};
