interface Shown {
  /** Of the first item that is fully visible. */
  index: number;
  /** How many are fully visible. */
  visible: number;
  count: number;
}

/** How far an arrow moves a horizontal list: a page, and less where the list ends. */
export const getScrollSizeOnBackward = ({ index, visible }: Shown) =>
  visible > 1 ? -Math.min(index, visible) : -1;

export const getScrollSizeOnForward = ({ index, visible, count }: Shown) => {
  if (visible === 1) return 1;
  return index + visible > count - visible ? count - visible - index : visible;
};
