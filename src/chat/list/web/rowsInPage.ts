/** Which rows of a long list stand in the page, by how far they are from the newest end, from which it is drawn upwards. */
import type { ListRow } from '../logic';

/** From `first` on, up to `end` without it. */
export interface Range {
  first: number;
  end: number;
}

/** Of a row that was never drawn, until there are others to go by. */
const FIRST_GUESS = 60;

export const createHeights = () => {
  const measured = new Map<string, number>();
  /** Each stays until its row is measured: better ones would move what stands above them. */
  const guesses = new Map<string, number>();
  let sum = 0;
  const guess = (key: string) => {
    const height = measured.size ? sum / measured.size : FIRST_GUESS;
    guesses.set(key, height);
    return height;
  };
  return {
    measure(key: string, height: number) {
      sum += height - (measured.get(key) ?? 0);
      measured.set(key, height);
    },
    get: ({ key }: ListRow) => measured.get(key) ?? guesses.get(key) ?? guess(key),
  };
};
type Heights = ReturnType<typeof createHeights>;

export const getHeight = (rows: readonly ListRow[], heights: Heights, first: number, end: number) => {
  let height = 0;
  for (let i = first; i < end; i++) {
    const row = rows[i];
    if (row) height += heights.get(row);
  }
  return height;
};

/** The rows that lie, or begin, between two distances from the newest end. */
export const getRowsBetween = (
  rows: readonly ListRow[],
  heights: Heights,
  bottom: number,
  top: number,
): Range => {
  let end = rows.length;
  let distance = 0;
  for (let i = rows.length - 1; i >= 0; i--) {
    const row = rows[i];
    if (row) distance += heights.get(row);
    if (distance <= bottom) end = i;
    else if (distance >= top) return { first: i, end };
  }
  return { first: 0, end };
};

export const covers = (outer: Range, inner: Range) => outer.first <= inner.first && outer.end >= inner.end;

/** Shows what is needed at once, and nears what is wanted by a few rows: many in one frame would hold up the page. */
export const nearRange = (shown: Range, needed: Range, wanted: Range, step: number): Range => {
  const isNear = shown.first <= needed.end && shown.end >= needed.first;
  const first = isNear ? Math.min(shown.first, needed.first) : needed.first;
  const end = isNear ? Math.max(shown.end, needed.end) : needed.end;
  const canGrow = isNear && covers(shown, needed);
  return {
    first: Math.max(wanted.first, canGrow ? first - step : first),
    end: Math.min(wanted.end, canGrow ? end + step : end),
  };
};
