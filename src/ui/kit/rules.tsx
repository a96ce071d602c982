/*
 * Draws the thin lines that part content. HR and VR are a kit View that takes its ground from a
 * level or a given colour, Divider is a bare platform view in the theme's border colour, and Dash
 * fills a clipped box with small views. In all four the caller's style comes last and so wins over
 * the defaults. Dash needs two passes: it is laid out empty, learns its length from that, and then
 * draws its dashes.
 */
import { memo, type Ref, useState } from 'react';
import {
  View as PlatformView,
  type StyleProp,
  StyleSheet,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { type KitViewProps, type Level, View } from './View';

interface RuleProps extends Omit<KitViewProps, 'level'> {
  /** "0" has no ground of its own. */
  level?: Level | '0';
  color?: string;
}

/**
 * View gets undefined both for "0" and for no level. HR falls back to "4" when none is given, so
 * only "0" rids it of its ground.
 */
const getLevel = (level?: Level | '0') => (level === '0' ? undefined : level);

export const HR = memo(function HR({
  level = '4',
  marginVertical = 2,
  marginHorizontal = 15,
  color,
  style,
  ...rest
}: RuleProps & { marginVertical?: number; marginHorizontal?: number }) {
  return (
    <View
      role="separator"
      {...rest}
      level={getLevel(level)}
      style={[{ height: 1, marginVertical, marginHorizontal }, !!color && { backgroundColor: color }, style]}
    />
  );
});
HR.displayName = 'HR';

export const VR = memo(function VR({ level, color, style, ...rest }: RuleProps) {
  return (
    <View
      role="separator"
      aria-orientation="vertical"
      {...rest}
      level={getLevel(level)}
      style={[layout.vertical, !!color && { backgroundColor: color }, style]}
    />
  );
});
VR.displayName = 'VR';

export const Divider = memo(function Divider({ style, ...rest }: ViewProps & { ref?: Ref<PlatformView> }) {
  const { borderBasicColor4 } = useTheme();
  return (
    <PlatformView
      role="separator"
      {...rest}
      style={[{ height: StyleSheet.hairlineWidth, backgroundColor: borderBasicColor4 }, style]}
    />
  );
});
Divider.displayName = 'Divider';

interface DashProps {
  dashGap?: number;
  dashLength?: number;
  dashThickness?: number;
  dashColor?: string;
  /** A column direction turns the line upright. */
  style?: StyleProp<ViewStyle>;
}

/** A dashed line whose dashes and gaps are given, which no border style allows. */
export const Dash = memo(function Dash({
  dashGap = 2,
  dashLength = 4,
  dashThickness = 2,
  dashColor,
  style,
}: DashProps) {
  const { textBasicColor } = useTheme();
  const [length, setLength] = useState(0);
  const isUpright = StyleSheet.flatten(style)?.flexDirection === 'column';
  // Rounded up, so that no gap is left at the end; the box clips what sticks out. With the
  // defaults a length of 99 gives 99 / 6 = 16.5, so 17 dashes, which take 17 * 4 + 16 * 2 = 100.
  // Dash and gap must add up to more than 0, or the division gives no usable count.
  const count = Math.ceil(length / (dashLength + dashGap));
  const dash: ViewStyle = {
    width: isUpright ? dashThickness : dashLength,
    height: isUpright ? dashLength : dashThickness,
    backgroundColor: dashColor ?? textBasicColor,
    flexShrink: 0,
  };
  return (
    <PlatformView
      aria-hidden
      onLayout={({ nativeEvent: { layout: size } }) => setLength(isUpright ? size.height : size.width)}
      style={[layout.dashes, { gap: dashGap }, style]}
    >
      {Array.from({ length: count }, (_, place) => (
        <PlatformView key={place} style={dash} />
      ))}
    </PlatformView>
  );
});
Dash.displayName = 'Dash';

const layout = StyleSheet.create({
  vertical: { width: 1, marginHorizontal: 10, marginVertical: 5 },
  dashes: { flexDirection: 'row', overflow: 'hidden' },
});
