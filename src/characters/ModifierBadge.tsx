/*
 * Draws a modifier as a small badge filled with the character's colour. The value is written as a
 * number and limited in length, and the same text serves as the visible figures and as the end of
 * the label for screen readers.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { FIELD_LIMITS } from '../core/constants';
import { useTranslation } from '../i18n';
import { writeNumber } from '../i18n/numbers';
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
  const { t } = useTranslation();
  const theme = useTheme();
  // The shade made readable against white, since the figures on it are drawn in the theme's
  // `colorBasic100`.
  const { fill } = useCharacterInk(characterColor);
  // Limited after it is written out, so that the limit counts the characters shown and not those
  // of the raw value.
  const text = limitText(writeNumber(value), FIELD_LIMITS.SHEET_BADGE);
  return (
    <View
      center
      // Beside the value it would be a second one.
      role="img"
      aria-label={`${t('client:sheetTemplate.edit.modifier')} ${text}`}
      style={[layout.badge, { backgroundColor: fill }, style]}
    >
      <Text category="label" color={theme.colorBasic100} numberOfLines={1} style={layout.figures}>
        {text}
      </Text>
    </View>
  );
});
ModifierBadge.displayName = 'ModifierBadge';

const layout = StyleSheet.create({
  badge: { minWidth: 36, height: 26, paddingHorizontal: 6, borderRadius: 5 },
  figures: { fontVariant: ['tabular-nums'] },
});
