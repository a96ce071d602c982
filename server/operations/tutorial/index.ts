import type { Feature } from '../feature';

export const tutorial = {} satisfies Feature;
