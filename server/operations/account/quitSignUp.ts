import { ERROR_CODES } from '../../../src/core/errorCodes';
import { type Operation, Refusal } from '../cloud';
import { privateUserNode } from '../paths';
import { checkIsActive, getPrivateUser, getUser } from '../users';
import { freeUsername } from './usernames';

/**
 * Who gives up while the mail is awaited may have mistyped the address, and begins anew with another account: the user
 * name is free for it. This account is asked for one again.
 */
export const quitSignUp: Operation = async call => {
  const { cloud, uid } = call;
  const [account, user, record] = await Promise.all([
    cloud.accounts.get(uid),
    getUser(cloud, uid),
    getPrivateUser(cloud, uid),
  ]);
  if (user && !checkIsActive(user)) throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
  if (account?.emailVerified || record?.protected?.confirmedEmail) return;
  await cloud.realtime.update({
    [`${privateUserNode(uid)}/username`]: null,
    [`${privateUserNode(uid)}/usernameDisplay`]: null,
  });
  await freeUsername(call);
};
