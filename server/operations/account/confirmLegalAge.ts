import type { Operation } from '../cloud';
import { userNode } from '../paths';

/** The user's own word, which everybody can read on the profile. It is never taken back. */
export const confirmLegalAge: Operation = async ({ cloud, uid }) =>
  cloud.realtime.update({ [`${userNode(uid)}/protected/legalAge`]: true });
