import { USERS_NOTIF } from '../../../src/core/paths';
import { readArgs, whole } from '../args';
import type { Operation } from '../cloud';

/** What the device shows on the app's icon: the next push counts on from there. */
export const setBadgeCount: Operation = async ({ cloud, uid }, args) => {
  const { badgeCount } = readArgs(args, { badgeCount: whole(0) });
  await cloud.realtime.update({ [`${USERS_NOTIF}/${uid}/notif/b`]: badgeCount });
};
