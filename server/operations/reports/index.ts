import type { Feature } from '../feature';

export const reports = {} satisfies Feature;
