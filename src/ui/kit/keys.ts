import { isWeb } from '../../core/env';
import { enterEdge } from '../../platform/focus/edge';

/** Key events reach a component in browsers only; the shared types do not know them. */
export interface KeyPress {
  key: string;
  shiftKey: boolean;
  preventDefault(): void;
  stopPropagation(): void;
  target: EventTarget;
  currentTarget: HTMLElement;
  nativeEvent: KeyboardEvent;
}

/** Safari ends the composition of a word before the Enter that confirms it, and marks that key with 229. */
export const isWritingWord = ({ isComposing, keyCode }: { isComposing: boolean; keyCode?: number }) =>
  isComposing || keyCode === 229;

/**
 * Whether a key writes a sign, and is no command. What has no key of its own is written with Alt or AltGr, as "#" on many
 * keyboards of Europe; with Alt alone letters and digits are commands.
 */
export const checkWrites = (event: KeyboardEvent) => {
  const { key, altKey, ctrlKey, metaKey } = event;
  const isCommand = ctrlKey || metaKey || (altKey && /[\w ]/.test(key));
  return /^.$/u.test(key) && (!isCommand || event.getModifierState('AltGraph'));
};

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

/** What shows a choice opens as in browsers. */
export const OPENING_KEYS = ['Enter', ' ', 'ArrowDown', 'ArrowUp'];
/** The platform takes Enter itself. */
export const openOnKeys = pressOn(...OPENING_KEYS.slice(1));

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

/** Letters that follow each other so soon are one word. */
const WORD_MS = 1000;
const typed = { word: '', at: 0 };

/** Notes a letter that is meant for a list, and says whether it is one. */
export const noteLetter = ({ nativeEvent: event }: Pick<KeyPress, 'nativeEvent'>) => {
  if (event.key === ' ' || !checkWrites(event)) return false;
  const now = Date.now();
  typed.word = (now - typed.at < WORD_MS ? typed.word : '') + event.key.toLowerCase();
  typed.at = now;
  return true;
};

/** The next one that begins with the letter, also when that is typed again and again; or with the word. */
const findTyped = (entries: HTMLElement[]) => {
  const { word } = typed;
  const isWord = new Set(word).size > 1;
  const sought = isWord ? word : word.slice(0, 1);
  const place = entries.findIndex(entry => entry === document.activeElement);
  const start = Math.max(0, isWord ? place : place + 1);
  return [...entries.slice(start), ...entries.slice(0, start)].find(
    entry =>
      entry.matches('[role=menuitem], [role=option], [role=radio]') &&
      entry.textContent.trim().toLowerCase().startsWith(sought),
  );
};

const getEntries = (list: HTMLElement) =>
  Array.from(
    list.querySelectorAll<HTMLElement>(
      '[role=menuitem], [role=option], [role=tab], [role=radio], [data-entry]',
    ),
  ).filter(entry => entry.ariaDisabled !== 'true');

/**
 * Arrow keys, Home, End and letters move the focus among the entries of a menu, list of choices or row of tabs. Of radio
 * buttons it is for those that close their list: the first arrow would choose.
 */
export const moveFocusWithArrows: object = {
  onKeyDown: (event: KeyPress) => {
    const { currentTarget: list, key } = event;
    const step = STEPS[key];
    const entries = getEntries(list);
    if (noteLetter(event)) findTyped(entries)?.focus();
    if (!step) return;
    event.preventDefault();
    const focused = entries.findIndex(entry => entry === document.activeElement);
    const place = step(focused, entries.length);
    // A long list has drawn only some of them.
    if (step !== next && place === entries.length - 1)
      enterEdge(
        () => getEntries(list).at(-1),
        entry => entry.focus(),
      );
    else entries[place]?.focus();
  },
};

/** Of a list that letters have opened. */
export const enterTyped = (list: unknown) => findTyped(getEntries(list as HTMLElement))?.focus();

/** As browsers do with their own lists: Tab takes what it leaves. */
export const takeOnTab: object = {
  onKeyDownCapture: ({ key, target }: KeyPress) => {
    if (key === 'Tab') (target as HTMLElement).closest<HTMLElement>('[role=option]')?.click();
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

/** Browsers ask `tabIndex` alone whether the tab key stops somewhere. */
export const getTabStop = ({ focusable }: { focusable?: boolean }) =>
  focusable === false ? ({ tabIndex: -1 } as const) : undefined;

/**
 * A menu that closes gives the focus back, which only those who move it by keys want to see there. On phones nobody else has
 * one, and their elements do not know of selectors.
 */
export const checkIsByKeys = ({ target }: { target: unknown }) =>
  !isWeb || (target as Element).matches(':focus-visible');

/** For rows that scroll sideways: browsers leave a card at the edge as soon as 32 points of it are seen. */
export const showWhole: object = isWeb
  ? {
      onFocus: (event: { target: Element }) => {
        if (checkIsByKeys(event)) event.target.scrollIntoView({ block: 'nearest', inline: 'nearest' });
      },
    }
  : {};
