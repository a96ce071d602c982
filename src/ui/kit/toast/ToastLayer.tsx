import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** The place above everything that the platform draws in this window. */
export type ToastLayerComponent = (props: { children: ReactNode }) => ReactNode;

export const ToastLayer: ToastLayerComponent = ({ children }) => (
  <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
    {children}
  </View>
);
