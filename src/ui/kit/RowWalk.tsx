import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { isWeb } from '../../core/env';
import { enterFromEnd, walkRows } from './keys';

/** Makes a long list one stop for the tab key: arrow keys lead on from row to row, which `walkedRow` marks. */
export const RowWalk = ({ children }: { children: ReactNode }) => (
  <View {...(isWeb && walkRows)} style={layout.list}>
    {children}
    {isWeb && <View {...enterFromEnd} style={layout.end} />}
  </View>
);

const layout = StyleSheet.create({ list: { flex: 1, outlineWidth: 0 }, end: { outlineWidth: 0 } });
