/*
 * Chooses how a row of the message list is drawn. A row without `system` is a member's message: a
 * bubble under its day, with hover state for its options and an error mark if sending failed. The
 * other rows are notes, picked by their `system` value. The whole is memoised with
 * `checkDrawsAlike`, which decides when new props are worth a new drawing.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { MESSAGE_STATUS, SYSTEM_TYPES } from '../../core/constants';
import { useUserId } from '../../core/store';
import type { LocalMessage } from '../../data/app/records';
import { useHover } from '../../ui/kit/useHover';
import { ChatBubble } from './ChatBubble';
import { ChatMessageError } from './ChatMessageError';
import { checkDrawsAlike } from './checkDrawsAlike';
import { Arriving } from './rows/Arriving';
import { CampaignBeginning } from './rows/CampaignBeginning';
import { ChatDay } from './rows/ChatDay';
import { ChatMessageSystem } from './rows/ChatMessageSystem';
import { NewContactMessage } from './rows/NewContactMessage';
import { NoMoreMessages } from './rows/NoMoreMessages';
import { UnreadMessages } from './rows/UnreadMessages';
import type { ChatRow, ChatSettings } from './types';

/**
 * A prop added here has to be weighed in `checkDrawsAlike` too: it replaces React's shallow
 * comparison, and a change it takes for alike is not drawn.
 */
export interface ChatMessageProps {
  currentMessage: ChatRow;
  /** The row just above. */
  previousMessage?: ChatRow;
  chatSettings: ChatSettings;
}

/** What a member wrote, under its day. */
function MemberMessage({
  currentMessage,
  previousMessage,
  chatSettings,
}: ChatMessageProps & { currentMessage: LocalMessage }) {
  const currentUserId = useUserId();
  // The events sit on the full-width row, so the empty space beside a bubble shows its options
  // too, while the day above does not.
  const [moreOptionsVisible, hoverEvents] = useHover();
  const isOwn = currentMessage.player === currentUserId;
  return (
    <Arriving message={currentMessage}>
      <ChatDay currentMessage={currentMessage} previousMessage={previousMessage} />
      <View {...hoverEvents} style={[layout.row, isOwn && layout.own]}>
        <ChatBubble
          {...chatSettings}
          {...{ currentUserId, currentMessage, previousMessage, moreOptionsVisible }}
        />
        {currentMessage.status === MESSAGE_STATUS.ERROR && (
          <ChatMessageError currentMessage={currentMessage} />
        )}
      </View>
    </Arriving>
  );
}

/** One row of the message list, whatever it holds. */
export const ChatMessage = memo(function ChatMessage({ currentMessage, ...rest }: ChatMessageProps) {
  const { system } = currentMessage;
  // Only rows of the list's own have another text than a message.
  if (!system) return <MemberMessage {...rest} currentMessage={currentMessage as LocalMessage} />;
  switch (system) {
    // This row and the next two kinds carry no day of their own.
    case SYSTEM_TYPES.NEW:
      return <UnreadMessages currentMessage={currentMessage} />;
    case SYSTEM_TYPES.NO_MORE_MESSAGES:
      return (
        <>
          <CampaignBeginning campaignId={currentMessage.campaignId} />
          <NoMoreMessages />
        </>
      );
    case SYSTEM_TYPES.NEW_CONTACT:
      return <NewContactMessage />;
    // Any `system` value without a case of its own lands here, as a system message under its day;
    // a new kind that should look different needs a case above.
    default:
      return (
        <View>
          <ChatDay currentMessage={currentMessage} previousMessage={rest.previousMessage} />
          <ChatMessageSystem currentMessage={currentMessage as LocalMessage} />
        </View>
      );
  }
}, checkDrawsAlike);
ChatMessage.displayName = 'ChatMessage';

/**
 * `flex-end` across the row keeps the error mark level with the bubble's lower edge, however tall
 * the bubble is.
 */
const layout = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', paddingHorizontal: 10 },
  own: { justifyContent: 'flex-end' },
});
