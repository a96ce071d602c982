import { isWeb } from '../../core/env';

const isTouchOnly = isWeb && globalThis.matchMedia?.('(hover: none)').matches;

/** Whether what shows under a pointer can be reached; else a long press has to do. */
export const canHover = () => isWeb && !isTouchOnly;
