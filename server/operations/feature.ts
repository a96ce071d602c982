import type { GroupedType } from '../../src/core/groupedTypes';
import type { Call, Operation } from './cloud';
import type { FollowUp } from './followUps';
import type { Job, Sweep } from './jobs';

type Grouped = Partial<Record<GroupedType, Operation>>;

/** All that the server does for one feature, as its folder's `index.ts` exports it. */
export interface Feature {
  /** Calls of users whose account is complete and not banned, by the `_groupedType` of "callableGrouped". */
  forUsers?: Grouped;
  /** Calls of everybody who has signed in, from the first step of an account to its last. */
  forAccounts?: Grouped;
  /** Functions with a name of their own, for users as above. */
  direct?: Record<string, Operation>;
  /** The same for everybody; `uid` is an empty text for who has not signed in. */
  directForAnyone?: Record<string, Operation>;
  /** Ends what a user owns or takes part in when the account is deleted, and may come twice. */
  endAccount?: (call: Call) => Promise<unknown>;
  /** What the server adds to direct writes of clients, by the names of the collections on a document's path. */
  followUps?: Record<string, FollowUp>;
  /** Work for later, by the `kind` that `addJob` is given. */
  jobs?: Record<string, Job>;
  /** Work that comes again and again, by its name. */
  sweeps?: Record<string, Sweep>;
}
