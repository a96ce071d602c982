import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { layers } from '../../platform/layers';

/** What the window is about, beside the menu: those who read by ear jump to it. */
export const MainPart = ({ children }: { children: ReactNode }) => (
  <View ref={layers.nameByTitle} role="main" style={styles.main}>
    {children}
  </View>
);

const styles = StyleSheet.create({ main: { flex: 1, outlineWidth: 0 } });
