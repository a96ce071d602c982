/*
 * Lays out a page of a report as a scrolling column: an icon in a circle beside the heading, and
 * below it whatever the page passes as children.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Icon, ScrollView, Text, useTheme, View } from '../../ui/kit';

interface Props {
  title: string;
  /**
   * Drawn above the title, in smaller and paler text.
   */
  subtitle: string;
  /**
   * A question mark when left out; the disclaimer and the review pass a warning triangle.
   */
  icon?: string;
  children: ReactNode;
}

/** The frame of every page of a report. */
export function ReportSection({ title, subtitle, icon = 'question-mark', children }: Props) {
  const theme = useTheme();
  return (
    <ScrollView flex contentContainerStyle={layout.page}>
      <View row style={layout.head}>
        <View center style={[layout.sign, { backgroundColor: theme.colorPrimary500 }]}>
          <Icon name={icon} size={18} fill={theme.colorBasic100} />
        </View>
        <View flex>
          <Text category="c1" appearance="hint">
            {subtitle}
          </Text>
          <Text category="h6" accessibilityRole="header">
            {title}
          </Text>
        </View>
      </View>
      {children}
    </ScrollView>
  );
}

/**
 * The radius of the sign is half its side, 18 of 36, which makes it round. Change them together.
 */
const layout = StyleSheet.create({
  page: { padding: 15, gap: 14 },
  head: { gap: 12 },
  sign: { width: 36, height: 36, borderRadius: 18, marginTop: 2 },
});
