import { ERROR_CODES } from '../../../src/core/errorCodes';
import { type Check, readArgs, refuseArgument } from '../args';
import { type Call, type Operation, Refusal } from '../cloud';
import { privateUserNode, userNode } from '../paths';
import { checkNumber, claimNumber, releaseNumbers } from './phoneNumbers';

const internationalNumber: Check<string> = value =>
  typeof value === 'string' && /^\+[1-9]\d{5,14}$/.test(value)
    ? value
    : refuseArgument('This is no phone number.');

/** Whether the user may have the number: asked before a code is sent there. */
export const checkPhoneNumber: Operation = async (call, args) => {
  const { number } = readArgs(args, { number: internationalNumber });
  await checkNumber(call, call.cloud, number);
  return true;
};

const dropFromAccount = ({ cloud, uid }: Call) => cloud.accounts.update(uid, { phoneNumber: null });

/** The account holds the number that the user has proven; what the app says does not count. */
export const confirmPhoneNumber: Operation = async call => {
  const { cloud, uid } = call;
  const number = (await cloud.accounts.get(uid))?.phoneNumber;
  if (!number) throw new Refusal('not-found', ERROR_CODES.ZUND_NOT_FOUND);
  try {
    const confirmedAt = await claimNumber(call, number);
    await cloud.realtime.update({
      [`${userNode(uid)}/protected/mobileConfirmed`]: true,
      [`${privateUserNode(uid)}/protected/mobileConfirmed`]: true,
      [`${privateUserNode(uid)}/protected/mobileConfirmedAt`]: confirmedAt.getTime(),
    });
  } catch (error) {
    // Else the account could take no other number.
    if (error instanceof Refusal) await dropFromAccount(call);
    throw error;
  }
};

export const removePhoneNumber: Operation = async call => {
  const { cloud, uid, now } = call;
  await releaseNumbers(call);
  await dropFromAccount(call);
  await cloud.realtime.update({
    [`${userNode(uid)}/protected/mobileConfirmed`]: null,
    [`${privateUserNode(uid)}/protected/mobileConfirmed`]: null,
    [`${privateUserNode(uid)}/protected/mobileRemovedAt`]: now().getTime(),
  });
};
