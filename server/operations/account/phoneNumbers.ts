import { PHONE_REUSE_DAYS, PHONE_USER_CHANGE_DAYS } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { PHONE_NUMBERS } from '../../../src/core/paths';
import { DAY } from '../../../src/core/time';
import { id, readArgs } from '../args';
import { type Call, type Found, type Reader, Refusal, type Transaction } from '../cloud';
import { addJob, type Job } from '../jobs';
import { changes, newRecord } from '../records';

/**
 * One document for each number that is confirmed, or was until lately. It decides who has the number, and is named by a
 * keyed hash: nobody can read the number from it. A released one stays until others may take the number.
 */
interface PhoneNumber {
  userId: string;
  confirmedAt: Date;
  removedAt?: Date;
}

const read = (data: unknown) => data as PhoneNumber;
const refuse = (code: string): never => {
  throw new Refusal('failed-precondition', code);
};

const findOwn = (reader: Reader, uid: string) =>
  reader.query({ from: PHONE_NUMBERS, where: [['userId', '==', uid]] });

/** Refuses a number that the user may not have now. Gives where it lies, and the user's own record if they have it. */
export const checkNumber = async (call: Call, reader: Reader, number: string) => {
  const { cloud, uid } = call;
  const isRecent = (at: Date, days: number) => at.getTime() + days * DAY > call.now().getTime();
  const path = `${PHONE_NUMBERS}/${cloud.keyedHash(`phone ${number}`)}`;

  const stored = await reader.get(path);
  const { userId, removedAt } = stored ? read(stored) : {};
  const others = await findOwn(reader, uid);
  if (userId === uid && !removedAt) return { path, own: read(stored), others: [] };
  if (userId && userId !== uid) {
    if (!removedAt) refuse(ERROR_CODES.ZUND_NUMBER_IN_USE);
    else if (isRecent(removedAt, PHONE_REUSE_DAYS)) refuse(ERROR_CODES.ZUND_NUMBER_RECENT_USE);
  }
  const changedAt = others.map(({ data }) => read(data).removedAt ?? read(data).confirmedAt);
  if (changedAt.some(at => isRecent(at, PHONE_USER_CHANGE_DAYS)))
    refuse(ERROR_CODES.ZUND_NUMBER_RECENT_USER_CHANGE);
  return { path, others };
};

const release = (call: Call, transaction: Transaction, numbers: Found[]) => {
  const removedAt = call.now();
  const at = new Date(removedAt.getTime() + PHONE_REUSE_DAYS * DAY);
  for (const { path, id: numberId, data } of numbers) {
    if (read(data).removedAt) continue;
    transaction.update(path, changes({ removedAt }));
    addJob(call, transaction, { kind: 'forgetNumber', at, args: { numberId } });
  }
};

/** Of two people who confirm one number at the same moment one gets it. Gives the time, the first one when repeated. */
export const claimNumber = (call: Call, number: string) =>
  call.cloud.transaction(async transaction => {
    const { path, own, others } = await checkNumber(call, transaction, number);
    if (own) return own.confirmedAt;
    const confirmedAt = call.now();
    release(
      call,
      transaction,
      others.filter(other => other.path !== path),
    );
    transaction.set(path, newRecord({ userId: call.uid, confirmedAt }));
    return confirmedAt;
  });

export const releaseNumbers = (call: Call) =>
  call.cloud.transaction(async transaction =>
    release(call, transaction, await findOwn(transaction, call.uid)),
  );

/** The number may have a new holder by now. */
export const forgetNumber: Job = async ({ last, now }, args) => {
  const { numberId } = readArgs(args, { numberId: id });
  const path = `${PHONE_NUMBERS}/${numberId}`;
  await last.cloud.transaction(async transaction => {
    const stored = await transaction.get(path);
    const removedAt = stored && read(stored).removedAt;
    if (removedAt && removedAt.getTime() + PHONE_REUSE_DAYS * DAY <= now().getTime())
      transaction.remove(path);
  });
};
