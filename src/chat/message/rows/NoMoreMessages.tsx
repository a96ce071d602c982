/*
 * Draws a dashed frame with a fixed text between two arrows that point down to the messages; it
 * takes no props and does not itself check where the chat begins.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../../i18n';
import { Icon, Text, useTheme, View } from '../../../ui/kit';

/** Over the first message of a chat. */
export function NoMoreMessages() {
  const { t } = useTranslation();
  const { textInfoColor } = useTheme();
  // Made once and placed on both sides of the text. It shares its colour with the frame's border,
  // so both follow the theme together.
  const arrow = <Icon name="arrow-down" size={18} fill={textInfoColor} />;
  return (
    <View align="center" style={layout.row}>
      <View row align="center" style={[layout.frame, { borderColor: textInfoColor }]}>
        {arrow}
        <Text category="c2" status="info" style={layout.text}>
          {t('client:chat.systemMessages.noMoreMessages')}
        </Text>
        {arrow}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  row: { marginTop: 50, marginBottom: 15 },
  frame: {
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: 10,
  },
  text: { letterSpacing: 0.5 },
});
