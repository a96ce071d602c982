/*
 * Draws one member's message as a bubble: an optional head, a body with text, picture or a note
 * that it is gone, the status marks, and the options menu. `ChatBubble` works out the sender, the
 * colours and whether a run begins here, and `BubbleBody` picks what fills the body. Long presses
 * from the head, the body and a picture all end in one handler, which opens the menu whose state
 * is kept here.
 */
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { isMobile, isWeb } from '../../core/env';
import { checkIsDark } from '../../core/layout/checkIsDark';
import type { LocalMessage } from '../../data/app/records';
import { checkIsMessageGone } from '../../messaging/queue/changes';
import { shouldShowHeader } from '../../messaging/senders/grouping';
import { pulse } from '../../platform/pulse';
import { useIsLargeScreen, useTheme } from '../../ui/kit';
import { ChatDeleted, type ChatMessageSender, useChatMessageSender } from '../../ui/message';
import { BubbleHeader } from './BubbleHeader';
import { BUBBLE_MAX_WIDTH_PERC, BUBBLE_NO_HEADER_HEIGHT, BUBBLE_NO_HEADER_MARGIN_TOP } from './bubbleSizes';
import { ChatMessageText } from './ChatMessageText';
import { ChatMessageOptions } from './options/ChatMessageOptions';
import { ChatImage } from './pictures/ChatImage';
import { getPlate } from './plate';
import { StatusMarks } from './StatusMarks';
import type { ChatRow, ChatSettings } from './types';

/** Where a finger rests on a message to open its options; a mouse has the round button and marks text. */
const isTouched = isMobile || (isWeb && globalThis.matchMedia?.('(pointer: coarse)').matches);

/**
 * The setting left out concerns the head alone; the others travel through `settings` to
 * `ChatMessageText`.
 */
interface BodyProps extends Omit<ChatSettings, 'hidePlayerNameOnChat'> {
  message: LocalMessage;
  sender: ChatMessageSender;
  /** The viewer's own words, which stand on the info colour. */
  isUserMessage: boolean;
  /**
   * Handed on to a picture only; for text, the `Pressable` around the whole body listens.
   */
  onLongPress: () => void;
}

/** What the message says, or why it says nothing. */
function BubbleBody({ message, sender, isUserMessage, onLongPress, ...settings }: BodyProps): ReactNode {
  const theme = useTheme();
  // Must come first: a message that is gone may still carry its `image` or `media`, and would
  // otherwise be drawn as a picture.
  if (checkIsMessageGone(message)) {
    return <ChatDeleted message={message} isUserMessage={isUserMessage} category="p2" />;
  }
  if (message.image || message.media) {
    return <ChatImage currentMessage={message} sameUser={sender.sameUser} onLongPress={onLongPress} />;
  }
  return (
    <ChatMessageText
      {...settings}
      message={message}
      sameUser={sender.sameUser}
      color={isUserMessage ? theme.colorBasic100 : theme.textBasicColor}
    />
  );
}

interface Props extends ChatSettings {
  currentUserId?: string | null;
  currentMessage: LocalMessage;
  /**
   * Decides whether a run begins here, and with it the head, the corners and the margin.
   */
  previousMessage?: ChatRow;
  /** The pointer is over the row. */
  moreOptionsVisible: boolean;
}

/** A message: the head of its run, its body, what became of it and what can be done with it. */
export function ChatBubble({
  currentUserId,
  currentMessage,
  previousMessage,
  moreOptionsVisible,
  hidePlayerNameOnChat,
  ...settings
}: Props) {
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const sender = useChatMessageSender(currentMessage);
  // Kept apart from the hover state, so an open menu stays open when the pointer leaves the row.
  const [areOptionsOpen, setOptionsOpen] = useState(false);

  // Ownership goes by the player, not by the voice: the viewer's message spoken as a character is
  // own, yet keeps the usual text colour, because `isUserMessage` also asks for the type `USER`.
  const isOwn = currentMessage.player === currentUserId;
  const hasHeader = shouldShowHeader(currentMessage, previousMessage);
  const hasOptions = !checkIsMessageGone(currentMessage);
  const plate = getPlate(theme, sender.color);
  const ground = sender.bubbleColor ?? theme.backgroundBasicColor1;
  // The faint shadow is for the theme's plain ground in a light theme; a sender's own bubble
  // colour or a dark theme goes without.
  const isOnPaper = !checkIsDark(theme) && !sender.bubbleColor;

  // The menu opens in the next frame, not within the press itself; `void` drops the frame's id.
  const open = () => void requestAnimationFrame(() => setOptionsOpen(true));
  const onLongPress = () => {
    // The head passes on long presses even when the message is gone, so the check is needed here
    // and not just around the `Pressable`.
    if (!hasOptions) return;
    pulse();
    open();
  };

  // Built once, as it is drawn either inside a `Pressable` or bare. In a first bubble just the
  // upper corner away from the name plate is rounded; `BubbleHeader` chooses the plate's side by
  // `sender.sameUser`, so that and `isOwn` have to agree.
  const content = (
    <>
      <View
        style={[
          layout.body,
          { backgroundColor: ground },
          isOnPaper && layout.paper,
          hasHeader ? (isOwn ? layout.ownFirst : layout.first) : layout.joined,
        ]}
      >
        <View style={[layout.strip, { backgroundColor: plate.ground }]} />
        <BubbleBody
          {...settings}
          {...{ sender, onLongPress }}
          message={currentMessage}
          isUserMessage={isOwn && sender.type === CHAT_SENDER_TYPES.USER}
        />
      </View>
      <StatusMarks message={currentMessage} isOwn={isOwn} />
    </>
  );
  // The options stand beside the `Pressable`, not in it, so presses on them do not count as
  // holding the message. On a large screen their anchor stays while the menu is open, even without
  // hover.
  return (
    <View style={[layout.bubble, !hasHeader && layout.close]}>
      {hasHeader && (
        <BubbleHeader {...{ sender, plate, hidePlayerNameOnChat, onLongPress }} message={currentMessage} />
      )}
      <View>
        {isTouched && hasOptions ? (
          <Pressable {...HOLDS} onLongPress={onLongPress} style={isWeb && layout.held}>
            {content}
          </Pressable>
        ) : (
          content
        )}
        {hasOptions && (
          <ChatMessageOptions
            message={currentMessage}
            sender={sender}
            showRollResult={settings.showRollResult}
            anchorVisible={moreOptionsVisible || (areOptionsOpen && isLarge)}
            visible={areOptionsOpen}
            onPress={open}
            onDismiss={() => setOptionsOpen(false)}
          />
        )}
      </View>
    </View>
  );
}

/** No stop for the keyboard and no button by ear: as one, it would hide the links and rolls in it. */
const HOLDS = { delayLongPress: 400, accessible: false, tabIndex: -1 } as const;

/**
 * `strip` undoes the padding of `body` to reach its edges: -15 against 15 at the sides, -5 against
 * 5 at the top, then 5 below to give the text its distance back. Change these numbers together.
 * `overflow` cuts the strip to the rounded corners.
 */
const layout = StyleSheet.create({
  bubble: { maxWidth: `${BUBBLE_MAX_WIDTH_PERC}%`, minWidth: 80 },
  close: { marginTop: BUBBLE_NO_HEADER_MARGIN_TOP },
  body: {
    minWidth: 80,
    paddingHorizontal: 15,
    paddingVertical: 5,
    borderBottomLeftRadius: 10,
    borderBottomRightRadius: 10,
    overflow: 'hidden',
  },
  first: { borderTopRightRadius: 10 },
  ownFirst: { borderTopLeftRadius: 10 },
  joined: { borderTopLeftRadius: 3, borderTopRightRadius: 3 },
  strip: { height: BUBBLE_NO_HEADER_HEIGHT, marginTop: -5, marginHorizontal: -15, marginBottom: 5 },
  paper: { boxShadow: '0 1px 2px rgba(46, 42, 51, 0.1)' },
  // Holding must open the options, not mark a word.
  held: { userSelect: 'none', cursor: 'auto' },
});
