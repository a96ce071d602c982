import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { useLatest } from '../../ui/form/fieldHooks';

/** Who was away for less finds what they left. */
const MOMENT = 10_000;

/** Runs for who comes back to the screen after more than a moment. */
export const useReturn = (onReturn: () => void) => {
  const latest = useLatest(onReturn);
  const leftAt = useRef(Infinity);
  useFocusEffect(
    useCallback(() => {
      if (Date.now() - leftAt.current > MOMENT) latest.current();
      return () => {
        leftAt.current = Date.now();
      };
    }, [latest]),
  );
};
