/** Keeps an open window in step with the messages of this device. */
import { getSyncTimestamp } from '../../../core/clock';
import { LOAD_MSGS_BATCH, MESSAGE_STATUS } from '../../../core/constants';
import { MINUTE } from '../../../core/time';
import { fsMessages, type LocalMessage } from '../../../data/app';
import type { DocChange } from '../../../data/db/doc';
import { CHANGE } from '../../../data/db/vocabulary';
import { checkAtBottomNotDettached, type MessagesList } from './list';
import { onLoadMoreNewer } from './pages';
import { checkIsLoading } from './phase';
import { checkIsFocused, markAsRead } from './reading';
import type { ListRow } from './rows';
import { scrollToPresent } from './scrolling';
import { showMessages, uniqMessages } from './window';

const checkIsShown = ({ messages }: MessagesList, { key }: LocalMessage) =>
  messages.some(message => message.key === key);

/** What the user has just written, and no change of an earlier message. */
const checkIsSent = (list: MessagesList, message: LocalMessage) =>
  message.player === list.inputs.currentUserId &&
  message.status === MESSAGE_STATUS.PENDING &&
  !message.change &&
  !checkIsShown(list, message);

/** Who looks on while people write a lot at once sees it come, however late a slow device shows it. */
const checkIsLive = (list: MessagesList, unread: ListRow[]) => {
  const since = getSyncTimestamp().getTime() - MINUTE;
  return (
    checkIsFocused(list) &&
    unread.length <= LOAD_MSGS_BATCH &&
    unread.every(({ sTime }) => Number(sTime) > since)
  );
};

/**
 * More than fills the screen has come since the user last read, as after a break: following it to its end would hide its
 * beginning, and count as read what nobody saw.
 */
const checkIsTooMuch = (list: MessagesList, added: LocalMessage[]) => {
  const { messages, inputs, lastSeq, view } = list;
  if (lastSeq === undefined || !view) return false;
  const unread = uniqMessages([...messages, ...added]).filter(
    ({ seq, player, status }) =>
      seq > lastSeq && player !== inputs.currentUserId && status === MESSAGE_STATUS.SYNC,
  );
  return unread.length > view.getScreenful() && !checkIsLive(list, unread);
};

/** Stays at the last message that was read. */
const showFromLastRead = (list: MessagesList, newer: LocalMessage[]) => {
  const seq = list.lastSeq ?? 0;
  list.unreadCountSeq = seq;
  list.draw({ atBottom: false });
  showMessages(list, {
    newer,
    beforeDrawing: visible => list.view?.resetToSeqBeforeRender?.(seq, visible),
    afterDrawing: () => void list.view?.resetToSeqAfterRender?.(seq, list.lastMessage?.seq),
  });
};

const merge = (list: MessagesList, added: LocalMessage[], removed: ReadonlySet<string>) => {
  // This device's rows as they now are: no copy in the window is newer.
  const replaced = new Set([...removed, ...added.map(({ key }) => key)]);
  const kept = list.messages.filter(({ key }) => !replaced.has(key));
  const hasSent = added.some(message => checkIsSent(list, message));
  const isFollowing = checkAtBottomNotDettached(list);
  const isTooMuch = isFollowing && !hasSent && checkIsTooMuch(list, added);
  // Who has read on still sees from where, until the next message comes.
  if (added.some(message => !checkIsShown(list, message))) {
    list.unreadCountSeq = isFollowing && checkIsFocused(list) ? undefined : list.lastSeq;
  }
  list.messages = kept;
  if (isTooMuch) {
    showFromLastRead(list, added);
    return;
  }
  showMessages(list, {
    newer: added,
    afterDrawing: () => {
      if (hasSent) scrollToNewest(list);
      else if (checkAtBottomNotDettached(list) && checkIsFocused(list)) markAsRead(list);
    },
  });
};

const scrollToNewest = (list: MessagesList) => {
  list.view?.scrollToBottom(true);
  list.draw({ atBottom: true });
  if (checkIsFocused(list)) markAsRead(list);
};

export const onNewMessages = async (list: MessagesList, changes: DocChange<LocalMessage>[]) => {
  if (!list.mounted || !changes.length) return;
  const { phase, atBottom } = list.drawn;
  if (checkIsLoading(phase)) {
    // Drawn before the pages that are being read, it would stand alone at the newest end, and all would count as read.
    list.arrived.push(...changes);
    return;
  }
  const rows = changes.map(({ data }) => data);
  if (phase === 'detached') {
    if (rows.some(row => checkIsSent(list, row))) scrollToPresent(list, true);
    else if (atBottom) void onLoadMoreNewer(list);
    return;
  }
  const oldest = list.adapter.getOldestVisibleMessage(list.messages);
  const floor = oldest?.status === MESSAGE_STATUS.SYNC ? oldest.seq : 0;
  // The first message of a chat can get its number when its answer already stands there.
  const isInWindow = (message: LocalMessage | undefined): message is LocalMessage =>
    !!message && (message.seq >= floor || checkIsShown(list, message));
  const left = changes.filter(({ type }) => type === CHANGE.REMOVED).map(({ data }) => data.key);
  const added = rows.filter(row => !left.includes(row.key) && isInWindow(row));
  if (added.length) merge(list, added, new Set());
  if (!left.length) return;

  // A row also leaves the live query when the server's copy has an earlier time than this device's.
  const kept = await fsMessages.getList(left);
  if (!list.mounted || list.drawn.phase !== 'following') return;
  const gone = new Set(left.filter((_, i) => !kept[i]));
  merge(list, kept.filter(isInWindow), gone);
};
