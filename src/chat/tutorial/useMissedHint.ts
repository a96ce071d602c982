import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { layers } from '../../platform/layers';
import { say } from '../../platform/say';

/**
 * What changes below another screen is read to nobody: a hint that came there is told once the chat is in front again.
 * Returns the ref of where the hint stands.
 */
export const useMissedHint = (hint: string | undefined) => {
  const place = useRef<View>(null);
  const missed = useRef<string>(undefined);
  const navigation = useNavigation();
  const isInFront = useIsFocused();
  useEffect(() => {
    const isHeard = navigation.isFocused() || layers.checkIsBeside(place.current);
    missed.current = isHeard ? undefined : hint;
  }, [navigation, hint]);
  useEffect(() => {
    if (!isInFront || !missed.current) return;
    say(missed.current);
    missed.current = undefined;
  }, [isInFront]);
  return place;
};
