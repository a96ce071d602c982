import type { Call } from '../cloud';
import { privateUserNode } from '../paths';

/** The address is proven, and the app lets the user in as soon as this is written. Anything a new user finds there comes before it. */
export const activate = ({ cloud, uid }: Call) =>
  cloud.realtime.update({ [`${privateUserNode(uid)}/protected/confirmedEmail`]: true });
