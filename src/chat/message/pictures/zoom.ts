/** A picture in a frame: how much it is enlarged, and how far it is moved from the middle. */
export interface Zoom {
  scale: number;
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

const MOST = 5;
export const WHOLE: Zoom = { scale: 1, x: 0, y: 0 };

const clamp = (value: number, limit: number) => Math.min(Math.max(value, -limit), limit);

/** Within what there is to see: an enlarged picture leaves no side of its frame empty. */
export const toZoom = ({ scale, x, y }: Zoom, frame: Size): Zoom => {
  const kept = Math.min(Math.max(scale, 1), MOST);
  return {
    scale: kept,
    x: clamp(x, ((kept - 1) * frame.width) / 2),
    y: clamp(y, ((kept - 1) * frame.height) / 2),
  };
};

/** Enlarges by a factor; what is in the middle stays there. */
export const enlarge = ({ scale, x, y }: Zoom, factor: number): Zoom => ({
  scale: scale * factor,
  x: x * factor,
  y: y * factor,
});
