import { isWeb } from '../../core/env';
import { getStops } from '../../platform/focus/nearby';

/** Key events reach a component in browsers only; the shared types do not know them. */
interface KeyPress {
  key: string;
  shiftKey: boolean;
  preventDefault(): void;
  stopPropagation(): void;
  target: EventTarget;
  currentTarget: HTMLElement;
}

/** Safari ends the composition of a word before the Enter that confirms it, and marks that key with 229. */
export const isWritingWord = ({ isComposing, keyCode }: { isComposing: boolean; keyCode?: number }) =>
  isComposing || keyCode === 229;

const pressOn = (...keys: string[]): object => ({
  onKeyDown: (event: KeyPress) => {
    if (!keys.includes(event.key) || event.target !== event.currentTarget) return;
    event.preventDefault();
    event.stopPropagation();
    event.currentTarget.click();
  },
});

/** The platform presses with Enter, and with the space bar only what has the role of a button. */
export const pressOnSpace = pressOn(' ');

/** Enter would take back what was ticked just before: in a form it means the form. */
const toggleOnSpace: object = {
  ...pressOnSpace,
  onKeyDownCapture: (event: KeyPress) => {
    if (event.key === 'Enter' && event.target === event.currentTarget) event.stopPropagation();
  },
};

export const getPressKeys = (role?: string) => {
  if (role === 'button') return undefined;
  return role === 'checkbox' || role === 'switch' ? toggleOnSpace : pressOnSpace;
};

/** Of a form: Enter on something to tick or choose does what it does in a text. */
export const enterFromChoices = (onEnter: () => unknown): object => ({
  onKeyDownCapture: (event: KeyPress) => {
    const isChoice = (event.target as Element).matches('[role=checkbox], [role=switch], [role=radio]');
    if (event.key !== 'Enter' || !isChoice) return;
    event.stopPropagation();
    onEnter();
  },
});

/** For links: the platform leaves them to the browser, which follows only those with an address. */
export const pressOnEnter = pressOn('Enter');
/** For buttons within a text. */
export const pressOnBoth = pressOn('Enter', ' ');

type Step = (index: number, count: number) => number;
const next: Step = (index, count) => (index + 1) % count;
const previous: Step = (index, count) => (index <= 0 ? count : index) - 1;
const STEPS: Record<string, Step> = {
  ArrowDown: next,
  ArrowRight: next,
  ArrowUp: previous,
  ArrowLeft: previous,
  Home: () => 0,
  End: (_, count) => count - 1,
};

/**
 * Arrow keys, Home and End move the focus among the entries of a menu, list of choices or row of tabs. Of radio buttons it
 * is for those that close their list: the first arrow would choose.
 */
export const moveFocusWithArrows: object = {
  onKeyDown: (event: KeyPress) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const entries = Array.from(
      event.currentTarget.querySelectorAll<HTMLElement>(
        '[role=menuitem], [role=option], [role=tab], [role=radio], [data-entry]',
      ),
    ).filter(entry => entry.ariaDisabled !== 'true');
    const focused = entries.findIndex(entry => entry === document.activeElement);
    if (entries.length > 0) entries[step(focused, entries.length)]?.focus();
  },
};

/** As browsers do with radio buttons: the group is one stop for the tab key, and the arrows choose. */
export const chooseWithArrows: object = {
  onKeyDown: (event: KeyPress) => {
    const step = STEPS[event.key];
    const choices = Array.from(event.currentTarget.querySelectorAll<HTMLElement>('[role=radio]'));
    const next = step && choices[step(choices.indexOf(event.target as HTMLElement), choices.length)];
    if (!next || next.ariaDisabled === 'true') return;
    event.preventDefault();
    next.focus();
    next.click();
  },
};

/** For what comes in place of the button that was pressed for it, and that took the focus along. */
export const takeLostFocus = (node: unknown) => {
  if (isWeb && document.activeElement === document.body) (node as HTMLElement | null)?.focus();
};

const checkIsLetter = ({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) =>
  key.length === 1 && !altKey && !ctrlKey && !metaKey;

/** Of a list with a search: letters typed in the list go there, since the focus does before they arrive. */
export const letLettersSearch = (enterSearch: () => void): object => ({
  onKeyDown: ({ nativeEvent: event }: { nativeEvent: KeyboardEvent }) => {
    const isTyping = (event.target as Element).matches('input, textarea');
    // The space bar chooses.
    if (!isTyping && event.key !== ' ' && checkIsLetter(event)) enterSearch();
  },
});

/**
 * For a field whose text is written on another screen: what is typed until that is there is written on it, in place of
 * what was selected here.
 */
export const typeAhead = (first: KeyboardEvent) => {
  if (!checkIsLetter(first)) return false;
  const { value: shown, selectionStart: start, selectionEnd: end } = first.target as HTMLInputElement;
  let typed = first.key;
  let writing: ReturnType<typeof setTimeout> | undefined;
  const stop = () => {
    clearTimeout(writing);
    document.removeEventListener('keydown', add, true);
    document.removeEventListener('focusin', write);
    document.removeEventListener('pointerdown', stop, true);
  };
  const add = (event: KeyboardEvent) => {
    if (event.key === 'Escape' || event.key === 'Tab') return stop();
    // The field would open anew.
    event.stopPropagation();
    if (checkIsLetter(event)) typed += event.key;
    else if (event.key === 'Backspace') typed = typed.slice(0, -1);
    else if (event.key !== 'Enter') return;
    // The new field may have the focus already, and would take this key before the earlier ones.
    event.preventDefault();
  };
  const write = ({ target }: FocusEvent) => {
    const field = target as HTMLTextAreaElement;
    if (!field.matches('input, textarea')) return;
    document.removeEventListener('focusin', write);
    // After the drawing in which it has come.
    writing = setTimeout(() => {
      stop();
      // Where nothing is selected, a field that only shows its text has no caret that anyone has seen.
      if (start !== end && field.value === shown) field.setSelectionRange(start, end);
      field.setRangeText(typed, field.selectionStart, field.selectionEnd, 'end');
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });
  };
  document.addEventListener('keydown', add, true);
  document.addEventListener('focusin', write);
  // The screen may not come, as without a network: who goes elsewhere does not want the text there.
  document.addEventListener('pointerdown', stop, true);
  return true;
};

/** Of pages that are walked through: who goes on by keys begins at the title of the one that has come, and hears it. */
export const enterTitle = (pages: unknown) => {
  if (!isWeb) return;
  const titles = Array.from((pages as HTMLElement | null)?.querySelectorAll('h2') ?? []);
  const title = titles.find(({ parentElement }) => !parentElement?.closest('[inert]'));
  if (!title) return;
  title.tabIndex = -1;
  title.focus({ preventScroll: true });
};

/** Where the arrow keys begin. */
export const focusFirstEntry = (menu: unknown) => {
  if (!isWeb) return;
  const list = menu as HTMLElement;
  if (list.contains(document.activeElement)) return;
  list
    .querySelector<HTMLElement>('[role=menuitem]:not([aria-disabled=true])')
    ?.focus({ preventScroll: true });
};

/**
 * A row that does what the control in it does: keyboards and screen readers meet the control alone. With a `tabIndex` of
 * any kind a dialog that opens would give the row its focus.
 */
export const forPointers: object = { accessible: false, role: 'none', tabIndex: null };

/** For a long text without controls: keys scroll it only when it has the focus itself, and then it is heard by its name. */
export const getReadingStop = (name: string): object =>
  isWeb ? { tabIndex: 0, role: 'region', 'aria-label': name } : {};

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
const TEXT_ROW = 'text';
export const getRowKind = (isText: boolean) => (isText ? TEXT_ROW : '');

/** What the arrow keys come to may be drawn after its row. */
export const checkHasEntry = (row: HTMLElement) =>
  row.dataset.row === TEXT_ROW || !!row.querySelector('[data-entry]');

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
    if (index < 0 || !getAhead) return;
    event.preventDefault();
    enterRow(getAhead(rows, index));
  },
};

/** The last child of a list that is read from its top: who comes back to it finds what is open, else the first row. */
export const enterFromEnd: object = {
  tabIndex: 0,
  onFocus: ({ currentTarget: end, relatedTarget }: FocusEvent & { currentTarget: HTMLElement }) => {
    const list = end.parentElement;
    if (!list || list.contains(relatedTarget as Node | null)) return;
    const open = list.querySelector<HTMLElement>('[data-row] [aria-current]');
    (open ?? findEntry(getRows(list)))?.focus();
  },
};

/** Of a list around `walkRows` that is read from its end, as a chat: the tab key and the arrows enter it there. */
export const enterLastRow: object = {
  onKeyDown: (event: KeyPress) => {
    const isEntering = ['Tab', 'ArrowUp', 'ArrowDown'].includes(event.key) && !event.shiftKey;
    if (!isEntering || event.target !== event.currentTarget) return;
    const stop = findEntry(getRows(event.currentTarget).toReversed());
    if (!stop) return;
    event.preventDefault();
    enterEntry(stop);
  },
};

/** Browsers ask `tabIndex` alone whether the tab key stops somewhere. */
export const getTabStop = ({ focusable }: { focusable?: boolean }) =>
  focusable === false ? ({ tabIndex: -1 } as const) : undefined;

/** A menu that closes gives the focus back, which only those who move it by keys want to see there. */
export const checkIsByKeys = ({ target }: { target: unknown }) =>
  !(target instanceof Element) || target.matches(':focus-visible');
