import type { Call, Data, Transaction } from './cloud';
import type { JobKind } from './index';
import { jobPath } from './paths';
import { newRecord } from './records';

/**
 * Work for later. It is a document, written in the transaction that causes it, so it is never lost and never done for
 * something that did not happen:
 *
 *     addJob(call, transaction, { kind: 'removeCampaign', at, args: { campaignId } });
 *
 * A server that was off at the time does it as soon as it runs again.
 */
export const addJob = (
  { id }: Pick<Call, 'id'>,
  transaction: Pick<Transaction, 'set'>,
  // Of two jobs with one id the later replaces the earlier; `transaction.remove(jobPath(id))` calls it off.
  { kind, at, args = {}, id: jobId = id() }: { kind: JobKind; at: Date; args?: Data; id?: string },
) => transaction.set(jobPath(jobId), newRecord({ kind, at, args }));

interface JobCall extends Call {
  /**
   * The same call, but its transaction also removes the job: what is done there is done once. A job needs it for every
   * effect that must not come twice, and may use it once.
   */
  last: Call;
}

/**
 * `uid` is an empty text. A job may be stopped at any point and then begins anew; one that ends without a transaction of
 * `last` is removed after its end. One that fails is tried again, after longer and longer waits, and holds up no other.
 * Jobs that are due run side by side: of steps with an order each adds the next one.
 */
export type Job = (call: JobCall, args: Data) => Promise<unknown>;

/** Looks for what is due in the stored data; it may run at any time, and twice. */
export interface Sweep {
  /** Milliseconds from the end of one run to the next. */
  every: number;
  run: (call: Call) => Promise<unknown>;
}
