import { type KeyboardEvent, type RefObject, useLayoutEffect, useRef } from 'react';
import { insist } from '../../../platform/focus/enter';
import { checkHasEntry, enterRow } from '../../../ui/kit/walkRows';
import type { createScroller, ScrollerProps } from './createScroller';

interface Way {
  isUp: boolean;
  /** From where it goes on. */
  focused: Element | null;
  /** The rows to which the list has scrolled, and to which the focus has come. */
  shown?: string;
  entered?: string;
}

/** Home and End lead to a chat's own ends: past the rows that are not in the page, and on as further ones load. */
export const useEndKeys = (
  rows: RefObject<HTMLElement | null>,
  scroller: ReturnType<typeof createScroller>,
  { visibleMessages, phase }: Pick<ScrollerProps, 'visibleMessages' | 'phase'>,
) => {
  const way = useRef<Way>(undefined);

  /** Not for who has pressed another key since, or gone elsewhere. */
  const checkIsWanted = (current: Way) =>
    way.current === current && [current.focused, document.body].includes(document.activeElement);

  const goOn = () => {
    const { current } = way;
    const key = visibleMessages.at(current?.isUp ? 0 : -1)?.key;
    if (!current || !key || key === current.entered || !checkIsWanted(current)) return;
    if (key !== current.shown) {
      current.shown = key;
      if (current.isUp) scroller.scrollToIndex(0, false);
      else scroller.scrollToBottom(false);
    }
    const drawn = Array.from(rows.current?.children ?? []) as HTMLElement[];
    const ahead = current.isUp ? drawn : drawn.toReversed();
    // It comes with the next drawing.
    if (ahead[0]?.dataset.key !== key) return;
    current.entered = key;
    const enter = () => {
      if (current.entered !== key || !checkIsWanted(current)) return;
      enterRow(ahead);
      current.focused = document.activeElement;
      // What is written from now on does not take the focus along.
      if (!current.isUp && phase === 'following') way.current = undefined;
    };
    // The arrow keys go on from there at once.
    insist(() => drawn.every(checkHasEntry), enter);
  };
  useLayoutEffect(goOn);

  return (event: KeyboardEvent<HTMLElement>) => {
    const { key, target, currentTarget } = event;
    way.current = undefined;
    // A message's menu has ends of its own.
    if (!['Home', 'End'].includes(key) || !currentTarget.contains(target as Node)) return;
    event.preventDefault();
    event.stopPropagation();
    way.current = { isUp: key === 'Home', focused: document.activeElement };
    goOn();
  };
};
