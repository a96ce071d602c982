import { StyleSheet } from 'react-native';
import { CHAT_WIDTH } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { keepFocus } from '../keepFocus';
import { Icon, Text, TouchableOpacity, useTheme, View } from '../kit';

/** Says that what stands in the input is a message of before. */
export function ChatStatusBar({ textId, onClose }: { textId: string; onClose: () => void }) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View level="4">
      <View align="center" style={layout.bar}>
        <Text id={textId} category="label">
          {t('client:chat.editingMessage')}
        </Text>
        <TouchableOpacity
          accessibilityLabel={t('shared:common.cancel')}
          hitSlop={12}
          {...keepFocus}
          onPress={onClose}
        >
          <Icon name="close-circle" size={20} fill={theme.textBasicColor} />
        </TouchableOpacity>
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  // What is heard first stands second.
  bar: {
    flexDirection: 'row-reverse',
    justifyContent: 'flex-end',
    width: '100%',
    maxWidth: CHAT_WIDTH,
    alignSelf: 'center',
    gap: 8,
    paddingHorizontal: 15,
    height: 36,
  },
});
