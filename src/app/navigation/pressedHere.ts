import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { useLatest } from '../../ui/form/fieldHooks';

type Place = 'WELCOME_STACK' | 'LOOKING_FOR_PLAYERS_STACK';

/** Of the screens in front. */
const listeners = new Map<Place, () => void>();

/** For a button that leads to a place beside the menu; nothing happens unless one is there already. */
export const tellPressed = (place: Place) => listeners.get(place)?.();

/** Runs for who is here and presses the button that leads here. */
export const usePressedHere = (place: Place, onPress: () => void) => {
  const latest = useLatest(onPress);
  useFocusEffect(
    useCallback(() => {
      listeners.set(place, () => latest.current());
      return () => void listeners.delete(place);
    }, [place, latest]),
  );
};
