import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** What is read to those who listen to the page as soon as it comes, and shown to nobody. */
export const Aloud = ({ children }: { children: ReactNode }) => (
  <View aria-live="polite" pointerEvents="none" style={layout.unseen}>
    {children}
  </View>
);

const layout = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden' },
});
