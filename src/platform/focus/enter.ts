// For browsers. Leads the focus into what opens, which may be drawn a moment later. A screen is named by its title.
import { checkIsByPointer, noteLed } from '../presses';
import { scrollWithin } from './scrollKeys';

/** For a moment: a screen may be about to be drawn, or drawn again after it was covered. */
const FRAMES = 20;

/** So many know where the focus goes, and wait until it can. */
let attempts = 0;
export const checkIsLeading = () => attempts > 0;

export const insist = (attempt: () => boolean, goOn?: () => void) => {
  attempts += 1;
  const go = (frames: number) => {
    if (!attempt() && frames) {
      requestAnimationFrame(() => go(frames - 1));
      return;
    }
    attempts -= 1;
    goOn?.();
  };
  go(FRAMES);
};

/** `move` leads the focus on, and says whether it could. */
export const leadBy = (move: () => boolean, goOn?: () => void) => {
  const before = document.activeElement;
  // Else somebody has gone on by then.
  const isDue = () => [before, document.body].includes(document.activeElement);
  insist(() => {
    if (!isDue()) return true;
    const hasMoved = move();
    if (hasMoved) noteLed();
    return hasMoved;
  }, goOn);
};

export const lead = (node: HTMLElement, goOn?: () => void) =>
  leadBy(() => {
    node.focus({ preventScroll: true });
    return document.activeElement === node;
  }, goOn);

/** What opens over a page stands in it, and has a title of its own. */
const OWN_TITLE = 'h1:not([role=dialog] *)';

export const findSeen = (kind: 'h1' | 'main' | typeof OWN_TITLE, within: ParentNode = document) =>
  Array.from(within.querySelectorAll<HTMLElement>(kind)).find(({ offsetParent }) => offsetParent);

/** All that belongs to a layer, such as what dims the page behind it: up to where the other layer's part begins. */
export const getBranch = (node: HTMLElement, other: HTMLElement): HTMLElement =>
  !node.parentElement || node.parentElement.contains(other) ? node : getBranch(node.parentElement, other);

let titles = 0;

/** The name follows its title, and goes with it. */
const nameByTitle = (layer: HTMLElement) => {
  const title = findSeen(layer.matches('main') ? OWN_TITLE : 'h1', layer);
  if (!title) return false;
  title.id ||= `title${++titles}`;
  layer.setAttribute('aria-labelledby', title.id);
  return true;
};

export const watch = (node: Node, onChange: () => void) => {
  const tell = () => {
    // Tests take the page away before its last changes are told.
    if (typeof document !== 'undefined') onChange();
  };
  new MutationObserver(tell).observe(node, { childList: true, subtree: true });
};

const followed = new WeakSet<HTMLElement>();

/** Some titles come over the network, and others are drawn anew with their screen. */
const followTitle = (layer: HTMLElement) => {
  if (followed.has(layer)) return;
  followed.add(layer);
  watch(layer, () => {
    const name = layer.getAttribute('aria-labelledby');
    if ((name && document.getElementById(name)) || !nameByTitle(layer)) return;
    if (document.activeElement !== layer) return;
    // Who is there already has heard no name.
    layer.blur();
    layer.focus({ preventScroll: true });
  });
};

export const keepNamed = (layer: HTMLElement) => {
  nameByTitle(layer);
  followTitle(layer);
};

document.addEventListener('keydown', event => {
  const screen = document.activeElement as HTMLElement;
  if (event.target === screen && followed.has(screen)) scrollWithin(screen, event);
});

/** Somebody has opened a menu or dialog over it by then. */
const isCovered = (layer: HTMLElement) => {
  const front = document.activeElement?.closest('[aria-modal=true]');
  return !!front && !front.contains(layer);
};

/** By its title, which may come a moment after its screen. `home` is where the focus may stay if it is there. */
export const enterNamed = (layer: HTMLElement, home = layer) =>
  insist(
    () => nameByTitle(layer),
    () => {
      followTitle(layer);
      if (home.contains(document.activeElement) || isCovered(layer)) return;
      layer.tabIndex = -1;
      // A much enlarged page scrolls around its screens.
      document.documentElement.scrollTop = 0;
      lead(layer);
    },
  );

export const enterNextPage = () => {
  const before = findSeen('main');
  const enter = () => {
    const main = findSeen('main');
    if (main) enterNamed(main);
  };
  // It may be chosen that is there already.
  if (!checkIsByPointer()) insist(() => findSeen('main') !== before, enter);
};
