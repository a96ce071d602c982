/** Gives whole numbers from 0 to 2^32 - 1, all equally likely. */
export type RandomSource = () => number;

const RANGE = 2 ** 32;

const pool = new Uint32Array(1024);
let used = pool.length;

/** The platform's cryptographic source, read in blocks: a call for every die would cost more than the roll. */
export const strongRandom: RandomSource = () => {
  if (used === pool.length) {
    crypto.getRandomValues(pool);
    used = 0;
  }
  return pool[used++] ?? 0;
};

/** A whole number from 1 to `sides`. Draws beyond the last full round of sides would favour the low ones. */
export const drawFace = (random: RandomSource, sides: number) => {
  const fair = RANGE - (RANGE % sides);
  let drawn = random();
  while (drawn >= fair) drawn = random();
  return (drawn % sides) + 1;
};
