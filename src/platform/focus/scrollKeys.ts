/** In heights of what is seen; no page has a thousand. */
const STEPS: Record<string, number> = {
  ArrowDown: 0.1,
  ArrowUp: -0.1,
  PageDown: 0.9,
  PageUp: -0.9,
  ' ': 0.9,
  Home: -1000,
  End: 1000,
};

export const checkScrolls = (node: Element) =>
  node.scrollHeight > node.clientHeight && ['auto', 'scroll'].includes(getComputedStyle(node).overflowY);

/** What is seen in the middle: other pages may lie beside it. */
const findScroller = (layer: Element) => {
  const { left, top, width, height } = layer.getBoundingClientRect();
  let node = document.elementFromPoint(left + width / 2, top + height / 2);
  while (node && layer.contains(node) && !checkScrolls(node)) node = node.parentElement;
  return node && layer.contains(node) ? node : undefined;
};

/** Browsers scroll what lies around the focus, and not what lies in the screen that has it. */
export const scrollWithin = (layer: Element, event: KeyboardEvent) => {
  const { key, shiftKey, altKey, ctrlKey, metaKey, defaultPrevented } = event;
  const step = STEPS[key];
  if (!step || altKey || ctrlKey || metaKey || defaultPrevented) return;
  const scroller = findScroller(layer);
  if (!scroller) return;
  event.preventDefault();
  scroller.scrollBy(0, (key === ' ' && shiftKey ? -step : step) * scroller.clientHeight);
};
