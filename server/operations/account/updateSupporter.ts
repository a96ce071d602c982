/*
 * Lets a supporter change how they are shown, and refuses whoever has no tier in their private
 * record. The wishes are written one path at a time, so the tier beside them is untouched, and
 * `followSupporter` runs after that write.
 */
import { FIELD_LIMITS } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { flag, optional, readArgs, text } from '../args';
import { type Operation, Refusal } from '../cloud';
import { privateUserNode } from '../paths';
import { followSupporter } from '../standing';
import { getPrivateUser } from '../users';

/** How a supporter wants to be shown. What is not sent stays. */
export const updateSupporter: Operation = async ({ cloud, uid }, args) => {
  const wishes = readArgs(args, {
    n: optional(text(FIELD_LIMITS.WARRIOR_NAME)),
    h: optional(flag),
    hs: optional(flag),
  });
  const tier = (await getPrivateUser(cloud, uid))?.patreon?.t;
  if (!tier) throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
  // Tests for undefined and not for truth, since false and an empty name are wishes too.
  const changed = Object.entries(wishes).filter(([, wish]) => wish !== undefined);
  await cloud.realtime.update(
    Object.fromEntries(changed.map(([name, wish]) => [`${privateUserNode(uid)}/patreon/${name}`, wish])),
  );
  await followSupporter(cloud, uid);
};
