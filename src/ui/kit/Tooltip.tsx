import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { AnchoredLayer, type AnchoredProps } from './AnchoredLayer';
import { Text } from './Text';

interface TooltipProps extends AnchoredProps {
  style?: StyleProp<ViewStyle>;
}

export const Tooltip = memo(function Tooltip({ style, children, ...rest }: TooltipProps) {
  const theme = useTheme();
  return (
    <AnchoredLayer
      isText
      placement="top"
      {...rest}
      layerStyle={[layout.bubble, { backgroundColor: theme.backgroundAlternativeColor1 }, style]}
    >
      <Text category="p2" color={theme.textAlternateColor}>
        {children}
      </Text>
    </AnchoredLayer>
  );
});
Tooltip.displayName = 'Tooltip';

const layout = StyleSheet.create({
  bubble: { borderRadius: 8, paddingHorizontal: 12, paddingVertical: 8 },
});
