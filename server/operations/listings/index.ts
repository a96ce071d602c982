import type { Feature } from '../feature';

export const listings = {} satisfies Feature;
