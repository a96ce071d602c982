import { type Insets, StyleSheet, View } from 'react-native';
import { isWeb } from '../../core/env';

const isTouchScreen = isWeb && globalThis.matchMedia?.('(pointer: coarse)').matches;

/**
 * Phones widen what is smaller than a fingertip by `hitSlop`, which browsers lack: there a clear edge catches the
 * finger. It stands in the control, which needs no more than that.
 */
export function TouchMargin({ size }: { size?: Insets | number | null }) {
  if (!isTouchScreen || !size) return null;
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof size === 'number' ? { top: size, right: size, bottom: size, left: size } : size;
  return <View style={[layout.edge, { top: -top, right: -right, bottom: -bottom, left: -left }]} />;
}

const layout = StyleSheet.create({ edge: { position: 'absolute' } });
