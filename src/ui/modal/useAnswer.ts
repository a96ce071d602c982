import { useRef } from 'react';
import type { View } from 'react-native';
import { layers } from '../../platform/layers';

/** The button that Enter presses when a question shows, and what leads the focus there. */
export const useAnswer = () => {
  const answer = useRef<View>(null);
  const leadToAnswer = () => {
    answer.current?.focus();
    layers.noteLed();
  };
  return [answer, leadToAnswer] as const;
};
