import { flag, optional, readArgs, refuseArgument } from '../args';
import type { Operation } from '../cloud';
import { notifNode } from '../paths';

/** `p` shows pushes at all, `c` groups those of one campaign. The app sends the one that was switched. */
export const updateNotifications: Operation = async ({ cloud, uid }, args) => {
  const switched = Object.entries(readArgs(args, { p: optional(flag), c: optional(flag) })).filter(
    ([, value]) => value !== undefined,
  );
  if (!switched.length) refuseArgument('There is nothing to change.');
  await cloud.realtime.update(
    Object.fromEntries(switched.map(([name, value]) => [`${notifNode(uid)}/${name}`, value])),
  );
};
