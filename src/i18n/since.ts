import { getSyncTimestamp } from '../core/clock';
import dates from './dates';

/** "3 hours ago"; without a time, just now. */
export const getSince = (time?: Date | number | null) => {
  const now = getSyncTimestamp();
  // This device may be a little behind the server.
  return dates(Math.min(Number(time ?? now), now.getTime())).from(now);
};
