/*
 * Stacks an optional coloured strip, header, content and optional footer inside one touchable
 * surface. The remaining props go to that touchable, so the whole card takes the press.
 */
import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { getStatusTextColor, type Status } from '../kit/statusColors';
import { type KitTouchableProps, TouchableOpacity } from '../kit/Touchable';
import { useTheme } from '../theme/ThemeProvider';

interface CardProps extends Omit<KitTouchableProps, 'children' | 'style'> {
  /**
   * Called while the card renders, as plain functions and not as components, so they must not use
   * hooks of their own.
   */
  header?: () => ReactNode;
  footer?: () => ReactNode;
  /** Colours the upper edge. */
  status?: Status;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A surface for one thing, with what stands above and below it. */
export const Card = memo(function Card({ header, footer, status, children, style, ...rest }: CardProps) {
  const theme = useTheme();
  // Only the colour; the widths come from the layout styles. The content part has neither, so it
  // shows no line.
  const rule = { borderColor: theme.borderBasicColor4 };
  return (
    <TouchableOpacity
      {...rest}
      style={[layout.card, rule, { backgroundColor: theme.backgroundBasicColor1 }, style]}
    >
      {!!status && <View style={{ height: 4, backgroundColor: getStatusTextColor(theme, status) }} />}
      {!!header && <View style={[layout.part, layout.header, rule]}>{header()}</View>}
      <View style={layout.part}>{children}</View>
      {!!footer && <View style={[layout.part, layout.footer, rule]}>{footer()}</View>}
    </TouchableOpacity>
  );
});
Card.displayName = 'Card';

/**
 * `overflow` cuts the square status strip to the rounded corners; without it the strip would stick
 * out at the top.
 */
const layout = StyleSheet.create({
  card: { borderWidth: StyleSheet.hairlineWidth, borderRadius: 12, overflow: 'hidden' },
  part: { padding: 15 },
  header: { borderBottomWidth: StyleSheet.hairlineWidth },
  footer: { borderTopWidth: StyleSheet.hairlineWidth },
});
