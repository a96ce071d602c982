/*
 * Draws the text of one chat message. What is to be read comes from getShownText, and while the
 * status is PENDING the dice markup in it gives way to a die sign, the trimmed expression and an
 * ellipsis. MessageParsed then turns the result into the visible line.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { MESSAGE_STATUS } from '../../core/constants';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { getShownText } from '../../messaging/display/shownText';
import { DICE_ROLL_REGEX } from '../../messaging/text/markers';
import { MessageParsed, type MessageParsedProps } from '../../ui/message';

/** The server rolls: until then the dice are in the air. */
const showRolling = (text?: string | null) =>
  text?.replace(DICE_ROLL_REGEX, (_, expression: string) => `🎲 ${expression.trim()} …`);

interface Props
  extends Pick<MessageParsedProps, 'color' | 'sameUser' | 'disableTextFormatting' | 'showRollResult'> {
  message: LocalMessage;
}

export const ChatMessageText = memo(function ChatMessageText({ message, ...rest }: Props) {
  const { t } = useTranslation();
  const { campaignId, character, dice, status } = message;
  // A missing text is no trouble for showRolling: its optional chain yields undefined instead of
  // throwing.
  const text = getShownText(message, t);
  return (
    <View style={layout.line}>
      <MessageParsed
        {...rest}
        {...{ campaignId, character, dice }}
        text={status === MESSAGE_STATUS.PENDING ? showRolling(text) : text}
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
