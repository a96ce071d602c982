import { expect, test } from 'vitest';
import { getCells, getColumns } from './grid';

test.each([
  [1100, 3, 346.67],
  [700, 1, 680],
  [300, 1, 280],
])('%s points hold %s columns', (width, count, cardWidth) => {
  const columns = getColumns(width);
  expect(columns.count).toBe(count);
  expect(columns.cardWidth).toBeCloseTo(cardWidth, 1);
});

test.each([
  [2, ''],
  [3, '2'],
  [10, '2 10'],
])('%s listings have advertisements at "%s"', (length, places) => {
  const listings = Array.from({ length }, (_, i) => ({ key: `l${i}` }));
  const cells = getCells(listings, true);
  expect(cells.flatMap(({ listing }, i) => (listing ? [] : [i])).join(' ')).toBe(places);
  expect(getCells(listings, false)).toHaveLength(length);
});
