/*
 * The frame that gallery pages share: a scrolling column with titled sections in it. Page limits
 * the width and spaces the sections, and Section puts a header over its children.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ScrollView, Text, View } from '../ui/kit';

/** A page of sections, in a column that stays readable in wide windows. */
export const Page = ({ children }: { children: ReactNode }) => (
  <ScrollView flex keyboardAware contentContainerStyle={layout.page}>
    {children}
  </ScrollView>
);

export const Section = ({
  title,
  column,
  children,
}: {
  title: string;
  /**
   * Left out, the children stand side by side and wrap; set, they stack.
   */
  column?: boolean;
  children: ReactNode;
}) => (
  <View level="1" style={layout.section}>
    <Text category="label" appearance="hint" accessibilityRole="header">
      {title}
    </Text>
    <View style={column ? layout.column : layout.row}>{children}</View>
  </View>
);

/**
 * In a window 1400 wide the page stops at 900 and is centred, with 250 free on either side; below
 * 900 it fills the width.
 */
const layout = StyleSheet.create({
  page: { padding: 12, gap: 12, width: '100%', maxWidth: 900, alignSelf: 'center' },
  section: { padding: 16, gap: 12, borderRadius: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 16 },
  column: { gap: 12 },
});
