/*
 * Checks the arithmetic of a crop without drawing anything: the size of the result, a quarter
 * turn, the limits of moving and zooming, and the corners. The expected numbers follow from the 64
 * pixels that `crop.ts` sets as the smallest side.
 */
import { expect, test } from 'vitest';
import { type Crop, getCut, moveCorner, moveCrop, startCrop, turnCrop, zoomCrop } from './crop';

/**
 * Zooming and centring leave fractions, so the edges may be missed by a thousandth of a pixel.
 */
const isInside = ({ part, size }: Crop) =>
  part.x >= -0.001 &&
  part.y >= -0.001 &&
  part.x + part.width <= size.width + 0.001 &&
  part.y + part.height <= size.height + 0.001;

// With ratio 1, 3000 by 2000 first gives a part of 2000 by 2000, then 800 by 800. A part below the
// maximum is not enlarged. For 5000 by 1 the height would shrink to 0.24 and round to 0, so
// `getCut` raises it to 1.
test.each([
  { picture: [3000, 2000], max: 1200, result: [1200, 800] },
  { picture: [2000, 3000], max: 1200, result: [800, 1200] },
  { picture: [500, 400], max: 1200, result: [500, 400] },
  { picture: [3000, 2000], max: 800, ratio: 1, result: [800, 800] },
  { picture: [333, 777], max: 800, ratio: 1, result: [333, 333] },
  { picture: [5000, 1], max: 1200, result: [1200, 1] },
])('a picture of $picture becomes $result', ({ picture, max, ratio, result }) => {
  const [width = 0, height = 0] = picture;
  const { size } = getCut(startCrop({ width, height }, ratio), max);
  expect([size.width, size.height]).toEqual(result);
});

test('a turned part shows the same piece of the picture, and four turns lead back', () => {
  const crop: Crop = {
    size: { width: 100, height: 60 },
    turns: 0,
    part: { x: 10, y: 5, width: 30, height: 20 },
  };
  // The new x is the old height less y and the part's height, 60 - 5 - 20 = 35; the new y is the
  // old x.
  const turned = turnCrop(crop);
  expect(turned).toEqual({
    size: { width: 60, height: 100 },
    turns: 1,
    part: { x: 35, y: 10, width: 20, height: 30 },
  });
  expect(turnCrop(turnCrop(turnCrop(turned)))).toEqual(crop);
});

test('whatever is done, the part keeps its shape and stays in the picture', () => {
  let crop = startCrop({ width: 1000, height: 700 }, 1);
  for (const step of [
    (last: Crop) => zoomCrop(last, 3),
    (last: Crop) => moveCrop(last, 5000, -5000),
    (last: Crop) => zoomCrop(last, 0.5),
    (last: Crop) => zoomCrop(last, 1000),
    turnCrop,
    (last: Crop) => moveCrop(last, -5000, 300),
    (last: Crop) => zoomCrop(last, 0.0001),
  ]) {
    crop = step(crop);
    expect(isInside(crop)).toBe(true);
    expect(crop.part.width).toBeCloseTo(crop.part.height);
    expect(crop.part.width).toBeGreaterThanOrEqual(64);
  }
  // The last zoom asks for far more than there is and stops at the picture's shorter side.
  expect(crop.part.width).toBeCloseTo(700);
});

test('a corner moves alone, up to the edge and never past its opposite', () => {
  const crop = startCrop({ width: 400, height: 300 });
  const cut = moveCorner(crop, 'topLeft', 100, 50);
  expect(cut.part).toEqual({ x: 100, y: 50, width: 300, height: 250 });
  // Right and bottom already lie on the edges, 400 and 300, so nothing changes.
  expect(moveCorner(cut, 'bottomRight', 900, 900)).toEqual(cut);
  expect(moveCorner(cut, 'bottomRight', -900, -900).part).toEqual({ x: 100, y: 50, width: 64, height: 64 });
});
