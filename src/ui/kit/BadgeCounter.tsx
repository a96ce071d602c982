import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { IN_FRAME, Text, type TextCategory } from './Text';

interface BadgeCounterProps {
  counter?: number;
  /** Something is there, no matter how much. */
  indefinite?: boolean;
  max?: number;
  textCategory?: TextCategory;
  color?: string;
  borderColor?: string;
  style?: StyleProp<ViewStyle>;
}

export const BadgeCounter = memo(function BadgeCounter({
  counter,
  indefinite,
  max,
  textCategory = 'c2',
  color,
  borderColor,
  style,
}: BadgeCounterProps) {
  const theme = useTheme();
  if (!indefinite && !counter) return null;
  const text = indefinite ? '•' : max && counter && counter > max ? `${max}+` : counter;
  const colors = {
    // One step darker than the plain danger colour, on which white text of this size is hard to read.
    backgroundColor: color ?? theme.colorDanger600,
    borderColor: borderColor ?? theme.borderBasicColor1,
  };
  return (
    <View pointerEvents="none" style={style}>
      <View pointerEvents="none" style={[layout.badge, colors]}>
        <Text {...IN_FRAME} category={textCategory} color={theme.colorBasic100} textAlign="center">
          {text}
        </Text>
      </View>
    </View>
  );
});
BadgeCounter.displayName = 'BadgeCounter';

const layout = StyleSheet.create({
  badge: {
    minWidth: 20,
    minHeight: 20,
    paddingHorizontal: 5,
    borderRadius: 50,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
