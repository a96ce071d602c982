import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { FIELD_LIMITS } from '../core/constants';
import { limitText } from '../messaging/text/escaping';
import { Text, useTheme, View } from '../ui/kit';
import { useCharacterInk } from './characterInk';

interface Props {
  value?: string | number | null;
  /** The `color` of a character. */
  characterColor?: unknown;
  style?: StyleProp<ViewStyle>;
}

/** The small second value of a property or thing. */
export const ModifierBadge = memo(function ModifierBadge({ value, characterColor, style }: Props) {
  const theme = useTheme();
  const { fill } = useCharacterInk(characterColor);
  return (
    <View center style={[layout.badge, { backgroundColor: fill }, style]}>
      <Text category="label" color={theme.colorBasic100} numberOfLines={1} style={layout.figures}>
        {limitText(value, FIELD_LIMITS.SHEET_BADGE)}
      </Text>
    </View>
  );
});
ModifierBadge.displayName = 'ModifierBadge';

const layout = StyleSheet.create({
  badge: { minWidth: 36, height: 26, paddingHorizontal: 6, borderRadius: 5 },
  figures: { fontVariant: ['tabular-nums'] },
});
