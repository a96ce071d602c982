/*
 * Draws a line across the chat with a pill that tells the number of unread messages. The number
 * comes in the row's text, which may be a string, a number or false: '12' gives 12, while false, a
 * missing text or one that is no number gives 0.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../../i18n';
import { HR, Text, useTheme, View } from '../../../ui/kit';
import type { ChatRow } from '../types';

/** Below it stands what the user has not read. */
export function UnreadMessages({ currentMessage }: { currentMessage: Pick<ChatRow, 'text'> }) {
  const { t } = useTranslation();
  const { colorDanger600, colorBasic100 } = useTheme();
  // Without margins both lines touch the pill.
  const rule = { color: colorDanger600, marginHorizontal: 0, marginVertical: 0 };
  return (
    <View row align="center" style={layout.row}>
      <HR flex {...rule} />
      <View style={[layout.pill, { backgroundColor: colorDanger600 }]}>
        <Text category="c2" color={colorBasic100} style={layout.text}>
          {t('client:chat.systemMessages.unreadMessages', { unreadCount: Number(currentMessage.text) || 0 })}
        </Text>
      </View>
      <HR {...rule} style={layout.end} />
    </View>
  );
}

/**
 * The left line takes the free space and the right one is 15 wide, so the pill sits near the right
 * edge.
 */
const layout = StyleSheet.create({
  row: { marginTop: 15, marginBottom: 10 },
  pill: { paddingHorizontal: 10, paddingVertical: 3, borderRadius: 11 },
  text: { letterSpacing: 0.5 },
  end: { width: 15 },
});
