import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { MESSAGE_CHANGE_TYPES } from '../../core/constants';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { type KitTextProps, Text } from '../kit/Text';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';

const { DELETED_OWNER, DELETED_SELF } = MESSAGE_CHANGE_TYPES;

type Gone = Pick<LocalMessage, 'change' | 'adminRemoved'>;

const getText = ({ change, adminRemoved }: Gone) => {
  if (adminRemoved) return 'client:chat.message.adminRemoved';
  if (change === DELETED_OWNER) return 'client:chat.message.deleteOwnerMessage';
  return change === DELETED_SELF ? 'client:chat.message.deleteSelfMessage' : undefined;
};

interface ChatDeletedProps extends Omit<KitTextProps, 'children' | 'color'> {
  message?: Gone | null;
  /** It stands on the ground of the viewer's own messages. */
  isUserMessage?: boolean;
}

/** Stands in the place of a deleted message. */
export const ChatDeleted = memo(function ChatDeleted({ message, isUserMessage, ...rest }: ChatDeletedProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const color = isUserMessage ? theme.colorInfo200 : theme.textHintColor;
  const text = message && getText(message);
  return (
    <View row align="center">
      <Icon name={message?.adminRemoved ? 'flag' : 'slash'} size={14} color={color} />
      {!!text && (
        <Text italic {...rest} color={color} style={[layout.text, rest.style]}>
          {t(text)}
        </Text>
      )}
    </View>
  );
});
ChatDeleted.displayName = 'ChatDeleted';

const layout = StyleSheet.create({ text: { flexShrink: 1, marginLeft: 4 } });
