import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { Text, type TextCategory } from './Text';
import { TouchableOpacity } from './Touchable';

interface TagCapsuleProps {
  text: string;
  /** What a press reports; the text when empty. */
  value?: unknown;
  selected?: boolean;
  onPress?: (value: unknown) => void;
  color?: string;
  selectedColor?: string;
  selectedTextColor?: string;
  textCategory?: TextCategory;
  textStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  indicatorComponent?: ReactNode;
}

const TOUCH_MARGIN = { top: 8, bottom: 8 };

export const TagCapsule = memo(function TagCapsule({
  text,
  value,
  selected,
  onPress,
  color,
  selectedColor,
  selectedTextColor,
  textCategory = 'label',
  textStyle,
  style,
  indicatorComponent,
}: TagCapsuleProps) {
  const theme = useTheme();
  const chosen = selectedColor ?? theme.colorPrimary500;
  return (
    <TouchableOpacity
      aria-pressed={!!selected}
      hitSlop={TOUCH_MARGIN}
      hoverColor={selected ? undefined : theme.colorBasicTransparent200}
      onPress={() => onPress?.(value || text)}
      style={[
        layout.pill,
        {
          backgroundColor: color ?? theme.backgroundBasicColor3,
          borderColor: color ?? theme.colorBasicTransparent400,
        },
        selected && { backgroundColor: chosen, borderColor: chosen },
        style,
      ]}
    >
      {!!indicatorComponent && <View style={layout.indicator}>{indicatorComponent}</View>}
      <Text
        category={textCategory}
        textAlign="center"
        style={textStyle}
        color={selected && (selectedTextColor ?? theme.textControlColor)}
      >
        {text}
      </Text>
    </TouchableOpacity>
  );
});
TagCapsule.displayName = 'TagCapsule';

const layout = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    margin: 7,
    minWidth: 60,
    paddingVertical: 3,
    paddingHorizontal: 15,
    borderWidth: 1,
    borderRadius: 50,
  },
  indicator: { marginRight: 10 },
});
