import { USERS_PRIVATE } from '../../../src/core/paths';
import type { Call } from '../cloud';

/** The address is proven, and the app lets the user in as soon as this is written. Anything a new user finds there comes before it. */
export const activate = ({ cloud, uid }: Call) =>
  cloud.realtime.update({ [`${USERS_PRIVATE}/${uid}/protected/confirmedEmail`]: true });
