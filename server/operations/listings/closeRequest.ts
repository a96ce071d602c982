import { ATJ_STATUS, getListingWaits } from '../../../src/core/constants';
import { MINUTE } from '../../../src/core/time';
import { ATJ_ACTIONS, getAtjPermissions } from '../../../src/messaging/listings/permissions';
import { id, readArgs } from '../args';
import type { Operation } from '../cloud';
import { addJob, type Job } from '../jobs';
import { requestPath } from '../paths';
import { changes } from '../records';
import { getRequest, refuse } from './requests';

/** What ends a request for its applicant. It stays on their devices until the wait before the next one is over. */
const closeRequest =
  (action: keyof typeof ATJ_ACTIONS, status: keyof typeof ATJ_STATUS): Operation =>
  async (call, args) => {
    const { atjId } = readArgs(args, { atjId: id });
    await call.cloud.transaction(async transaction => {
      const request = await getRequest(transaction, atjId);
      const isRepeated = request?.userId === call.uid && request.status === status;
      if (isRepeated) return;
      if (!getAtjPermissions(undefined, request, undefined, call.uid)[action]) refuse();
      const doneAt = call.now();
      transaction.update(requestPath(atjId), changes({ status, doneAt }));
      // The last moment still belongs to the wait.
      const wait = getListingWaits(call.isDev).LFP_DONE_WAIT_MINUTES * MINUTE + 1;
      const at = new Date(doneAt.getTime() + wait);
      addJob(call, transaction, { kind: 'endJoinWait', id: `endJoinWait-${atjId}`, at, args: { atjId } });
    });
  };

export const cancelRequest = closeRequest(ATJ_ACTIONS.CANCEL_ASK_TO_JOIN, ATJ_STATUS.CANCELED);
export const acknowledgeAnswer = closeRequest(ATJ_ACTIONS.ACK_ASK_TO_JOIN, ATJ_STATUS.ACKED);

/** From now on the applicant may ask there again. */
export const endJoinWait: Job = async ({ cloud }, args) => {
  const { atjId } = readArgs(args, { atjId: id });
  await cloud.transaction(async transaction => {
    const request = await getRequest(transaction, atjId);
    if (request && !request.done) transaction.update(requestPath(atjId), changes({ done: true }));
  });
};
