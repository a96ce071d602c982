import type { ShowIconBadge } from './contracts';

/** An app's icon belongs to the phone, which takes the count from the push service. */
export const showIconBadge: ShowIconBadge = async () => undefined;
