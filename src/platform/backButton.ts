// For browsers. Their back button leads through the history of the page, which hears of it afterwards. While something lies
// above the page, the way is gone back at once, before any navigator hears of it, and what lies on top may close.

interface Entry {
  /** Counted from the one that the app was opened with. */
  place?: number;
  /** There only so that the first step back does not leave the app. */
  isDoor?: boolean;
}

const getEntry = () => (window.history.state ?? {}) as Entry;

const takers: (() => void)[] = [];
/** Where the page stands, wherever the browser's buttons have led. */
let place = 0;
let isReturning = false;
/** The app itself goes through the history, as when a screen closes by its own button. */
let isLed = false;

const watch = ({ history }: Window) => {
  const push = history.pushState.bind(history);
  const replace = history.replaceState.bind(history);
  const go = history.go.bind(history);
  place = getEntry().place ?? 0;
  history.pushState = (entry: unknown, ...rest) => {
    place += 1;
    push({ ...(entry as object), place }, ...rest);
  };
  history.replaceState = (entry: unknown, ...rest) => replace({ ...(entry as object), place }, ...rest);
  history.go = steps => {
    isLed = true;
    go(steps);
  };

  const follow = (event: Event) => {
    const { place: reached = 0, isDoor } = getEntry();
    const isByUser = !isLed;
    isLed = false;
    if (isByUser && (isReturning || takers.length > 0)) {
      event.stopImmediatePropagation();
      isReturning = reached !== place;
      if (isReturning) go(place - reached);
      else takers.at(-1)?.();
      return;
    }
    const isLeaving = isByUser && isDoor && place === 1;
    place = reached;
    if (!isLeaving) return;
    event.stopImmediatePropagation();
    go(-1);
  };
  window.addEventListener('popstate', follow, true);
};
if (typeof window !== 'undefined') watch(window);

/** Who takes it last has it, until the returned function is called. */
export const takeBackButton = (goBack: () => void) => {
  if (place === 0) {
    const entry = getEntry();
    window.history.replaceState({ ...entry, isDoor: true }, '');
    window.history.pushState(entry, '');
  }
  takers.push(goBack);
  return () => {
    takers.splice(takers.lastIndexOf(goBack), 1);
  };
};
