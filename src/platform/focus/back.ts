// For browsers. Leads the focus back from what has closed, and on from what has vanished while it had it.
import { checkIsByPointer, noteLed } from '../presses';
import { checkIsLeading, enterNamed, findSeen, lead, leadBy, watch } from './enter';
import { noteNearby, takesFocus } from './nearby';

/** What had the focus may be gone, as another page was chosen in the menu. */
const findLost = () => {
  const main = findSeen('main');
  if (main && document.activeElement === document.body) enterNamed(main);
};

// A much enlarged page scrolls around its screens. The browser would undo that as soon as it has gone back.
history.scrollRestoration = 'manual';
const arrive = () => {
  findLost();
  const { top, bottom } = (document.activeElement ?? document.body).getBoundingClientRect();
  document.documentElement.scrollTop += Math.min(top, Math.max(0, bottom - window.innerHeight));
};

let focused: HTMLElement | undefined;
/** To what has the focus now, once that is lost, and says whether it could. */
let goBack = () => false;
/** From a menu or dialog to where it was opened. */
const openers = new WeakMap<Element, () => boolean>();

const getLayer = (element: Element) => element.closest('body > *');

/** What is busy may be pressed again in a moment. */
const DISABLED = ':disabled:not([aria-busy=true])';

/** Who leaves the page by the tab key leaves a thing that is still there. */
const isGone = (element: HTMLElement) =>
  !element.isConnected ||
  !!element.closest('[inert]') ||
  element.matches(DISABLED) ||
  // Not every browser can say it.
  ('checkVisibility' in element && !element.checkVisibility({ visibilityProperty: true }));

const noteFocus = ({ target, relatedTarget }: FocusEvent) => {
  const element = target as HTMLElement;
  // The edge of a list or dialog, which leads on.
  if (element.matches('div:empty')) return;
  const [before, layer] = [focused && getLayer(focused), getLayer(element)];
  // Who touches has left a field to put the keyboard away, and does not want it back.
  const isLeft = !relatedTarget && checkIsByPointer() && focused && !isGone(focused);
  // The newest stand last.
  const isNewer =
    before && layer && before.compareDocumentPosition(layer) === Node.DOCUMENT_POSITION_FOLLOWING;
  if (isNewer && !isLeft) openers.set(layer, goBack);
  const opener = layer && openers.get(layer);
  const enterNearby = noteNearby(element);
  focused = element;
  goBack = () => takesFocus(element) || enterNearby() || !!opener?.();
};
document.addEventListener('focusin', noteFocus);

/** What had the focus has vanished, and nobody has led it elsewhere. */
const settle = () => {
  if (!focused || document.activeElement !== document.body || !isGone(focused)) return;
  const lost = focused;
  if (checkIsLeading()) requestAnimationFrame(settle);
  else if (goBack()) noteLed(lost);
  else findLost();
};
const settleSoon = () => {
  if (focused && !checkIsByPointer() && document.activeElement === document.body)
    requestAnimationFrame(settle);
};
// What is hidden loses the focus with an event, what is removed often without one.
document.addEventListener('focusout', () => requestAnimationFrame(settleSoon));
watch(document, settleSoon);

export const keepFocus = () => {
  const before = document.activeElement;
  // The entry of a menu that was just chosen is gone, and nothing has the focus yet.
  const isLost = before === document.body && !checkIsByPointer();
  const findBack = isLost || before === focused ? goBack : undefined;
  return () => {
    const isThere = !isLost && before instanceof HTMLElement && before.isConnected;
    if (isThere && !before.matches(DISABLED)) lead(before, arrive);
    // The screen that it lies on may have been covered until now.
    else if (findBack) leadBy(findBack, arrive);
  };
};

/**
 * Notes what has the focus as a modal opens. The platform leads back there as it takes the modal away. Between the two calls
 * that follow, around that, somebody may go elsewhere: the second one leads to where they are by then.
 */
export const followFocus = () => {
  const opener = document.activeElement;
  return () => {
    let leadBack = keepFocus();
    const note = () => {
      leadBack = keepFocus();
    };
    // To the opener it is most likely the platform that leads, right before the end. Nobody else may be missed: React can
    // come to the end within the key press that has moved the focus.
    const follow = ({ target }: FocusEvent) => (target === opener ? queueMicrotask(note) : note());
    document.addEventListener('focusin', follow);
    return () => {
      document.removeEventListener('focusin', follow);
      leadBack();
    };
  };
};
