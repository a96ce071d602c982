import { DIRECTION, type Direction } from '../../data/db/vocabulary';

/**
 * The sequence numbers that lack in a list of messages which goes on from `seq`. With `inclusive` that number itself
 * comes first. `firstOnly` gives the first one alone.
 */
export const getMissingSeqs = (
  records: readonly { [field: string]: unknown }[],
  direction: Direction,
  seq: number,
  inclusive = false,
  firstOnly = false,
): number[] => {
  const step = direction === DIRECTION.ASCENDING ? 1 : -1;
  const missing = new Set<number>();
  let previous = inclusive ? seq - step : seq;
  for (const record of records) {
    const current = Number(record.seq);
    const expected = previous + step;
    if (current !== expected && current !== previous) {
      if (firstOnly) return [expected];
      const distance = Math.abs(current - expected);
      for (let i = 0; i < distance; i++) missing.add(expected + i * step);
    }
    previous = current;
  }
  return [...missing];
};
