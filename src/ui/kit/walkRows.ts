// Long lists by keys: the arrows lead from row to row, and Tab past them all.
import { isWeb } from '../../core/env';
import { getStops } from '../../platform/focus/nearby';
import type { KeyPress } from './keys';

/** Marks a row for `RowWalk`. */
export const walkedRow: object = { dataSet: { row: '' } };

/** Marks what the arrow keys come to: in a row, where that is not its first stop, and among buttons to choose from. */
export const rowEntry: object = { dataSet: { entry: '' } };

/** A button that stands with an option of a list: arrow keys lead to it as to the options, and Tab past them all. */
export const besideOption: object = isWeb ? { ...rowEntry, tabIndex: -1 } : {};

/** The rows that a key may lead to, the nearest first. */
const ROWS_AHEAD: Record<string, (rows: HTMLElement[], index: number) => HTMLElement[]> = {
  ArrowDown: (rows, index) => rows.slice(index + 1),
  ArrowUp: (rows, index) => rows.slice(0, index).toReversed(),
  Home: rows => rows,
  End: rows => rows.toReversed(),
};

const getRowStops = (row?: Element) => (row ? getStops(row) : []);

/** Of a row whose text the arrow keys come to, as there is nothing to press for it. */
export const TEXT_ROW = 'text';
/** Of a row that may have nothing at all to come to. */
export const OPEN_ROW = 'open';

/** What the arrow keys come to may be drawn after its row. */
export const checkHasEntry = (row: HTMLElement) => !!row.dataset.row || !!row.querySelector('[data-entry]');

const findEntry = (rows: HTMLElement[]) =>
  rows.flatMap(row =>
    row.dataset.row === TEXT_ROW
      ? row
      : (row.querySelector<HTMLElement>('[data-entry]') ?? getRowStops(row).slice(0, 1)),
  )[0];

/** A text has the focus, and a name, only while the keys rest on it: who reads the page would hear it twice. */
const enterEntry = (entry: HTMLElement) => {
  if (entry.dataset.row === TEXT_ROW) {
    entry.tabIndex = -1;
    entry.setAttribute('aria-label', entry.innerText);
    const leave = () => {
      entry.removeAttribute('tabindex');
      entry.removeAttribute('aria-label');
    };
    entry.addEventListener('blur', leave, { once: true });
  }
  entry.focus();
};

/** The first of these rows that has something to come to. */
export const enterRow = (rows: HTMLElement[]) => {
  const entry = findEntry(rows);
  if (!entry) return;
  enterEntry(entry);
  entry.closest('[data-row]')?.scrollIntoView({ block: 'nearest' });
};

/** To what stands beside it in its row. */
const SIDEWAYS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };

const getRows = (list: Element) => Array.from(list.querySelectorAll<HTMLElement>('[data-row]'));

/** Of a list whose last child can have the focus. */
export const walkRows: object = {
  tabIndex: -1,
  onKeyDown: (event: KeyPress) => {
    const { currentTarget: list, key, shiftKey } = event;
    const focused = document.activeElement;
    const rows = getRows(list);
    const index = rows.findIndex(row => row.contains(focused));
    if (key === 'Tab') {
      const side = shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
      const isAhead = (stop: Element) => !!focused && !!(focused.compareDocumentPosition(stop) & side);
      // From the list's own edge the browser finds what lies beside it. The edge may be far from what is seen.
      if (index >= 0 && !getRowStops(rows[index]).some(isAhead))
        ((shiftKey ? list : list.lastElementChild) as HTMLElement | null)?.focus({ preventScroll: true });
      return;
    }
    const getAhead = ROWS_AHEAD[key];
    const step = SIDEWAYS[key];
    if (index < 0 || !(getAhead || step)) return;
    event.preventDefault();
    if (getAhead) enterRow(getAhead(rows, index));
    const stops = getRowStops(rows[index]);
    if (step) stops[stops.indexOf(focused as HTMLElement) + step]?.focus();
  },
};

/** Of the last child of a list: who comes back to the list finds what this gives. */
const comeBackTo = (find: (list: HTMLElement) => HTMLElement | undefined): object => ({
  tabIndex: 0,
  onFocus: ({ currentTarget: end, relatedTarget }: FocusEvent & { currentTarget: HTMLElement }) => {
    const list = end.parentElement;
    const entry = list && !list.contains(relatedTarget as Node | null) && find(list);
    if (entry) enterEntry(entry);
  },
});

/** For a list that is read from its top: what is open, else the first row. */
export const enterFromEnd = comeBackTo(
  list => list.querySelector<HTMLElement>('[data-row] [aria-current]') ?? findEntry(getRows(list)),
);

/** Where the keys have left each list that is read from its end, and what was its newest row. */
const left = new WeakMap<Element, { row: HTMLElement; newest?: HTMLElement }>();

/**
 * The row that was read last, as long as it is seen and no newer one has come into view; else the newest with something to
 * press, such as the first steps in a new campaign.
 */
const findLastRead = (log: Element) => {
  const rows = getRows(log).toReversed();
  const view = log.getBoundingClientRect();
  const checkIsSeen = (row: Element) => {
    const { top, bottom } = row.getBoundingClientRect();
    return bottom > view.top && top < view.bottom;
  };
  const { row: read, newest } = left.get(log) ?? {};
  const [last] = rows;
  const hasNews = last !== newest && !!last && checkIsSeen(last);
  const isReadOn = !hasNews && !!read && rows.includes(read) && checkIsSeen(read);
  return findEntry([
    ...(isReadOn ? [read] : []),
    ...rows.filter(row => row.dataset.row !== TEXT_ROW),
    ...rows,
  ]);
};

/** Of a list around `walkRows` that is read from its end, as a chat: the tab key and the arrows enter it there. */
export const enterLastRow: object = {
  onKeyDown: (event: KeyPress) => {
    const isEntering = ['Tab', 'ArrowUp', 'ArrowDown'].includes(event.key) && !event.shiftKey;
    if (!isEntering || event.target !== event.currentTarget) return;
    const stop = findLastRead(event.currentTarget);
    if (!stop) return;
    event.preventDefault();
    enterEntry(stop);
  },
  onBlur: ({ currentTarget: log, target }: FocusEvent & { currentTarget: HTMLElement }) => {
    const row = (target as HTMLElement).closest<HTMLElement>('[data-row]');
    if (row) left.set(log, { row, newest: getRows(log).at(-1) });
  },
};

/** The last child of its `walkRows`. */
export const enterLastRowFromEnd = comeBackTo(list => {
  const log = list.closest('[role=log]');
  return log ? findLastRead(log) : undefined;
});
