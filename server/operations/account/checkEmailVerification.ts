import { ERROR_CODES } from '../../../src/core/errorCodes';
import { type Operation, Refusal } from '../cloud';
import { activate } from './activate';

export const checkEmailVerification: Operation = async call => {
  const account = await call.cloud.accounts.get(call.uid);
  if (!account?.emailVerified) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_EMAIL_NOT_VERIFIED);
  await activate(call);
  return true;
};
