/*
 * Moves the view to a given message, to the newest end, or back to the last message read. A target
 * that the window shows is scrolled to; otherwise resetToSeq can load a new window around it.
 * Arriving at the newest end also marks the chat as read and caps the window.
 */
import { logEvent } from '../../../core/analytics';
import { LIST_ALIGN, type ListAlign } from './align';
import { checkAtBottomNotDettached, type MessagesList } from './list';
import { resetToSeq } from './pages';
import { checkIsFocused, markAsRead } from './reading';
import { capToLatestMessages } from './window';

/** Brings a message into view; one that the window lacks is loaded, unless `isShownOnly`. */
export const scrollToSeq = (
  list: MessagesList,
  seq = list.lastSeq,
  isAnimated = true,
  align: ListAlign = LIST_ALIGN.CENTER,
  isShownOnly = false,
) => {
  if (seq === undefined) return;
  const { drawn, view, adapter } = list;
  // The end of a detached window is not the newest message, so scrolling to the bottom would stop
  // short of it.
  if (drawn.phase !== 'detached' && seq === list.lastMessage?.seq) {
    view?.scrollToBottom(isAnimated);
    list.draw({ atBottom: true });
    return;
  }
  const index = adapter.findIndexFromNewer(drawn.visibleMessages, { seq });
  if (index >= 0) view?.scrollToIndex(index, isAnimated, align);
  else if (!isShownOnly) void resetToSeq(list, seq);
};

export const scrollToPresent = (list: MessagesList, isAnimated: boolean) => {
  scrollToSeq(list, list.lastMessage?.seq, isAnimated);
  // When the target had to be loaded, the phase is not 'following' here, and resetToSeq does the
  // marking once the window has settled.
  if (checkIsFocused(list) && list.drawn.phase === 'following') markAsRead(list);
  capToLatestMessages(list);
};

export const atBottomStateChange = (list: MessagesList, atBottom: boolean) => {
  // Drawn first, since the check below reads `atBottom` from the drawn state.
  list.draw({ atBottom });
  if (!checkAtBottomNotDettached(list)) return;
  markAsRead(list);
  capToLatestMessages(list);
};

/** After the button has answered the press. */
const inNextFrame = (list: MessagesList, work: () => void) =>
  void requestAnimationFrame(() => {
    if (list.mounted) work();
  });

export const onPressScrollToPresent = (list: MessagesList) =>
  inNextFrame(list, () => {
    logEvent('CHAT_SCROLL_TO_BOTTOM');
    scrollToPresent(list, true);
  });

/** To the last message that was read, beside which the separator stands. */
export const onPressScrollToLastUnread = (list: MessagesList) =>
  inNextFrame(list, () => {
    logEvent('CHAT_SCROLL_TO_UNREAD');
    // Has to come before markAsRead, which moves `lastSeq`, the default target: with 40 read and
    // 55 the newest, the scroll goes to 40 and `lastSeq` then becomes 55.
    scrollToSeq(list);
    markAsRead(list);
  });
