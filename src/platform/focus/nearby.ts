// For browsers. What has the focus can vanish, as the button of a deleted row does: the page itself would get the focus then,
// and the tab key begin at its top.

/** Who is in one of these does not leave it without a word. */
const PART = 'body, body > *, main, nav, aside, [role=dialog], [role=group][tabindex]';
/** What is empty only leads on. */
const STOPS = 'a, button, input, textarea, [tabindex="0"]:not(:empty)';
/** What the arrow keys come to in the rows of a list. */
const ENTRY = '[data-row] [data-entry]';

export const takesFocus = (stop: HTMLElement) => {
  // Who has scrolled on until the row that they had read is out of the page stays where they are.
  stop.focus({ preventScroll: !!stop.closest('[data-row]') });
  return document.activeElement === stop;
};

/** What the tab key finds, unless it is hidden. */
export const getStops = (within: Element) =>
  Array.from(within.querySelectorAll<HTMLElement>(STOPS)).filter(({ tabIndex }) => tabIndex >= 0);

interface Place {
  parent: Element;
  index: number;
}

/** From the inside out. */
const getPlaces = (element: Element): Place[] => {
  const { parentElement: parent } = element;
  if (!parent || element.matches(PART)) return [];
  return [{ parent, index: Array.prototype.indexOf.call(parent.children, element) }, ...getPlaces(parent)];
};

/** To what has come in its place or follows there, else to what stands before it. */
const enterPlace = ({ parent, index }: Place, kind: string) => {
  const follower = parent.children[index];
  const isBefore = (stop: Element) =>
    !follower || !!(stop.compareDocumentPosition(follower) & Node.DOCUMENT_POSITION_FOLLOWING);
  const stops = getStops(parent).filter(stop => stop.matches(kind));
  return [...stops.filter(stop => !isBefore(stop)), ...stops.filter(isBefore).toReversed()].some(takesFocus);
};

/** Notes where an element stands; the returned function leads the focus to what is nearest there, and says whether it could. */
export const noteNearby = (element: Element) => {
  const places = getPlaces(element);
  // Who goes from row to row would else come to a link beside their way, and press it unawares.
  const kinds = element.closest('[data-row]') ? [ENTRY, '*'] : ['*'];
  return () => {
    const left = places.filter(({ parent }) => parent.isConnected);
    return kinds.some(kind => left.some(place => enterPlace(place, kind)));
  };
};
