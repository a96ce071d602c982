// Long lists by keys: the arrows lead from row to row, and Tab past them all.
import { isWeb } from '../../core/env';
import { enterEdge } from '../../platform/focus/edge';
import { getStops } from '../../platform/focus/nearby';
import { checkScrolls } from '../../platform/focus/scrollKeys';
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
};
const EDGES: Record<string, (rows: HTMLElement[]) => HTMLElement[]> = {
  Home: rows => rows,
  End: rows => rows.toReversed(),
};

const getRowStops = (row?: Element) => (row ? getStops(row) : []);

/** Of a row whose text the arrow keys come to, as there is nothing to press for it. */
export const TEXT_ROW = 'text';
/** Of one that stands above what is new. */
export const NEWS_ROW = 'news';
const checkIsText = ({ dataset: { row } }: HTMLElement) => row === TEXT_ROW || row === NEWS_ROW;
/** Of a row that may have nothing at all to come to. */
export const OPEN_ROW = 'open';

/** What the arrow keys come to may be drawn after its row. */
export const checkHasEntry = (row: HTMLElement) => !!row.dataset.row || !!row.querySelector('[data-entry]');

const findEntry = (rows: HTMLElement[]) =>
  rows.flatMap(row =>
    checkIsText(row) ? row : (row.querySelector<HTMLElement>('[data-entry]') ?? getRowStops(row).slice(0, 1)),
  )[0];

/** A text has the focus, and a name, only while the keys rest on it: who reads the page would hear it twice. */
const enterEntry = (entry: HTMLElement) => {
  if (checkIsText(entry)) {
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

const enterInView = (entry: HTMLElement) => {
  enterEntry(entry);
  entry.closest('[data-row]')?.scrollIntoView({ block: 'nearest' });
};

/** The first of these rows that has something to come to. */
export const enterRow = (rows: HTMLElement[]) => {
  const entry = findEntry(rows);
  if (entry) enterInView(entry);
};

/** The browser turns the page. */
const PAGE_KEYS = ['PageUp', 'PageDown'];

/** To what stands beside it in its row. */
const SIDEWAYS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };

const getRows = (list: Element) => Array.from(list.querySelectorAll<HTMLElement>('[data-row]'));

/** Also what is seen only in part, unless it must be `isWhole`. */
const getSeen = (rows: HTMLElement[], isWhole = false) => {
  let view = rows[0]?.parentElement;
  while (view && !checkScrolls(view)) view = view.parentElement;
  if (!view) return rows;
  const { top, bottom } = view.getBoundingClientRect();
  return rows.filter(row => {
    const place = row.getBoundingClientRect();
    return isWhole ? place.top >= top && place.bottom <= bottom : place.bottom > top && place.top < bottom;
  });
};

/** Who has turned pages since goes on from what is seen. */
const getPlace = (rows: HTMLElement[], index: number, key: string) => {
  const seen = getSeen(rows);
  const [first] = seen;
  const last = seen.at(-1);
  if (!first || !last || seen.some(row => row === rows[index])) return index;
  return key === 'ArrowUp' ? rows.indexOf(last) + 1 : rows.indexOf(first) - 1;
};

/** From where Tab has led out of a list. */
const leftStops = new WeakMap<Element, HTMLElement>();

const findFocused = (rows: HTMLElement[]) => rows.findIndex(row => row.contains(document.activeElement));

const checkHasMark = (row: Element) => !!row.querySelector('[data-entry]');

/** On a text both keys press nothing, and the space bar turns pages there and on links. */
const checkPresses = (key: string, focused: HTMLElement) =>
  !checkIsText(focused) &&
  !focused.matches('input, textarea') &&
  (key === 'Enter' || (key === ' ' && !focused.matches('a, [role=link]')));

/** Then no page is being turned any more. */
const RESTING_FRAMES = 5;

let searches = 0;

/** Finds what is nearest to the focus among the chosen rows, once they rest, and for the last key that asks. */
const createNearest = (list: Element, choose: (rows: HTMLElement[]) => HTMLElement[]) => {
  const search = ++searches;
  const focused = document.activeElement as HTMLElement;
  let entry: HTMLElement | undefined;
  let place: number | undefined;
  let restingFrames = 0;
  return () => {
    if (search !== searches) return undefined;
    const rows = getRows(list);
    const top = rows[0]?.getBoundingClientRect().top;
    restingFrames = top === place ? restingFrames + 1 : 0;
    place = top;
    if (restingFrames < RESTING_FRAMES) return entry;
    const chosen = choose(rows);
    const side = chosen[0] ? focused.compareDocumentPosition(chosen[0]) : 0;
    const isAbove = !!(side & Node.DOCUMENT_POSITION_PRECEDING);
    entry ??= findEntry(isAbove ? chosen.toReversed() : chosen);
    return entry;
  };
};

/** What is pressed is seen: who has turned pages since comes to a row there first, and only a menu opens at once. */
const pressInView = (event: KeyPress) => {
  const { currentTarget: list, key } = event;
  const focused = document.activeElement as HTMLElement;
  const index = findFocused(getRows(list));
  if (index < 0 || !checkPresses(key, focused) || getSeen([focused]).length > 0) return;
  event.preventDefault();
  event.stopPropagation();
  const find = createNearest(list, rows =>
    getSeen(rows).filter(row => !checkIsText(row) && (checkHasMark(row) || !checkHasMark(list))),
  );
  enterEdge(find, found => {
    enterInView(found);
    if (found.ariaHasPopup === 'menu') found.click();
  });
};

/** Who hears learns only from the focus which page they have turned to. */
const followPage = (list: Element) => {
  const focused = document.activeElement as HTMLElement;
  if (focused.matches('input, textarea')) return;
  const find = createNearest(list, rows => {
    // The page stays as it was turned.
    const whole = getSeen(rows, true);
    return whole.length ? whole : getSeen(rows);
  });
  enterEdge(() => (getSeen([focused]).length > 0 ? undefined : find()), enterInView);
};

/** The tab key leads through the rows as in any form, and the arrows faster. */
export const stepRows = {
  onKeyDownCapture: pressInView,
  onKeyDown: (event: KeyPress) => {
    const { currentTarget: list, key } = event;
    const rows = getRows(list);
    const index = findFocused(rows);
    const getAhead = ROWS_AHEAD[key];
    const getFromEdge = EDGES[key];
    const step = SIDEWAYS[key];
    if (index >= 0 && PAGE_KEYS.includes(key)) followPage(list);
    if (index < 0 || !(getAhead || getFromEdge || step)) return;
    event.preventDefault();
    if (getAhead) enterRow(getAhead(rows, getPlace(rows, index, key)));
    if (getFromEdge) enterEdge(() => findEntry(getFromEdge(getRows(list))), enterInView);
    const stops = getRowStops(rows[index]);
    if (step) stops[stops.indexOf(document.activeElement as HTMLElement) + step]?.focus();
  },
};

/** Of a list whose last child can have the focus. */
export const walkRows: object = {
  tabIndex: -1,
  onKeyDownCapture: pressInView,
  onKeyDown: (event: KeyPress) => {
    const { currentTarget: list, key, shiftKey } = event;
    if (key !== 'Tab') return stepRows.onKeyDown(event);
    const focused = document.activeElement;
    const rows = getRows(list);
    const index = findFocused(rows);
    const side = shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
    const isAhead = (stop: Element) => !!focused && !!(focused.compareDocumentPosition(stop) & side);
    // From the list's own edge the browser finds what lies beside it. The edge may be far from what is seen.
    if (index >= 0 && !getRowStops(rows[index]).some(isAhead)) {
      leftStops.set(list, focused as HTMLElement);
      ((shiftKey ? list : list.lastElementChild) as HTMLElement | null)?.focus({ preventScroll: true });
    }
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

/** For a list that is read from its top: where Tab has left it, else the last stop of what is open or of the first row. */
export const enterFromEnd = comeBackTo(list => {
  const before = leftStops.get(list);
  if (before && list.contains(before)) return before;
  const entry = list.querySelector('[data-row] [aria-current]') ?? findEntry(getRows(list));
  return getRowStops(entry?.closest('[data-row]') ?? undefined).at(-1);
});

/** Where the keys have left each list that is read from its end, and what was its newest row. */
const left = new WeakMap<Element, { row: HTMLElement; newest?: HTMLElement }>();

/** The row that was read last, as long as it is seen and no newer one has come into view. */
const findLastRead = (log: Element, seen: readonly HTMLElement[]) => {
  const { row, newest } = left.get(log) ?? {};
  const last = getRows(log).at(-1);
  const hasNews = !!last && last !== newest && seen.includes(last);
  return hasNews ? undefined : seen.find(each => each === row);
};

/** Where one reads on; else the first of what is new; else the last to be seen with something to press. */
const findStart = (log: Element) => {
  const rows = getRows(log);
  const seen = getSeen(rows);
  const read = findLastRead(log, seen);
  const news = left.has(log) ? -1 : rows.findIndex(row => row.dataset.row === NEWS_ROW);
  return findEntry([
    ...(read ? [read] : []),
    ...(news >= 0 ? rows.slice(news + 1).filter(row => seen.includes(row)) : []),
    ...seen.filter(row => !checkIsText(row)).toReversed(),
    ...rows.toReversed(),
  ]);
};

/** Of a list around `walkRows` that is read from its end, as a chat: the tab key and the arrows enter it there. */
export const enterLastRow: object = {
  onKeyDown: (event: KeyPress) => {
    const isEntering = ['Tab', 'ArrowUp', 'ArrowDown'].includes(event.key) && !event.shiftKey;
    if (!isEntering || event.target !== event.currentTarget) return;
    const stop = findStart(event.currentTarget);
    if (!stop) return;
    event.preventDefault();
    enterEntry(stop);
  },
  onBlur: ({ currentTarget: log, target }: FocusEvent & { currentTarget: HTMLElement }) => {
    const row = (target as HTMLElement).closest<HTMLElement>('[data-row]');
    if (row) left.set(log, { row, newest: getRows(log).at(-1) });
  },
};

/** Leads to the list that is read from its end, where the keys begin anew. */
export const enterLog = () => {
  const log = document.querySelector<HTMLElement>('[role=log]');
  if (!log) return;
  left.delete(log);
  log.focus({ preventScroll: true });
};

/** The last child of its `walkRows`. */
export const enterLastRowFromEnd = comeBackTo(list => {
  const log = list.closest('[role=log]');
  const start = log ? findStart(log) : undefined;
  // Of a row of equal buttons, as the first steps of a chat, the last one comes first from here.
  return start?.matches('[data-entry], [data-row]')
    ? start
    : getRowStops(start?.closest('[data-row]') ?? undefined).at(-1);
});
