import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { BackHandler } from 'react-native';
import { isMobile, isWeb } from '../../core/env';

/** The phone's back button leaves the screen in front. Browsers have their own, and no such service. */
export const useAndroidBackHandlerNative = () => {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isMobile || !isFocused) return undefined;
    const listener = BackHandler.addEventListener('hardwareBackPress', () => {
      navigation.goBack();
      return true;
    });
    return () => listener.remove();
  }, [navigation, isFocused]);
};

/** Escape closes the modal, side panel or popup in front, unless something in it or above it wants the key. */
export const useEscape = (isModal: boolean) => {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isWeb || !isModal || !isFocused) return undefined;
    const leave = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      if (!document.querySelector('[aria-modal=true]')) navigation.goBack();
    };
    document.addEventListener('keydown', leave);
    return () => document.removeEventListener('keydown', leave);
  }, [navigation, isModal, isFocused]);
};
