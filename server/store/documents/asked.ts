import type { Query } from './query';

/** A test may listen here to every query, to see whether the real service has the index for it. */
export const asked: { tell?: (query: Query) => void } = {};
