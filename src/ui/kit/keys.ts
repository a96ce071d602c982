/** Key events reach a component in browsers only; the shared types do not know them. */
interface KeyPress {
  key: string;
  preventDefault(): void;
  target: EventTarget;
  currentTarget: HTMLElement;
}

/** The platform presses with Enter, and with the space bar only what has the role of a button. */
export const pressOnSpace: object = {
  onKeyDown: (event: KeyPress) => {
    if (event.key !== ' ' || event.target !== event.currentTarget) return;
    event.preventDefault();
    event.currentTarget.click();
  },
};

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

/** Arrow keys, Home and End move the focus among the entries of a menu, list of choices or row of tabs. */
export const moveFocusWithArrows: object = {
  onKeyDown: (event: KeyPress) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const entries = Array.from(
      event.currentTarget.querySelectorAll<HTMLElement>('[role=menuitem], [role=option], [role=tab]'),
    ).filter(entry => entry.ariaDisabled !== 'true');
    const focused = entries.findIndex(entry => entry === document.activeElement);
    if (entries.length > 0) entries[step(focused, entries.length)]?.focus();
  },
};

/** Browsers ask `tabIndex` alone whether the tab key stops somewhere. */
export const getTabStop = ({ focusable }: { focusable?: boolean }) =>
  focusable === false ? ({ tabIndex: -1 } as const) : undefined;
