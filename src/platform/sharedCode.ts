import type { LoadSharedCode } from './contracts';

/** A phone's app comes in one piece. */
export const loadSharedCode: LoadSharedCode = async () => undefined;
