import type { AskBeforeClosing } from './contracts';

/** A phone's app is closed by being put away, and comes back as it was. */
export const askBeforeClosing: AskBeforeClosing = () => () => undefined;
