import type { Kits } from './kits';

export const phoneKits: Kits | undefined = undefined;
