/** Merges pages and changes into the window of a list, and draws it. */
import orderBy from 'lodash/orderBy';
import { LOAD_MSGS_BATCH, LOAD_MSGS_CAP, MESSAGE_STATUS, SYSTEM_TYPES } from '../../../core/constants';
import { isMobile } from '../../../core/env';
import { BASE_RESERVED_SEQ } from '../../../messaging/queue/sending';
import { checkAtBottomNotDettached, type DrawnState, type MessagesList } from './list';
import { getNewContactMessage, getNewMessageSeparator, type ListRow } from './rows';

const timeOf = ({ changedAt }: ListRow) => changedAt?.getTime() ?? 0;

/** A page can have been read before a change that the window has: only a later copy replaces a row. */
const checkIsLater = (copy: ListRow, kept: ListRow) => {
  // The server's first copy of a message, whatever the clocks say.
  const isArrival =
    copy.status === MESSAGE_STATUS.SYNC && kept.status !== MESSAGE_STATUS.SYNC && !kept.serverAt;
  return isArrival || timeOf(copy) > timeOf(kept);
};

/** Each message at the place where it comes first. */
export const uniqMessages = (rows: ListRow[]) => {
  const kept = new Map<string, ListRow>();
  for (const row of rows) {
    const earlier = kept.get(row.key);
    if (!earlier || checkIsLater(row, earlier)) kept.set(row.key, row);
  }
  return [...kept.values()];
};

/** On phones the window stays short while the user reads its newest end. */
const limitedMessages = (list: MessagesList, rows: ListRow[]) =>
  isMobile && rows.length >= LOAD_MSGS_BATCH && checkAtBottomNotDettached(list)
    ? list.adapter.takeNewerMessages(rows, LOAD_MSGS_CAP)
    : rows;

const checkIsDetached = ({ inputs, lastMessage, adapter }: MessagesList, rows: ListRow[]) => {
  const newest = adapter.getNewestVisibleMessage(rows);
  const isWaiting = newest?.status === MESSAGE_STATUS.PENDING || newest?.status === MESSAGE_STATUS.ERROR;
  return !inputs.isNewContact && !isWaiting && newest?.key !== lastMessage?.key;
};

/** Between what the user has read or written and what came after it. */
const addSeparator = (
  { adapter, inputs, unreadCountSeq = -1, isDetached }: MessagesList,
  rows: ListRow[],
) => {
  if (unreadCountSeq < 0) return;
  const index = adapter.findIndexFromNewer(
    rows,
    ({ seq, player }) => seq <= unreadCountSeq || player === inputs.currentUserId,
  );
  const base = rows[index];
  if (!base || base === adapter.getNewestVisibleMessage(rows)) return;
  const count = adapter.getUnreadCount(rows, index);
  if (!count) return;
  const isAscending = adapter.listDirection === 'asc';
  const separator = getNewMessageSeparator(base, isAscending, !isDetached && count);
  adapter.insertOldMessageBeforeIndex(rows, index, separator);
};

/**
 * Up to which number rows may join pages that were just read. What came meanwhile, or waits to be sent, can lie behind
 * messages that are not loaded yet: next to the pages it would hide them for good, and they would count as read.
 */
export const getReach = ({ messages, lastMessage }: MessagesList, pages: ListRow[]) => {
  const numbersOf = (rows: ListRow[]) =>
    rows
      .filter(({ seq, system }) => seq <= BASE_RESERVED_SEQ && system !== SYSTEM_TYPES.NO_MORE_MESSAGES)
      .map(({ seq }) => seq)
      .toSorted((a, b) => a - b);
  let end = numbersOf(pages).at(-1);
  if (end === undefined) return Infinity;
  for (const seq of numbersOf(messages)) if (seq === end + 1) end = seq;
  return end < (lastMessage?.seq ?? 0) ? end : Infinity;
};

interface Showing {
  older?: ListRow[];
  newer?: ListRow[];
  /** May add to what is drawn. */
  beforeDrawing?: (visible: ListRow[]) => Partial<DrawnState> | void;
  afterDrawing?: (visible: ListRow[]) => void;
  /** Whether the window then lacks the newest messages; found out when absent. */
  isDetached?: boolean;
}

export const showMessages = (
  list: MessagesList,
  { older = [], newer = [], beforeDrawing, afterDrawing, isDetached }: Showing,
) => {
  const { adapter, inputs } = list;
  const sort = (rows: ListRow[]) => orderBy(rows, 'seq', adapter.listDirection);
  const joined = adapter.getNewMessagesArray(list.messages, sort(older), sort(newer));
  const rows = limitedMessages(list, sort(uniqMessages(joined)));
  const visible = [...rows];
  if (inputs.isNewContact) adapter.addOldMessage(visible, getNewContactMessage());
  list.isDetached = isDetached ?? checkIsDetached(list, visible);
  addSeparator(list, visible);
  list.messages = rows;
  const further = beforeDrawing?.(visible);
  list.draw(
    { ...further, visibleMessages: visible, isDetached: list.isDetached },
    afterDrawing && (() => afterDrawing(visible)),
  );
  return visible;
};

/** On phones, when the user has come to the newest end. */
export const capToLatestMessages = (list: MessagesList) => {
  if (!isMobile || list.messages.length <= LOAD_MSGS_BATCH) return;
  const take = (rows: ListRow[]) => list.adapter.takeNewerMessages(rows, LOAD_MSGS_CAP);
  list.messages = take(list.messages);
  list.draw({ visibleMessages: take(list.drawn.visibleMessages) });
};
