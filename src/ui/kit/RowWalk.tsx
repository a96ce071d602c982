import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { isWeb } from '../../core/env';
import { enterFromEnd, walkRows } from './walkRows';

/** Screen readers tell of a toolbar that arrow keys lead through it. */
const toolbar: object = { ...walkRows, role: 'toolbar', 'aria-orientation': 'vertical' };

/** Makes a long list one stop for the tab key: arrow keys lead on from row to row, which `walkedRow` marks. */
export const RowWalk = ({ name, children }: { name: string; children: ReactNode }) => (
  <View {...(isWeb && { ...toolbar, 'aria-label': name })} style={layout.list}>
    {children}
    {isWeb && <View {...enterFromEnd} style={layout.end} />}
  </View>
);

const layout = StyleSheet.create({ list: { flex: 1, outlineWidth: 0 }, end: { outlineWidth: 0 } });
