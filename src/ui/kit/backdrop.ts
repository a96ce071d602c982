import type { ModalProps, ViewProps } from 'react-native';

/** What lies over a screen lies as it does. Without this iOS turns the phone's whole picture upright for it. */
export const AS_HELD: Pick<ModalProps, 'supportedOrientations'> = {
  supportedOrientations: ['portrait', 'portrait-upside-down', 'landscape'],
};

/** A press beside a layer closes it. No pressable: the focus would find it. */
export const closeOnPress = (close?: () => void): ViewProps => ({
  onStartShouldSetResponder: () => true,
  onResponderRelease: event => {
    // A browser makes a click of the touch afterwards, which would hit what the layer has covered.
    event.preventDefault();
    close?.();
  },
});
