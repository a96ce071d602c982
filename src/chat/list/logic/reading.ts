/** How far the user has read, and whether they are looking. */
import debounce from 'lodash/debounce';
import { logEvent } from '../../../core/analytics';
import { isWeb } from '../../../core/env';
import { catchInternalError } from '../../../core/errors';
import { getSyncData, ROUTE_SELECTED_CAMPAIGN } from '../../../core/syncData';
import { SECOND } from '../../../core/time';
import { wait } from '../../../core/wait';
import { type LocalMessage, setConsumingNewMessages } from '../../../data/app';
import { markReceivedMessagesAsRead, setChatSeq } from '../../../messaging/messages/readPositions';
import { getAppState } from '../../../platform/appState';
import {
  checkAtBottomNotDettached,
  type DrawnState,
  type ListInputs,
  type MessagesList,
  type SeqWriter,
} from './list';
import { checkIsLoading } from './phase';
import { setUserNotifCampaignUnreadCount } from './reads';

/**
 * This device holds what was read at once, so that a reload finds nothing new in it. The server hears of a fast chat at its
 * start, now and then, and at its end.
 */
export const createSeqWriter = ({ campaignId, currentUserId }: ListInputs): SeqWriter => {
  const report = catchInternalError('setChatSeq');
  let waiting: (() => void)[] = [];
  const tellServer = debounce(
    () => {
      logEvent('CHAT_MARK_AS_READ');
      for (const goOn of waiting) goOn();
      waiting = [];
      setUserNotifCampaignUnreadCount(campaignId, 0).catch(report);
    },
    3 * SECOND,
    { leading: true, maxWait: 10 * SECOND },
  );
  const write = async (seq: number, onMarked: () => void) => {
    const turn = new Promise<void>(resolve => waiting.push(resolve));
    tellServer();
    // The messages follow the position: who closes the page as soon as nothing is unread finds this place again.
    const mark = () => markReceivedMessagesAsRead(campaignId, seq).then(onMarked);
    await setChatSeq(campaignId, currentUserId, seq, mark, turn);
    // Older pages that were stored in between knew nothing of it.
    await markReceivedMessagesAsRead(campaignId, seq);
  };
  let marked: Promise<void> | undefined;
  const writeSeq = (seq: number) => {
    marked = new Promise<void>(resolve => {
      write(seq, resolve).catch(report).finally(resolve);
    });
    return marked;
  };
  const flush = () => {
    tellServer.flush();
    return marked;
  };
  return Object.assign(writeSeq, { flush });
};

/** Another device may have read further; one that has read less changes nothing. */
export const setLastSeq = (list: MessagesList, seq: number | undefined) => {
  if (seq !== undefined && seq > (list.lastSeq ?? -Infinity)) list.lastSeq = seq;
};

/** What the server told of the newest one holds until this device has it. */
export const setLastMessage = (list: MessagesList, message: LocalMessage | undefined) => {
  if (message) list.lastMessage = message;
};

export const markAsRead = (list: MessagesList) => {
  const seq = list.lastMessage?.seq;
  if (seq === undefined || seq <= (list.lastSeq ?? -Infinity)) return;
  list.lastSeq = seq;
  void list.setChatSeqWithDebounce(seq);
};

export const checkIsFocused = ({ focused, chatFocused }: MessagesList) =>
  focused && chatFocused && getAppState() === 'active' && (!isWeb || document.hasFocus());

const checkIsOpenAgain = ({ mounted, inputs }: MessagesList) =>
  !mounted && getSyncData(ROUTE_SELECTED_CAMPAIGN) === inputs.campaignId;

/** What was read last would count as unread until it is marked. */
export const stopConsuming = async (list: MessagesList) => {
  await Promise.race([list.setChatSeqWithDebounce.flush(), wait(SECOND)]);
  const isReading = list.mounted && list.focused && checkAtBottomNotDettached(list);
  if (!isReading && !checkIsOpenAgain(list)) setConsumingNewMessages(list.inputs.campaignId, false);
};

export const onFocus = (list: MessagesList) => {
  if (list.focused || !list.chatFocused) return;
  list.focused = true;
  if (!isWeb || !checkAtBottomNotDettached(list)) return;
  setConsumingNewMessages(list.inputs.campaignId, true);
  markAsRead(list);
};

/** What comes from now on is separated from what has been read. */
export const onBlur = (list: MessagesList) => {
  if (!list.focused) return;
  list.focused = false;
  list.unreadCountSeq = list.lastSeq;
  void stopConsuming(list);
};

/** After each drawing: tells the rest of the app whether the user reads this chat's new messages as they come. */
export const trackConsuming = (list: MessagesList, before: DrawnState) => {
  if (checkIsLoading(list.drawn.phase)) return;
  const isReading = checkAtBottomNotDettached(list);
  const wasReading = checkAtBottomNotDettached({ drawn: before });
  if (checkIsLoading(before.phase) || (isReading && !wasReading)) {
    setConsumingNewMessages(list.inputs.campaignId, isReading);
  } else if (wasReading && !isReading) void stopConsuming(list);
};
