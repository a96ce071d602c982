/** Loads a window around a message, and further pages at both of its ends. */
import { logEvent } from '../../../core/analytics';
import { SYSTEM_TYPES } from '../../../core/constants';
import { isWeb } from '../../../core/env';
import { unknownError } from '../../../core/errors';
import { checkIfNetworkError } from '../../../core/networkErrors';
import { waitForNextTry } from '../../../core/persist';
import { wait } from '../../../core/wait';
import { DIRECTION, type Direction } from '../../../data/db/vocabulary';
import { messagingSettings } from '../../../messaging/settings';
import { checkAtBottomNotDettached, type MessagesList } from './list';
import { checkIsLoading, getNextPhase } from './phase';
import { checkIsFocused, markAsRead } from './reading';
import { getLocalMessages, getMessages } from './reads';
import { showMessages } from './window';

/** So a newer page does not flicker in. */
const NEWER_PAGE_TIME = 200;
/** Phones tell of a scroll so much later. */
const SCROLL_REPORT_TIME = isWeb ? 0 : 300;

const { ASCENDING, DESCENDING } = DIRECTION;

/** Waits for the network as long as the list is open; nothing when it gave up. */
export const getMessagesWithOfflineLogic = async (
  list: MessagesList,
  seq: number,
  comparison: '<=' | '>=',
  direction: Direction,
) => {
  const { campaignId } = list.inputs;
  const reload = list.reloads;
  // A page that was asked for before a reload would leave a hole in the new window.
  const checkIsWanted = () => list.mounted && reload === list.reloads;
  for (let tries = 0; checkIsWanted(); tries++) {
    try {
      const page = await getMessages(campaignId, seq, comparison, direction, false, true);
      return checkIsWanted() ? page : undefined;
    } catch (error) {
      if (!checkIfNetworkError(error)) {
        unknownError(
          error,
          `withMessagesLogic getMessagesWithOfflineLogic ${campaignId} ${seq} ${direction}`,
        );
        return undefined;
      }
      await waitForNextTry(tries, messagingSettings.retryWait);
    }
  }
  return undefined;
};

/** An empty window has no message to go on from: it tells where to look. */
export const onLoadMoreOlder = async (list: MessagesList, emptySeq?: number) => {
  const { drawn, inputs, adapter } = list;
  const isBusy = checkIsLoading(drawn.phase) || drawn.loadingOlder;
  const oldest = adapter.getOldestVisibleMessage(list.messages);
  const seq = oldest?.seq ?? emptySeq;
  if (isBusy || inputs.isNewContact || seq === undefined) return;
  if (oldest?.system === SYSTEM_TYPES.NO_MORE_MESSAGES) return;
  logEvent('CHAT_LOAD_MORE');
  list.draw({ loadingOlder: true });
  const reload = list.reloads;
  const older = await getMessagesWithOfflineLogic(list, seq, '<=', DESCENDING);
  if (reload !== list.reloads) return;
  if (!older?.length) {
    list.draw({ loadingOlder: false });
    return;
  }
  const { visibleMessages, olderMessagesCount } = list.drawn;
  showMessages(list, {
    older,
    beforeDrawing: visible => ({
      olderMessagesCount: olderMessagesCount + visible.length - visibleMessages.length,
      loadingOlder: false,
    }),
  });
};

/** The reader may already be at the end that the window has just reached. */
const markWhenReached = (list: MessagesList) => {
  const mark = () => {
    if (checkAtBottomNotDettached(list) && checkIsFocused(list)) markAsRead(list);
  };
  if (SCROLL_REPORT_TIME) list.setTimeout(mark, SCROLL_REPORT_TIME);
  else mark();
};

export const onLoadMoreNewer = async (list: MessagesList) => {
  const { drawn, inputs, adapter } = list;
  const newest = adapter.getNewestVisibleMessage(list.messages);
  if (drawn.phase !== 'detached' || drawn.loadingNewer || inputs.isNewContact || !newest) return;
  list.draw({ loadingNewer: true });
  const reload = list.reloads;
  const [newer] = await Promise.all([
    getMessagesWithOfflineLogic(list, newest.seq, '>=', ASCENDING),
    wait(NEWER_PAGE_TIME),
  ]);
  if (reload !== list.reloads) return;
  if (newer?.length) showMessages(list, { newer, afterDrawing: () => markWhenReached(list) });
  list.draw({ loadingNewer: false });
};

/**
 * What this device holds around a number is shown at once, and the rest loads when it is near. Only where it holds nothing
 * there, the server is waited for, but not for long.
 */
const getWindow = async ({ inputs, lastSeq }: MessagesList, seq: number) => {
  const { campaignId, isNewContact } = inputs;
  const readLocal = () =>
    Promise.all([
      getLocalMessages(campaignId, seq, '<=', DESCENDING),
      getLocalMessages(campaignId, seq, '>', ASCENDING),
    ]);
  const [older, newer] = await readLocal();
  if (older.messages.length || isNewContact) {
    return { older: older.messages, newer: newer.messages, isWhole: older.isWhole || !!isNewContact };
  }
  const pages = Promise.all([
    getMessages(campaignId, seq, '<=', DESCENDING),
    getMessages(campaignId, seq, '>', ASCENDING, seq === lastSeq),
  ]).catch(() => undefined);
  const loaded = await Promise.race([pages, wait(messagingSettings.patience).then(() => undefined)]);
  if (loaded?.[0].length) return { older: loaded[0], newer: loaded[1], isWhole: true };
  // The loaders may have brought some meanwhile.
  const [before, after] = await readLocal();
  return { older: before.all, newer: after.all, isWhole: false };
};

/** Shows the window around a message. */
export const resetToSeq = async (list: MessagesList, seq: number) => {
  const reload = ++list.reloads;
  const isCurrent = () => list.mounted && reload === list.reloads;
  list.view?.resetToSeq?.(seq);
  list.messages = [];
  list.arrived = [];
  list.draw({
    phase: getNextPhase(list.drawn.phase, 'reload'),
    loadingOlder: false,
    loadingNewer: false,
    visibleMessages: [],
    olderMessagesCount: 0,
    atBottom: !isWeb,
  });

  const { older, newer, isWhole } = await getWindow(list, seq).catch(() => ({
    older: [],
    newer: [],
    isWhole: true,
  }));
  if (!isCurrent()) return;
  const { lastSeq, lastMessage } = list;
  list.unreadCountSeq =
    lastSeq !== undefined && lastMessage && lastSeq < lastMessage.seq ? lastSeq : undefined;

  const settle = async () => {
    await list.view?.resetToSeqAfterRender?.(seq, list.lastMessage?.seq);
    if (!isCurrent()) return;
    showMessages(list, {
      afterDrawing: () => {
        if (checkAtBottomNotDettached(list)) markAsRead(list);
        list.view?.resetToSeqAfterLoading?.(seq, list.lastMessage?.seq);
        // What came meanwhile may lie behind the window, and phones ask for more only when the user scrolls.
        if (list.drawn.atBottom) void onLoadMoreNewer(list);
        if (!isWhole) void onLoadMoreOlder(list, seq);
      },
    });
    // Drawn together with the window.
    list.follow(list.arrived.splice(0));
  };
  showMessages(list, {
    older,
    newer,
    beforeDrawing: visible => list.view?.resetToSeqBeforeRender?.(seq, visible),
    afterDrawing: () => void settle(),
  });
};
