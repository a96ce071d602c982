import type { ViewProps } from 'react-native';
import { layers } from '../../platform/layers';

/** A press beside a layer closes it. No pressable: the focus would find it. */
export const closeOnPress = (close?: () => void): ViewProps => ({
  onStartShouldSetResponder: () => true,
  onResponderRelease: event => {
    // A browser makes a click of the touch afterwards, which would hit what the layer has covered.
    event.preventDefault();
    if (!layers.checkIsSecondPress()) close?.();
  },
});
