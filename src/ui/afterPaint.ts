/** A hidden page paints nothing. */
const LONGEST_FRAME = 100;

/** Calls back when what has been drawn is on the screen. The returned function takes it back. */
export const afterPaint = (callback: () => void) => {
  let timer = setTimeout(callback, LONGEST_FRAME);
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    timer = setTimeout(callback);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
};
