/*
 * Checks the pure helpers: scaling into a square, grouping into sections, and the naming of an
 * alignment value on both axes.
 */
import { describe, expect, it } from 'vitest';
import { ALIGNMENTS_CHAOS_LAW, ALIGNMENTS_EVIL_GOOD, getAlignmentName } from './constants';
import { listToSection, resizeWithAspectRatio } from './helpers';

describe('helpers', () => {
  // 1600 × 1200 is scaled by 800 / 1600 to 800 × 600, while 500 × 300 is never enlarged. 333 × 0.8
  // need not be exact in floating point, hence `closeTo`.
  it.each([
    [1600, 1200, { width: 800, height: 600 }],
    [1200, 1600, { width: 600, height: 800 }],
    [1000, 1000, { width: 800, height: 800 }],
    [500, 300, { width: 500, height: 300 }],
    [1000, 333, { width: 800, height: expect.closeTo(266.4) }],
  ])('%d × %d fits into 800', (width, height, expected) => {
    expect(resizeWithAspectRatio(width, height, 800)).toEqual(expected);
  });

  it('groups into sections in order of appearance', () => {
    // The last item has no kind and must appear in no section.
    const [a1, b, a2, none] = [{ kind: 'A', n: 1 }, { kind: 'B' }, { kind: 'A', n: 2 }, { kind: undefined }];
    expect(listToSection([a1, b, a2, none], 'kind')).toEqual([
      { title: 'A', data: [a1, a2] },
      { title: 'B', data: [b] },
    ]);
    expect(listToSection<{ kind: string }, 'kind'>(undefined, 'kind')).toEqual([]);
  });

  // A third of 100 is already named, 33 is still neutral; a missing value counts as neutral.
  it.each([
    [100, 'lawful', 'good'],
    [100 / 3, 'lawful', 'good'],
    [33, 'neutral', 'neutral'],
    [undefined, 'neutral', 'neutral'],
    [-33, 'neutral', 'neutral'],
    [-34, 'chaotic', 'evil'],
    [-100, 'chaotic', 'evil'],
  ])('an axis value of %s is named', (value, law, good) => {
    expect(getAlignmentName(ALIGNMENTS_CHAOS_LAW, value)).toBe(law);
    expect(getAlignmentName(ALIGNMENTS_EVIL_GOOD, value)).toBe(good);
  });
});
