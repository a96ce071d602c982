import { expect, test } from 'vitest';
import { getScrollSizeOnBackward, getScrollSizeOnForward } from './horizontalSteps';
import { placeLayer } from './placement';

const WINDOW = { width: 400, height: 800 };
const anchorAt = (x: number, y: number) => ({ x, y, width: 40, height: 40 });

test.each([
  ['in the middle below', anchorAt(180, 100), 100, 'bottom', { x: 150, y: 146 }],
  ['above when asked', anchorAt(180, 400), 100, 'top', { x: 150, y: 294 }],
  ['its end at the anchor’s end', anchorAt(300, 100), 100, 'bottom end', { x: 240, y: 146 }],
  ['pushed back into the window', anchorAt(355, 100), 100, 'bottom start', { x: 292, y: 146 }],
  ['above where there is no room below', anchorAt(180, 700), 100, 'bottom', { x: 150, y: 594 }],
  ['cut on the side with more room', anchorAt(180, 300), 900, 'top', { x: 150, y: 346, maxHeight: 446 }],
] as const)('a layer stands %s', (_, anchor, height, placement, expected) => {
  expect(placeLayer(anchor, { width: 100, height }, WINDOW, placement)).toMatchObject(expected);
});

test('a long layer ends where the bars of a phone begin', () => {
  const getRoom = (y: number) =>
    placeLayer(anchorAt(180, y), { width: 100, height: 900 }, WINDOW, 'top', { top: 47, bottom: 34 });
  expect([getRoom(500), getRoom(100)]).toMatchObject([{ maxHeight: 439 }, { maxHeight: 612 }]);
});

test('arrows move a horizontal list by pages, and by less at its ends', () => {
  const count = 10;
  expect(getScrollSizeOnForward({ index: 4, visible: 4, count })).toBe(2);
  expect(getScrollSizeOnForward({ index: 0, visible: 4, count })).toBe(4);
  expect(getScrollSizeOnBackward({ index: 6, visible: 4, count })).toBe(-4);
  expect(getScrollSizeOnBackward({ index: 2, visible: 4, count })).toBe(-2);
  expect(getScrollSizeOnForward({ index: 3, visible: 1, count })).toBe(1);
  expect(getScrollSizeOnBackward({ index: 3, visible: 1, count })).toBe(-1);
});
