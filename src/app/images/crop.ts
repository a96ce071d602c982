import { resizeWithAspectRatio } from '../../core/helpers';
import type { PicturePart, PictureSize } from '../../platform/contracts';

/** What the user has made of a picture so far. */
export interface Crop {
  /** Of the picture as it lies now. */
  size: PictureSize;
  /** Quarters of a turn, clockwise. */
  turns: number;
  /** What is kept, in pixels of the picture as it lies now. */
  part: PicturePart;
}

export type Corner = 'topLeft' | 'topRight' | 'bottomRight' | 'bottomLeft';

/** Less than this has nothing left to see. */
const SMALLEST = 64;
const getSmallest = ({ width, height }: PictureSize) => Math.min(SMALLEST, width, height);

const clamp = (value: number, lowest: number, highest: number) => Math.max(lowest, Math.min(value, highest));

const keepInside = (part: PicturePart, size: PictureSize): PicturePart => ({
  ...part,
  x: clamp(part.x, 0, size.width - part.width),
  y: clamp(part.y, 0, size.height - part.height),
});

/** All of the picture, or the largest part of the given shape in its middle. */
export const startCrop = ({ width, height }: PictureSize, aspectRatio = width / height): Crop => {
  const partWidth = Math.min(width, height * aspectRatio);
  const partHeight = partWidth / aspectRatio;
  return {
    size: { width, height },
    turns: 0,
    part: {
      x: (width - partWidth) / 2,
      y: (height - partHeight) / 2,
      width: partWidth,
      height: partHeight,
    },
  };
};

export const turnCrop = ({ size, turns, part }: Crop): Crop => ({
  size: { width: size.height, height: size.width },
  turns: (turns + 1) % 4,
  part: { x: size.height - part.y - part.height, y: part.x, width: part.height, height: part.width },
});

export const moveCrop = (crop: Crop, dx: number, dy: number): Crop => ({
  ...crop,
  part: keepInside({ ...crop.part, x: crop.part.x + dx, y: crop.part.y + dy }, crop.size),
});

/** Above 1 the picture grows, so less of it is kept. */
export const zoomCrop = (crop: Crop, factor: number): Crop => {
  const { size, part } = crop;
  const smallest = getSmallest(size) / Math.min(part.width, part.height);
  const largest = Math.min(size.width / part.width, size.height / part.height);
  const scale = clamp(1 / factor, Math.min(1, smallest), largest);
  const width = part.width * scale;
  const height = part.height * scale;
  const x = part.x + (part.width - width) / 2;
  const y = part.y + (part.height - height) / 2;
  return { ...crop, part: keepInside({ x, y, width, height }, size) };
};

/** The opposite corner stays. */
export const moveCorner = (crop: Crop, corner: Corner, dx: number, dy: number): Crop => {
  const { size, part } = crop;
  const smallest = getSmallest(size);
  let left = part.x;
  let top = part.y;
  let right = left + part.width;
  let bottom = top + part.height;
  if (corner === 'topLeft' || corner === 'bottomLeft') left = clamp(left + dx, 0, right - smallest);
  else right = clamp(right + dx, left + smallest, size.width);
  if (corner === 'topLeft' || corner === 'topRight') top = clamp(top + dy, 0, bottom - smallest);
  else bottom = clamp(bottom + dy, top + smallest, size.height);
  return { ...crop, part: { x: left, y: top, width: right - left, height: bottom - top } };
};

/** What the platform cuts: whole pixels, and never more of them than there are. */
export const getCut = ({ turns, part, size }: Crop, maxSize: number) => {
  const width = Math.max(1, Math.round(part.width));
  const height = Math.max(1, Math.round(part.height));
  const target = resizeWithAspectRatio(width, height, maxSize);
  return {
    turns,
    part: {
      x: clamp(Math.round(part.x), 0, size.width - width),
      y: clamp(Math.round(part.y), 0, size.height - height),
      width,
      height,
    },
    size: { width: Math.max(1, Math.round(target.width)), height: Math.max(1, Math.round(target.height)) },
  };
};
