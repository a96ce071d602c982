/**
 * The logic of a message list, without a component: it keeps a window of consecutive messages around the user's read
 * position, tells a view what to draw, and hears from it where the user is. Whoever draws calls `onDrawn` after each
 * drawing.
 */
import { isMobile } from '../../../core/env';
import { catchInternalError, catchUnknownError } from '../../../core/errors';
import { checkPrivateChat } from '../../../core/privateChat';
import { wait } from '../../../core/wait';
import type { LocalMessage } from '../../../data/app';
import { loadSheets } from '../../../messaging/loaders/chatContents';
import { getServerLastMessage } from '../../../messaging/messages/download';
import { getChatSeq } from '../../../messaging/messages/readPositions';
import { messagingSettings } from '../../../messaging/settings';
import { onNewMessages } from './changes';
import type { DirectionAdapter } from './directions';
import type { DrawnState, ListInputs, ListView, MessagesList } from './list';
import { type FocusSource, setupListeners } from './listeners';
import { onLoadMoreNewer, onLoadMoreOlder, resetToSeq } from './pages';
import {
  createSeqWriter,
  onBlur,
  onFocus,
  setLastMessage,
  setLastSeq,
  stopConsuming,
  trackConsuming,
} from './reading';
import { getCampaignLastSyncMessage, getChatInitialSeq } from './reads';
import {
  atBottomStateChange,
  onPressScrollToLastUnread,
  onPressScrollToPresent,
  scrollToSeq,
} from './scrolling';

export { LIST_ALIGN, type ListAlign } from './align';
export type { DrawnState, ListInputs, ListView } from './list';
export { checkIsLoading, type Phase } from './phase';
export type { ListRow } from './rows';

const FIRST: DrawnState = {
  visibleMessages: [],
  olderMessagesCount: 0,
  phase: 'opening',
  loadingOlder: false,
  loadingNewer: false,
};

/** A read that fails counts as one that found nothing. */
const orAbsent = <T>(read: Promise<T>) => read.catch(() => undefined);

/** Of a chat that this device has not loaded yet: its messages then come from the newest down, and leave a hole. */
const getServerNewest = ({ campaignId, currentUserId, isNewContact }: ListInputs) =>
  isNewContact
    ? undefined
    : Promise.race([
        orAbsent(getServerLastMessage(campaignId, currentUserId)),
        wait(messagingSettings.patience).then(() => undefined),
      ]);

const loadInitialData = async (list: MessagesList) => {
  const { campaignId, currentUserId } = list.inputs;
  const [readSeq, local, initialSeq = 0] = await Promise.all([
    orAbsent(getChatSeq(campaignId, currentUserId)),
    orAbsent(getCampaignLastSyncMessage(campaignId)),
    orAbsent(getChatInitialSeq(campaignId)),
  ]);
  const last = local ?? ((await getServerNewest(list.inputs)) as LocalMessage | undefined);
  if (!list.mounted) return;
  if (readSeq !== undefined && last && readSeq > last.seq) void list.setChatSeqWithDebounce(last.seq);
  setLastSeq(list, readSeq ?? initialSeq);
  if (readSeq === undefined && !checkPrivateChat(campaignId)) void loadSheets(campaignId);
  // A newer one may have come meanwhile.
  if (last && last.seq > (list.lastMessage?.seq ?? 0)) setLastMessage(list, last);
  await resetToSeq(list, readSeq ?? last?.seq ?? initialSeq);
};

interface Options {
  inputs: ListInputs;
  adapter: DirectionAdapter;
  /** What is drawn has changed. */
  onDraw: () => void;
}

export const createMessagesLogic = ({ inputs, adapter, onDraw }: Options) => {
  const timeouts = new Set<ReturnType<typeof setTimeout>>();
  let waiting: (() => void)[] = [];
  let shown = FIRST;

  const list: MessagesList = {
    inputs,
    adapter,
    drawn: FIRST,
    messages: [],
    arrived: [],
    reloads: 0,
    focused: true,
    chatFocused: false,
    mounted: false,
    follow: changes =>
      void onNewMessages(list, changes).catch(catchInternalError('withMessagesLogic onNewMessages')),
    draw: (changes, whenDrawn) => {
      if (!list.mounted) return;
      list.drawn = { ...list.drawn, ...changes };
      if (whenDrawn) waiting.push(whenDrawn);
      onDraw();
    },
    setTimeout: (callback, delay) => {
      const timer = setTimeout(() => {
        timeouts.delete(timer);
        callback();
      }, delay);
      timeouts.add(timer);
      return timer;
    },
    setChatSeqWithDebounce: createSeqWriter(inputs),
  };

  return {
    getDrawn: () => list.drawn,
    onDrawn: () => {
      const before = shown;
      shown = list.drawn;
      if (before !== shown) trackConsuming(list, before);
      const due = waiting;
      waiting = [];
      for (const callback of due) callback();
    },
    setView: (view: ListView | null) => {
      list.view = view ?? undefined;
    },
    setInputs: (next: ListInputs) => {
      list.inputs = next;
    },
    /** Opens the chat; the returned function closes it. */
    open: (navigation?: FocusSource) => {
      list.mounted = true;
      const release = setupListeners(list, navigation);
      loadInitialData(list).catch(catchUnknownError('withMessagesLogic loadInitialData'));
      return () => {
        list.mounted = false;
        release();
        // At once: after a logout it would be too late.
        void stopConsuming(list);
        for (const timer of timeouts) clearTimeout(timer);
      };
    },
    /** On phones a drawer covers the chat. */
    onDrawer: (isOpen: boolean) => {
      if (isMobile) (isOpen ? onBlur : onFocus)(list);
    },
    /** What the view calls. */
    calls: {
      onLoadMoreOlder: () => onLoadMoreOlder(list),
      onLoadMoreNewer: () => onLoadMoreNewer(list),
      atBottomStateChange: (atBottom: boolean) => atBottomStateChange(list, atBottom),
      scrollToSeq: (
        ...given: Parameters<typeof scrollToSeq> extends [unknown, ...infer Rest] ? Rest : never
      ) => scrollToSeq(list, ...given),
      setTimeout: list.setTimeout,
    },
    onPressScrollToPresent: () => onPressScrollToPresent(list),
    onPressScrollToLastUnread: () => onPressScrollToLastUnread(list),
  };
};
export type MessagesLogic = ReturnType<typeof createMessagesLogic>;
