import type { Feature } from '../feature';

export const characters = {} satisfies Feature;
