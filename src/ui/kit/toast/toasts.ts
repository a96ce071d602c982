import { createToasts } from './createToasts';

/** The app's own. */
export const toasts = createToasts();
