import { readArgs, whole } from '../args';
import type { Operation } from '../cloud';
import { notifNode } from '../paths';

/** What the device shows on the app's icon: the next push counts on from there. */
export const setBadgeCount: Operation = async ({ cloud, uid }, args) => {
  const { badgeCount } = readArgs(args, { badgeCount: whole(0) });
  await cloud.realtime.update({ [`${notifNode(uid)}/b`]: badgeCount });
};
