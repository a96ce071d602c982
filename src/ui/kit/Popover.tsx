import { memo } from 'react';
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { Theme } from '../theme/processTheme';
import { useTheme } from '../theme/ThemeProvider';
import { AnchoredLayer, type AnchoredProps } from './AnchoredLayer';

export interface PopoverProps extends AnchoredProps {
  style?: StyleProp<ViewStyle>;
  /** At least as wide as the anchor. */
  fillsAnchor?: boolean;
}

/** A surface that floats above the screen: told apart by its shadow in the light theme, by its edge in the dark one. */
export const getFloatingSurface = (theme: Theme): ViewStyle => ({
  backgroundColor: theme.backgroundBasicColor1,
  borderWidth: StyleSheet.hairlineWidth,
  borderColor: theme.colorBasicTransparent500,
  borderRadius: 12,
  boxShadow: '0 8px 28px rgba(0, 0, 0, 0.22)',
});

export const Popover = memo(function Popover({ style, children, ...rest }: PopoverProps) {
  const theme = useTheme();
  return (
    <AnchoredLayer {...rest} layerStyle={[getFloatingSurface(theme), layout.clip, style]}>
      <ScrollView keyboardShouldPersistTaps="handled">{children}</ScrollView>
    </AnchoredLayer>
  );
});
Popover.displayName = 'Popover';

const layout = StyleSheet.create({ clip: { overflow: 'hidden' } });
