/** Key events reach a component in browsers only; the shared types do not know them. */
interface KeyPress {
  key: string;
  shiftKey: boolean;
  preventDefault(): void;
  stopPropagation(): void;
}

const WAYS: Record<string, readonly [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
const STEP = 10;

/** Arrow keys give steps in pixels of the screen, single ones with the shift key. */
export const moveByKeys = (move: (dx: number, dy: number) => void): object => ({
  onKeyDown: (event: KeyPress) => {
    const way = WAYS[event.key];
    if (!way) return;
    event.preventDefault();
    // The corners lie on the picture, which moves by the same keys.
    event.stopPropagation();
    const step = event.shiftKey ? 1 : STEP;
    move(way[0] * step, way[1] * step);
  },
});
