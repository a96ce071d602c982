/**
 * Keeps a browser's scroll place while rows come and go. The scrolled area is drawn upwards from the newest end, where its
 * place is 0: what changes above the visible rows moves nothing, and only changes below them have to be made up for.
 */
import { isMotionReduced } from '../../../ui/theme/motion';
import { checkIsLoading, type ListRow, type Phase } from '../logic';
import { covers, createHeights, getHeight, getRowsBetween, nearRange, type Range } from './rowsInPage';

/** So near to the newest end the list follows what comes. */
const NEWEST_END = 200;
/** The list asks for more rows when it has fewer screens of them left. */
const SCREENS_AHEAD = 5;
/** Rows that come into the page in one frame, at either end. */
const STEP = 4;
const MARGIN = { min: 500, max: 900 };
/** A page that failed is asked for again when the user still scrolls after so long. */
const ASK_AGAIN = 5000;

export interface ScrollerProps {
  visibleMessages: ListRow[];
  phase: Phase;
  onLoadMoreOlder: () => Promise<void>;
  onLoadMoreNewer: () => Promise<void>;
  atBottomStateChange: (atBottom: boolean) => void;
}

export interface Elements {
  scroller: HTMLElement;
  /** Around the rows in the page, each of which tells its key. */
  rows: HTMLElement;
  /** Below the newest row. */
  foot: HTMLElement;
}

const EMPTY: Range = { first: 0, end: 0 };

/** How far things come from, however far they were. */
const LONGEST_WAY = 240;
const EASE_OUT = 'cubic-bezier(0.33, 1, 0.68, 1)';
const slide = (element: Element | undefined, way: number) => {
  if (isMotionReduced()) return;
  element?.animate([{ transform: `translateY(${way}px)` }, {}], { duration: 220, easing: EASE_OUT });
};

export const createScroller = (redraw: () => void) => {
  const heights = createHeights();
  let elements: Elements | undefined;
  let props: ScrollerProps | undefined;
  let shown = EMPTY;
  let shownKeys: [first?: string, last?: string] = [];
  let newestKey: string | undefined;
  /** The row whose place is kept, and how far it was from the newest end. */
  let anchor: { key: string; distance: number } | undefined;
  /** Until the user scrolls, the list stands at this number. */
  let target: number | undefined;
  /** As last set or seen, above the newest end. */
  let place = 0;
  let atBottom: boolean | undefined;
  let wasAtPresent = false;
  let frame = 0;
  const asked = { older: { key: '', at: 0 }, newer: { key: '', at: 0 } };

  const rowsOf = () => props?.visibleMessages ?? [];
  const footHeight = () => elements?.foot.offsetHeight ?? 0;
  const screen = () => elements?.scroller.clientHeight ?? 0;
  const indexOf = (key: string | undefined) => rowsOf().findIndex(row => row.key === key);
  /** Of a row's lower edge from the newest end. */
  const getDistance = (index: number) =>
    footHeight() + getHeight(rowsOf(), heights, index + 1, rowsOf().length);

  /** The rows in the page among those of the next drawing: others may have come or gone beside them. */
  const locate = (rows: ListRow[]): Range => {
    const [firstKey, lastKey] = shownKeys;
    const first = rows.findIndex(row => row.key === firstKey);
    const last = rows.findLastIndex(row => row.key === lastKey);
    const range = {
      first: first < 0 ? Math.min(shown.first, rows.length) : first,
      end: last < 0 ? Math.min(shown.end, rows.length) : last + 1,
    };
    const arrived = rows.length - range.end;
    if (lastKey && lastKey === newestKey && arrived <= STEP) range.end = rows.length;
    if (range.first >= range.end) return EMPTY;
    const count = shown.end - shown.first;
    if (range.end - range.first <= count + 2 * STEP) return range;
    // Many came between them: those around the row whose place is kept are enough.
    const middle = rows.findIndex(row => row.key === anchor?.key);
    const start = Math.max(range.first, middle - Math.ceil(count / 2));
    return { first: start, end: Math.min(range.end, start + count) };
  };

  const getRange = (margin: number) => {
    const bottom = place - footHeight();
    return getRowsBetween(rowsOf(), heights, bottom - margin, bottom + screen() + margin);
  };

  const setPlace = (next: number) => {
    if (!elements) return;
    if (Math.abs(next - place) > 0.5) elements.scroller.scrollTop = -next;
    place = -elements.scroller.scrollTop;
  };

  const measure = () => {
    for (const element of Array.from(elements?.rows.children ?? [])) {
      const { key } = (element as HTMLElement).dataset;
      if (key) heights.measure(key, element.getBoundingClientRect().height);
    }
  };

  const getTargetIndex = (seq: number) => {
    const rows = rowsOf();
    for (let i = rows.length - 1; i >= 0; i--) {
      const row = rows[i];
      if (row && row.seq <= seq && row.system !== 'NEW') return i;
    }
    return rows.length - 1;
  };

  const getCentre = (index: number) => {
    const row = rowsOf()[index];
    const middle = getDistance(index) + (row ? heights.get(row) / 2 : 0);
    return Math.max(0, middle - screen() / 2);
  };

  /** So that the rows which the user sees stay, or those that were asked for come. */
  const getKeptPlace = () => {
    if (target !== undefined) return getCentre(getTargetIndex(target));
    const index = anchor ? indexOf(anchor.key) : -1;
    if (!anchor || index < 0) return place;
    const before = anchor.distance;
    // Rows may have to be drawn once more before another anchor is found: what was made up for must not count again.
    anchor.distance = getDistance(index);
    return place + anchor.distance - before;
  };

  /** After rows came, went or changed. */
  const restore = () => {
    const newest = rowsOf().at(-1)?.key;
    const hasNewer = newest !== newestKey;
    newestKey = newest;
    const isAtPresent = props?.phase === 'following';
    // The page with which the list has come to the present is no news: it is read from its beginning.
    const hasCaughtUp = isAtPresent && !wasAtPresent;
    wasAtPresent = isAtPresent;
    const isFollowing = isAtPresent && !hasCaughtUp && (place < 1 || (hasNewer && place < NEWEST_END));
    if (isFollowing && (target === undefined || atBottom)) {
      target = undefined;
      setPlace(0);
      return;
    }
    const next = getKeptPlace();
    // Who arrives there has read all, so that it must be seen.
    const isAtEnd = isAtPresent && (hasCaughtUp || target !== undefined) && next < NEWEST_END;
    setPlace(isAtEnd ? 0 : next);
  };

  /** The lowest row that is seen whole, or the one that fills the screen. */
  const dropAnchor = () => {
    const rows = rowsOf();
    const { first, end } = getRange(0);
    const lowest = Math.max(first, end - 2);
    // The line before unread messages moves when the next one comes.
    const index = rows[lowest]?.system === 'NEW' ? lowest - 1 : lowest;
    const row = rows[index];
    anchor = row && { key: row.key, distance: getDistance(index) };
  };

  const ask = (end: 'older' | 'newer', key: string | undefined, load: (() => Promise<void>) | undefined) => {
    const last = asked[end];
    if (!key || !load || (last.key === key && performance.now() - last.at < ASK_AGAIN)) return;
    asked[end] = { key, at: performance.now() };
    void load();
  };

  const report = () => {
    if (!props || checkIsLoading(props.phase)) return;
    const rows = rowsOf();
    const isAtBottom = place < NEWEST_END;
    if (isAtBottom !== atBottom) {
      atBottom = isAtBottom;
      props.atBottomStateChange(isAtBottom);
    }
    const reach = screen() * SCREENS_AHEAD;
    const above = getDistance(-1) - place - screen();
    if (above < reach) ask('older', rows[0]?.key, props.onLoadMoreOlder);
    if (place < reach) ask('newer', rows.at(-1)?.key, props.onLoadMoreNewer);
  };

  const note = (next: Range) => {
    shown = next;
    shownKeys = [rowsOf()[next.first]?.key, rowsOf()[next.end - 1]?.key];
  };

  const show = (next: Range) => {
    if (next.first === shown.first && next.end === shown.end) return;
    note(next);
    redraw();
  };

  /** Rows on both sides of the screen, so that scrolling finds them drawn. */
  const fill = () => {
    frame = 0;
    const margin = Math.min(Math.max(screen(), MARGIN.min), MARGIN.max);
    show(nearRange(shown, getRange(0), getRange(margin), STEP));
  };

  const update = () => {
    const needed = getRange(0);
    if (!covers(shown, needed)) {
      show(nearRange(shown, needed, getRange(MARGIN.max), 0));
      return;
    }
    dropAnchor();
    const margin = Math.min(Math.max(screen(), MARGIN.min), MARGIN.max);
    if (!frame && !covers(shown, getRange(margin / 2))) frame = requestAnimationFrame(fill);
    report();
  };

  /** Nothing can be measured while another screen hides the list. */
  const settle = () => {
    // Before the first rows there is nothing to place, and each measure makes the browser lay out the page.
    if (!props || (checkIsLoading(props.phase) && !rowsOf().length) || !screen()) return;
    measure();
    restore();
    update();
  };

  /** At once, with a short way that tells where from. */
  const go = (next: number, isAnimated: boolean) => {
    const way = next - place;
    target = undefined;
    setPlace(next);
    update();
    if (isAnimated && way) slide(elements?.rows, -Math.sign(way) * Math.min(Math.abs(way), LONGEST_WAY));
  };

  return {
    /** What the next drawing holds, and the room that the other rows take. */
    getDrawing(rows: ListRow[]) {
      const range = locate(rows);
      return {
        ...range,
        above: getHeight(rows, heights, 0, range.first),
        below: getHeight(rows, heights, range.end, rows.length),
      };
    },
    onDrawn(nextElements: Elements, nextProps: ScrollerProps) {
      const drawn = locate(nextProps.visibleMessages);
      elements = nextElements;
      props = nextProps;
      note(drawn);
      settle();
    },
    /** The window has another size, or a row has. */
    onResize: settle,
    onScroll() {
      if (!elements) return;
      const next = -elements.scroller.scrollTop;
      if (Math.abs(next - place) <= 1) return;
      place = next;
      target = undefined;
      update();
    },
    resetToSeq() {
      anchor = undefined;
      atBottom = undefined;
    },
    resetToSeqBeforeRender(seq: number) {
      target = seq;
      atBottom = undefined;
    },
    resetToSeqAfterLoading() {
      asked.older.key = '';
      asked.newer.key = '';
      settle();
    },
    scrollToBottom: (isAnimated: boolean) => go(0, isAnimated),
    scrollToIndex: (index: number, isAnimated: boolean) => go(getCentre(index), isAnimated),
    getScreenful: () => {
      const { first, end } = getRange(0);
      return Math.max(1, end - first);
    },
    stop: () => cancelAnimationFrame(frame),
  };
};
