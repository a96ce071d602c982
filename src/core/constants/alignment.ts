import { MAX_ALIGNMENT } from './limits';

/** Each word is also the last part of its translation key in "shared:alignments". */
export const ALIGNMENTS = {
  NEUTRAL: 'neutral',
  LAWFUL: 'lawful',
  CHAOTIC: 'chaotic',
  GOOD: 'good',
  EVIL: 'evil',
} as const;
export type Alignment = (typeof ALIGNMENTS)[keyof typeof ALIGNMENTS];

/** In display order, from the highest value to the lowest. */
export const ALIGNMENTS_EVIL_GOOD = [ALIGNMENTS.GOOD, ALIGNMENTS.NEUTRAL, ALIGNMENTS.EVIL] as const;
export const ALIGNMENTS_CHAOS_LAW = [ALIGNMENTS.LAWFUL, ALIGNMENTS.NEUTRAL, ALIGNMENTS.CHAOTIC] as const;

type Axis = typeof ALIGNMENTS_EVIL_GOOD | typeof ALIGNMENTS_CHAOS_LAW;

/** Each name covers a third of its axis. */
export const getAlignmentName = <A extends Axis>(axis: A, value = 0): A[number] => {
  const [high, middle, low] = axis;
  if (value >= MAX_ALIGNMENT / 3) return high;
  return value < -MAX_ALIGNMENT / 3 ? low : middle;
};
