import { useEffect, useLayoutEffect, useState } from 'react';
import { Animated } from 'react-native';
import { isAndroid } from '../../core/env';
import { moveToFlag } from '../theme/motion';
import { onModalClosed, onModalOpened } from './modalQueue';

const ANIMATION_MS = 220;

/**
 * Keeps a modal on screen until it has left, and tells the queue of both ends. The next modal may come only once the
 * platform has taken this one away: iOS refuses to show a second one before.
 */
export const usePresence = (shows: boolean) => {
  const [way] = useState(() => new Animated.Value(0));
  const [phase, setPhase] = useState<'absent' | 'present' | 'left'>('absent');
  if (shows && phase !== 'present') setPhase('present');

  // Before the browser draws: whoever closes the modal from then on knows that it will report its end.
  useLayoutEffect(() => {
    if (shows) onModalOpened();
  }, [shows]);
  useEffect(() => () => onModalClosed(), []);

  const onGone = () => {
    if (shows) return;
    setPhase('absent');
    onModalClosed();
  };
  useEffect(() => {
    if (phase !== 'present') return undefined;
    const run = moveToFlag(way, shows, ANIMATION_MS);
    run.start(({ finished }) => {
      if (!finished || shows) return;
      // Android's modal does not tell when it is gone.
      if (isAndroid) onGone();
      else setPhase('left');
    });
    return () => run.stop();
    // oxlint-disable-next-line react/exhaustive-deps -- the phase follows from it
  }, [shows]);

  return { way, isMounted: phase !== 'absent', isOnScreen: phase === 'present', onGone };
};

export type Presence = ReturnType<typeof usePresence>;
