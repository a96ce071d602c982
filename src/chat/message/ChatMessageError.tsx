import { memo } from 'react';
import { catchUnknownError } from '../../core/errors';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { getFailedMessageOptions, getFailureText } from '../../messaging/queue/failedMessages';
import { copyTextToClipboard, Icon, TouchableOpacity } from '../../ui/kit';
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
  const onErrorPress = async () => {
    const reason = await getFailureText(currentMessage);
    // As it was written: its rolls are thrown when it is sent.
    const text = reason === 'client:chat.message.voiceLost' && (currentMessage.serverData?.text as string);
    select({
      // A picture has no text to copy.
      message: text ? `${t(reason)} ${t('client:chat.message.copyToSend')}` : t(reason),
      options: [
        ...(text
          ? [{ text: t('client:chat.message.copyText'), onSelect: () => copyTextToClipboard(text) }]
          : []),
        ...getFailedMessageOptions(currentMessage).map(({ title, status, run }) => ({
          text: t(title),
          status,
          onSelect: () => void run(currentMessage),
        })),
      ],
    });
  };
  return (
    <TouchableOpacity
      accessibilityLabel={t('client:chat.message.errorSendingMessage')}
      hitSlop={10}
      onPress={() => void onErrorPress().catch(catchUnknownError('ChatMessageError'))}
      style={{ margin: 6 }}
    >
      <Icon name="alert-circle" fill={textWarningColor} />
    </TouchableOpacity>
  );
});
ChatMessageError.displayName = 'ChatMessageError';
