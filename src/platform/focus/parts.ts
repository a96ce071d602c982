// For browsers. F6 leads from part to part, as in other programs: the menu, what is open, what stands beside it. Each gives the
// focus back to what had it there.
import { getStops, takesFocus } from './nearby';

const PARTS = 'nav, main, aside, [role=dialog]';
/** A message with a button, which is soon gone, comes first. */
const PASSING = '[data-passing] :is(button, [role=button])';

const left = new WeakMap<Element, HTMLElement>();
let latest: Element | undefined;

const noteLeft = ({ target }: FocusEvent) => {
  const part = (target as HTMLElement).closest(PARTS);
  if (!part) return;
  left.set(part, target as HTMLElement);
  latest = part;
};

const enterPart = (part: Element) => {
  const before = left.get(part);
  return (!!before && part.contains(before) && takesFocus(before)) || getStops(part).some(takesFocus);
};

const move = (event: KeyboardEvent) => {
  if (event.key !== 'F6' || document.querySelector('[aria-modal=true]')) return;
  const passing = document.querySelector<HTMLElement>(PASSING);
  const here = document.activeElement?.closest(PARTS);
  const parts = Array.from(document.querySelectorAll(PARTS));
  const place = parts.findIndex(part => part === here);
  const others = [...parts.slice(place + 1), ...parts.slice(0, Math.max(place, 0))];
  const hasMoved =
    (!!passing && passing !== document.activeElement && takesFocus(passing)) ||
    // From beside all parts the way leads back.
    (!here && !!latest && enterPart(latest)) ||
    (event.shiftKey ? others.toReversed() : others).some(enterPart);
  if (hasMoved) event.preventDefault();
};

export const leadThroughParts = () => {
  document.addEventListener('focusout', noteLeft);
  // On its way down: fields keep their keys to themselves.
  document.addEventListener('keydown', move, true);
};
