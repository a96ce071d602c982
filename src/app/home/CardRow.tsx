import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { SideScroll, View } from '../../ui/kit';

/** Cards beside one another, which scroll where they do not fit. */
export const CardRow = ({ children }: { children: ReactNode }) => (
  <SideScroll contentContainerStyle={layout.row}>{children}</SideScroll>
);

/** Stands where cards will be. */
export const CardShapes = () => (
  <View row style={layout.shapes}>
    {[0, 1, 2, 3].map(place => (
      <View key={place} level="2" style={layout.shape} />
    ))}
  </View>
);

const layout = StyleSheet.create({
  row: { paddingHorizontal: 10 },
  shapes: { alignSelf: 'stretch', paddingHorizontal: 10, overflow: 'hidden' },
  shape: { width: 220, height: 314, marginHorizontal: 5, marginVertical: 10, borderRadius: 10 },
});
