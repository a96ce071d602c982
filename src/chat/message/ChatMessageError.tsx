import { memo } from 'react';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { getFailedMessageOptions } from '../../messaging/queue/failedMessages';
import { Icon, TouchableOpacity } from '../../ui/kit';
import { select } from '../../ui/modal';
import { useTheme } from '../../ui/theme/ThemeProvider';

/** Stands beside a message that was not sent, and offers what can be done about it. */
export const ChatMessageError = memo(function ChatMessageError({
  currentMessage,
}: {
  currentMessage: LocalMessage;
}) {
  const { t } = useTranslation();
  const { textWarningColor } = useTheme();
  const message = t('client:chat.message.errorSendingMessage');
  const onErrorPress = () =>
    select({
      message,
      options: getFailedMessageOptions(currentMessage).map(({ title, run }) => ({
        text: t(title),
        onSelect: () => run(currentMessage),
      })),
    });
  return (
    <TouchableOpacity accessibilityLabel={message} hitSlop={10} onPress={onErrorPress} style={{ margin: 6 }}>
      <Icon name="alert-circle" fill={textWarningColor} />
    </TouchableOpacity>
  );
});
ChatMessageError.displayName = 'ChatMessageError';
