import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon, Text, useTheme, View } from '../../ui/kit';

/** Stands in the place of what moderators removed. */
export const ChatAdminRemoved = memo(function ChatAdminRemoved({
  isUserMessage,
}: {
  /** It stands on the ground of the viewer's own messages. */
  isUserMessage?: boolean;
}) {
  const { t } = useTranslation();
  const theme = useTheme();
  const color = isUserMessage ? theme.colorInfo200 : theme.textHintColor;
  return (
    <View row align="center">
      <Icon name="flag" size={14} color={color} />
      <Text italic color={color} style={layout.text}>
        {t('client:chat.message.adminRemoved')}
      </Text>
    </View>
  );
});
ChatAdminRemoved.displayName = 'ChatAdminRemoved';

const layout = StyleSheet.create({ text: { flexShrink: 1, marginLeft: 4 } });
