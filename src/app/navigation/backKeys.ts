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
      // At home the phone itself takes the user out of the app.
      if (!navigation.canGoBack()) return false;
      navigation.goBack();
      return true;
    });
    return () => listener.remove();
  }, [navigation, isFocused]);
};

/**
 * Escape closes the modal, side panel or popup in front, unless something in it or above it wants the key. Inputs keep the
 * key from going up to the page, so it is caught on its way down. It acts when the key is let go, as the platform's dialogs
 * do: else the question that a screen with unsaved changes asks would close with the very key that called for it.
 */
export const useEscape = (isModal: boolean) => {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isWeb || !isModal || !isFocused) return undefined;
    let pressed: KeyboardEvent | undefined;
    const press = (event: KeyboardEvent) => {
      const isFree = event.key === 'Escape' && !event.isComposing;
      pressed =
        isFree && !document.querySelector('body > :not([inert]) [aria-modal=true]') ? event : undefined;
    };
    const release = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || !pressed) return;
      const isTaken = pressed.defaultPrevented;
      pressed = undefined;
      if (isTaken) return;
      // An open drawer below would close too.
      event.stopPropagation();
      navigation.goBack();
    };
    document.addEventListener('keydown', press, true);
    document.addEventListener('keyup', release, true);
    return () => {
      document.removeEventListener('keydown', press, true);
      document.removeEventListener('keyup', release, true);
    };
  }, [navigation, isModal, isFocused]);
};
