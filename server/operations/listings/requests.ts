/*
 * Holds what the operations on join requests share: reading one, refusing a call, and closing a
 * user's requests when the account ends.
 */
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { ASKING_TO_JOIN } from '../../../src/core/paths';
import type { JoinRequest } from '../../../src/core/records';
import type { Call, Reader } from '../cloud';
import { Refusal } from '../cloud';
import { requestPath } from '../paths';
import { deletion } from '../records';

export type StoredRequest = Omit<JoinRequest, 'key'>;

export const getRequest = async (reader: Reader, requestId: string) =>
  (await reader.get(requestPath(requestId))) as StoredRequest | undefined;

/**
 * Throws, so code after a call to it does not run.
 */
export const refuse = (code: string = ERROR_CODES.ZUND_NOT_ALLOWED): never => {
  throw new Refusal('failed-precondition', code);
};

/** For a user whose account goes: no host answers them any more, or reads what they wrote. */
export const endRequests = async ({ cloud, uid }: Call) => {
  // Finished requests are included, since their text has to go too.
  const found = await cloud.query({ from: ASKING_TO_JOIN, where: [['userId', '==', uid]] });
  for (const { path, data } of found) {
    // Only an unanswered request becomes CANCELED; an ACCEPTED one stays ACCEPTED.
    const status = data.status === 'ASKED' ? 'CANCELED' : data.status;
    await cloud.transaction(async transaction =>
      transaction.update(path, deletion({ status, done: true, why: '' })),
    );
  }
};
