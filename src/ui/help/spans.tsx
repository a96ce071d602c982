import type { ReactNode } from 'react';
import { StyleSheet, type TextStyle } from 'react-native';
import { MONOSPACE } from '../../core/layout';
import { HtmlRender, Text, View } from '../kit';
import type { KitTextProps } from '../kit/Text';

// Pieces of running text in help pages and guides.

const span = (look: KitTextProps) =>
  function Span({ style, ...rest }: KitTextProps) {
    return <Text {...look} {...rest} style={[look.style, style]} />;
  };

const SAMPLE: TextStyle = {
  fontFamily: MONOSPACE,
  fontSize: 14,
  backgroundColor: 'rgba(0,0,0,0.15)',
  borderRadius: 4,
};

export const Bold = span({ category: 's1' });
export const Italic = span({ italic: true });
export const StrikeThrough = span({ style: { textDecorationLine: 'line-through' } });
export const Code = span({ style: SAMPLE });
export const Link = span({ status: 'info', style: { textDecorationLine: 'underline' } });

export const BR = () => <Text>{'\n'}</Text>;

/** A text that may hold the tags of `HtmlRender`. */
export const Paragraph = ({ children }: { children: string }) => <HtmlRender>{children}</HtmlRender>;

/** One point of a list that stands by itself: its further lines begin where the first does. */
export const Point = ({ children }: { children: ReactNode }) => (
  <View row align="baseline" style={layout.point}>
    <Text aria-hidden>•</Text>
    <View flex>{children}</View>
  </View>
);

/** One point of a list inside a text, on a line of its own. It may hold the tags of `HtmlRender`. */
export const Bullet = ({ children }: { children: ReactNode }) => (
  <Text>
    {' • '}
    <HtmlRender>{children}</HtmlRender>
    <BR />
  </Text>
);

const layout = StyleSheet.create({ point: { gap: 8, paddingLeft: 4 } });
