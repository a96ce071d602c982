import { useImperativeHandle, useRef, useState } from 'react';
import { type NativeScrollEvent, FlatList as PlatformFlatList } from 'react-native';
import { isIOS } from '../../core/env';
import { FlatList } from '../../ui/kit';
import { ChatMessage } from '../message';
import { LoadingMore, TOP_ROOM, TYPING_BAR_ROOM } from './ListEnds';
import { LIST_ALIGN, type ListAlign, type ListRow, type ListView } from './logic';
import { getViewPositionByAlign } from './logic/align';
import type { ListViewProps } from './types';

/** So near to the newest end the list follows what comes. */
const NEWEST_END = 200;
/** The list asks for more rows when it has fewer screens of them left. */
const SCREENS_AHEAD = 2;

type Load = () => Promise<void>;

/** What the view knows of its scrolling. */
const createTracker = (getProps: () => ListViewProps, getList: () => PlatformFlatList<ListRow> | null) => {
  let atBottomTracker = true;
  /** A page was asked for since the user came within reach of that end. */
  const asked = { newer: true, older: true };
  let scrolled = false;
  let screenful = 1;
  let scrollToIndexTimeout: ReturnType<typeof setTimeout> | undefined;

  const wait = (delay: number) =>
    delay
      ? new Promise<void>(resolve => {
          getProps().setTimeout(resolve, delay);
        })
      : undefined;

  const ask = (end: 'newer' | 'older', screensLeft: number, load: Load) => {
    // Who stands at the very end of a short window can't go away from it first.
    if (screensLeft >= SCREENS_AHEAD || screensLeft <= 0) asked[end] = false;
    if (screensLeft >= SCREENS_AHEAD || asked[end]) return;
    asked[end] = true;
    void load().finally(() => {
      asked[end] = false;
    });
  };

  const scrollToIndex = (index: number, isAnimated: boolean, align: ListAlign) => {
    if (index > 0 && index < getProps().visibleMessages.length) {
      const viewPosition = getViewPositionByAlign(align);
      getList()?.scrollToIndex({ index, animated: isAnimated, viewPosition });
    }
    clearTimeout(scrollToIndexTimeout);
    // A chat that fits the screen never scrolls, and is read all the same.
    scrollToIndexTimeout = getProps().setTimeout(() => {
      if (scrolled) return;
      atBottomTracker = true;
      getProps().atBottomStateChange(true);
    }, 100);
  };

  const view: ListView = {
    resetToSeq: () => {
      atBottomTracker = true;
      Object.assign(asked, { newer: true, older: true });
    },
    resetToSeqAfterRender: async (seq, lastMessageSeq) => {
      const isFar = seq !== lastMessageSeq;
      await wait(isFar ? 200 : 0);
      getProps().scrollToSeq(seq, false, LIST_ALIGN.CENTER, true);
      await wait(isFar ? 500 : 0);
    },
    // There all counts as read, so that it must be seen.
    resetToSeqAfterLoading: () => {
      if (atBottomTracker && getProps().phase === 'following') view.scrollToBottom(false);
    },
    scrollToBottom: isAnimated => getList()?.scrollToOffset({ offset: 0, animated: isAnimated }),
    scrollToIndex,
    getScreenful: () => screenful,
  };

  return {
    view,
    onScroll: ({ layoutMeasurement, contentSize, contentOffset }: NativeScrollEvent) => {
      const { visibleMessages, atBottomStateChange, onLoadMoreNewer, onLoadMoreOlder } = getProps();
      const height = layoutMeasurement.height;
      const offset = contentOffset.y;
      scrolled = true;
      screenful = Math.max(1, Math.floor((visibleMessages.length * height) / contentSize.height));
      const isAtBottom = offset < NEWEST_END;
      if (isAtBottom !== atBottomTracker) {
        atBottomTracker = isAtBottom;
        atBottomStateChange(isAtBottom);
      }
      ask('newer', offset / height, onLoadMoreNewer);
      ask('older', (contentSize.height - height - offset) / height, onLoadMoreOlder);
    },
    /** The row has not been measured yet: the way there leads over those that have. */
    onScrollToIndexFailed: ({ index, highestMeasuredFrameIndex }: FailedScroll) => {
      getList()?.scrollToIndex({
        index: Math.max(0, highestMeasuredFrameIndex - 1),
        animated: false,
        viewPosition: 0.5,
      });
      getProps().setTimeout(() => scrollToIndex(index, false, LIST_ALIGN.CENTER), 50);
    },
  };
};

interface FailedScroll {
  index: number;
  highestMeasuredFrameIndex: number;
}

/** The message list of phones: drawn bottom up, the newest row first. */
export function ChatMessagesNative({ ref, ...props }: ListViewProps) {
  const { visibleMessages, loadingOlder, loadingNewer, phase, chatSettings } = props;
  const list = useRef<PlatformFlatList<ListRow>>(null);
  const latest = useRef(props);
  latest.current = props;
  const [tracker] = useState(() =>
    createTracker(
      () => latest.current,
      () => list.current,
    ),
  );
  useImperativeHandle(ref, () => tracker.view, [tracker]);
  return (
    <FlatList
      ref={list}
      flex
      inverted
      data={visibleMessages}
      extraData={chatSettings}
      keyExtractor={({ key }) => key}
      renderItem={({ item, index }) => (
        <ChatMessage
          currentMessage={item}
          previousMessage={visibleMessages[index + 1]}
          chatSettings={chatSettings}
        />
      )}
      onScroll={({ nativeEvent }) => tracker.onScroll(nativeEvent)}
      scrollEventThrottle={200}
      onScrollToIndexFailed={tracker.onScrollToIndexFailed}
      initialNumToRender={11}
      maxToRenderPerBatch={21}
      windowSize={7}
      decelerationRate={isIOS ? 0.998 : 0.9}
      directionalLockEnabled
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={{
        minIndexForVisible: 1,
        // A further page is read from its beginning.
        autoscrollToTopThreshold: phase === 'following' && !loadingNewer ? NEWEST_END : undefined,
      }}
      ListFooterComponent={<LoadingMore loading={loadingOlder} />}
      ListHeaderComponent={<LoadingMore loading={loadingNewer} emptyPadding={8} />}
      ListFooterComponentStyle={{ paddingTop: TOP_ROOM }}
      ListHeaderComponentStyle={{ paddingBottom: TYPING_BAR_ROOM - 16 }}
    />
  );
}
