/** Merges pages and changes into the window of a list, and draws it. */
import orderBy from 'lodash/orderBy';
import { LOAD_MSGS_BATCH, LOAD_MSGS_CAP, MESSAGE_STATUS, SYSTEM_TYPES } from '../../../core/constants';
import { isMobile } from '../../../core/env';
import { checkAtBottomNotDettached, type DrawnState, type MessagesList } from './list';
import { getNextPhase, type Phase, type Step } from './phase';
import { checkIsNumbered, getNewContactMessage, getNewMessageSeparator, type ListRow } from './rows';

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

/** Whether rows lead up to the newest message, once what came while they were read has joined them without a gap. */
const checkReachesNewest = ({ inputs, lastMessage, arrived }: MessagesList, rows: ListRow[]) => {
  if (inputs.isNewContact || !lastMessage) return true;
  const numbersOf = (found: readonly { seq: number }[]) => found.map(({ seq }) => seq).sort((a, b) => a - b);
  const further = numbersOf(arrived.map(({ data }) => data));
  const written = rows.filter(row => checkIsNumbered(row) && row.system !== SYSTEM_TYPES.NO_MORE_MESSAGES);
  let end = numbersOf(written).at(-1);
  if (end === undefined) return [...numbersOf(rows), ...further].some(seq => seq >= lastMessage.seq);
  for (const seq of further) if (seq === end + 1) end = seq;
  return end >= lastMessage.seq;
};

/** Between what the user has read or written and what came after it. */
const addSeparator = (
  { adapter, inputs, unreadCountSeq = -1 }: MessagesList,
  rows: ListRow[],
  phase: Phase,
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
  const separator = getNewMessageSeparator(base, isAscending, phase === 'following' && count);
  adapter.insertOldMessageBeforeIndex(rows, index, separator);
};

const getStep = (list: MessagesList, rows: ListRow[]): Step => {
  if (list.drawn.phase === 'opening') return 'draw';
  return checkReachesNewest(list, rows) ? 'follow' : 'detach';
};

interface Showing {
  older?: ListRow[];
  newer?: ListRow[];
  /** May add to what is drawn. */
  beforeDrawing?: (visible: ListRow[]) => Partial<DrawnState> | void;
  afterDrawing?: (visible: ListRow[]) => void;
}

export const showMessages = (
  list: MessagesList,
  { older = [], newer = [], beforeDrawing, afterDrawing }: Showing,
) => {
  const { adapter, inputs, drawn } = list;
  const sort = (rows: ListRow[]) => orderBy(rows, 'seq', adapter.listDirection);
  const joined = adapter.getNewMessagesArray(list.messages, sort(older), sort(newer));
  const merged = limitedMessages(list, sort(uniqMessages(joined)));
  const phase = getNextPhase(drawn.phase, getStep(list, merged));
  // What waits would hide the messages before it that are not loaded yet, and they would count as read.
  const rows = phase === 'detached' ? merged.filter(checkIsNumbered) : merged;
  const visible = [...rows];
  if (inputs.isNewContact) adapter.addOldMessage(visible, getNewContactMessage());
  addSeparator(list, visible, phase);
  list.messages = rows;
  const further = beforeDrawing?.(visible);
  list.draw({ ...further, visibleMessages: visible, phase }, afterDrawing && (() => afterDrawing(visible)));
  return visible;
};

/** On phones, when the user has come to the newest end. */
export const capToLatestMessages = (list: MessagesList) => {
  if (!isMobile || list.messages.length <= LOAD_MSGS_BATCH) return;
  const take = (rows: ListRow[]) => list.adapter.takeNewerMessages(rows, LOAD_MSGS_CAP);
  list.messages = take(list.messages);
  list.draw({ visibleMessages: take(list.drawn.visibleMessages) });
};
