/*
 * Lets a user in once the account says that the address is proven, by handing over to `activate`.
 */
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { type Operation, Refusal } from '../cloud';
import { checkIsActive, getUser } from '../users';
import { activate } from './activate';

export const checkEmailVerification: Operation = async call => {
  const account = await call.cloud.accounts.get(call.uid);
  if (!account?.emailVerified) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_EMAIL_NOT_VERIFIED);
  const user = await getUser(call.cloud, call.uid);
  // Only a profile that exists and is not active is refused; a missing one passes.
  if (user && !checkIsActive(user)) throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
  await activate(call);
  return true;
};
