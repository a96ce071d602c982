import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { MessageParsed, type MessageParsedProps } from '../../ui/message';
import { getShownText } from './shownText';

interface Props
  extends Pick<MessageParsedProps, 'color' | 'sameUser' | 'disableTextFormatting' | 'showRollResult'> {
  message: LocalMessage;
}

export const ChatMessageText = memo(function ChatMessageText({ message, ...rest }: Props) {
  const { t } = useTranslation();
  const { campaignId, character, dice } = message;
  return (
    <View style={layout.line}>
      <MessageParsed
        {...rest}
        {...{ campaignId, character, dice }}
        text={getShownText(message, t)}
        style={layout.text}
      />
    </View>
  );
});
ChatMessageText.displayName = 'ChatMessageText';

const layout = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  // Without a least width of its own a long link would push out of the bubble.
  text: { flexShrink: 1, minWidth: 0 },
});
