import { type RefObject, useEffect, useRef, useState } from 'react';
import { Animated, PanResponder, type ScrollView } from 'react-native';
import { isWeb } from '../../core/env';
import { useLatest } from '../../ui/form/fieldHooks';

export const ROW_HEIGHT = 50;
/** So near the edge of the page, and the page moves on. */
const EDGE = 60;
const SCROLL_STEP = 8;
const FRAME = 16;
/** A finger that only wants to scroll is gone by then. */
const HOLD = 200;

export interface Scroller {
  view: ScrollView | null;
  /** How far the page is scrolled. */
  offset: number;
}

interface Moved {
  id: string;
  from: number;
  to: number;
}

const moveItem = <T>(items: readonly T[], from: number, to: number) =>
  items.toSpliced(from, 1).toSpliced(to, 0, items[from] as T);

interface Options<T> {
  items: readonly T[];
  /** Gets the whole list in its new order, when a row was put down. */
  onSorted: (items: T[]) => void;
  /** Tells of the place that a key has led a row to. */
  onStep: (item: T, place: number) => void;
  scroller: RefObject<Scroller>;
}

export type Sorting = Pick<
  ReturnType<typeof useSorting>,
  'createDrag' | 'pickUp' | 'putDown' | 'putBack' | 'moveBy' | 'step'
>;

/** Rows of one height that can be moved: dragged by their handles, or picked up and moved with the arrow keys. */
export const useSorting = <T extends { id: string }>({ items, onSorted, onStep, scroller }: Options<T>) => {
  const [moved, setMoved] = useState<Moved>();
  const latest = useLatest({ items, onSorted, moved });
  const [way] = useState(() => new Animated.Value(0));
  const scrolling = useRef<ReturnType<typeof setInterval>>(undefined);
  useEffect(() => () => clearInterval(scrolling.current), []);

  const limit = (to: number) => Math.max(0, Math.min(latest.current.items.length - 1, to));
  const moveTo = (to: number) =>
    setMoved(held => (!held || held.to === limit(to) ? held : { ...held, to: limit(to) }));
  const pickUp = (id: string) => {
    const from = latest.current.items.findIndex(item => item.id === id);
    way.setValue(0);
    setMoved({ id, from, to: from });
  };
  const putDown = () => {
    clearInterval(scrolling.current);
    const { items: held, moved: last } = latest.current;
    setMoved(undefined);
    if (last && last.from !== last.to) latest.current.onSorted(moveItem(held, last.from, last.to));
  };

  /** To where it was picked up. */
  const putBack = () => {
    clearInterval(scrolling.current);
    const { items: held, moved: last } = latest.current;
    setMoved(undefined);
    const item = last && held[last.from];
    if (item) onStep(item, last.from);
  };

  /** The responder of one handle. */
  const createDrag = (id: string) => {
    let hold: ReturnType<typeof setTimeout> | undefined;
    let isDragged = false;
    let start = 0;
    let frame = { top: -Infinity, bottom: Infinity };
    let finger = { way: 0, y: 0 };
    const follow = () => {
      const total = finger.way + scroller.current.offset - start;
      way.setValue(total);
      const from = latest.current.moved?.from;
      if (from !== undefined) moveTo(from + Math.round(total / ROW_HEIGHT));
    };
    const scrollAtEdges = () => {
      const step =
        finger.y < frame.top + EDGE ? -SCROLL_STEP : finger.y > frame.bottom - EDGE ? SCROLL_STEP : 0;
      if (!step) return;
      scroller.current.view?.scrollTo({ y: Math.max(0, scroller.current.offset + step), animated: false });
      follow();
    };
    const begin = () => {
      isDragged = true;
      // The arrow keys may have led it elsewhere already.
      const held = latest.current.moved?.id === id ? latest.current.moved : undefined;
      start = scroller.current.offset - (held ? (held.to - held.from) * ROW_HEIGHT : 0);
      finger = { way: 0, y: 0 };
      const node = scroller.current.view as unknown as {
        measureInWindow?: (done: (x: number, y: number, width: number, height: number) => void) => void;
      } | null;
      node?.measureInWindow?.((_x, y, _width, height) => {
        frame = { top: y, bottom: y + height };
      });
      if (!held) pickUp(id);
      clearInterval(scrolling.current);
      scrolling.current = setInterval(scrollAtEdges, FRAME);
    };
    const end = () => {
      clearTimeout(hold);
      if (isDragged) putDown();
      isDragged = false;
    };
    return PanResponder.create({
      onStartShouldSetPanResponder: () => !isWeb,
      // A press that does not move is a press on the radio button below.
      onMoveShouldSetPanResponderCapture: (_, { dy }) => isWeb && Math.abs(dy) > 2,
      onPanResponderGrant: () => {
        if (isWeb) begin();
        else hold = setTimeout(begin, HOLD);
      },
      onPanResponderMove: (_, { dy, moveY }) => {
        if (!isDragged) return;
        finger = { way: dy, y: moveY };
        follow();
      },
      onPanResponderTerminationRequest: () => !isDragged,
      onPanResponderRelease: end,
      onPanResponderTerminate: end,
    }).panHandlers;
  };

  return {
    activeId: moved?.id,
    /** How far a row lies from its place in the list while another passes it, or a finger leads it. */
    getShift: (place: number) => {
      if (!moved) return 0;
      const { from, to } = moved;
      if (place === from) return way;
      if (place > from && place <= to) return -ROW_HEIGHT;
      return place < from && place >= to ? ROW_HEIGHT : 0;
    },
    createDrag,
    pickUp,
    putDown,
    putBack,
    /** At once, for whoever does not drag. */
    moveBy: (id: string, by: 1 | -1) => {
      const from = items.findIndex(item => item.id === id);
      const item = items[from];
      if (!item) return;
      const to = limit(from + by);
      if (to !== from) onSorted(moveItem(items, from, to));
      onStep(item, to);
    },
    /** Moves what was picked up one up or down. */
    step: (by: 1 | -1) => {
      const { moved: held } = latest.current;
      if (!held) return;
      const to = limit(held.to + by);
      way.setValue((to - held.from) * ROW_HEIGHT);
      moveTo(to);
      const item = items[held.from];
      if (item) onStep(item, to);
    },
  };
};
