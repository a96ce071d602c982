import mapValues from 'lodash/mapValues';
import { account } from './account';
import { createDeletion } from './account/deleteAccount';
import { campaigns } from './campaigns';
import { characters } from './characters';
import type { Operation } from './cloud';
import type { Feature } from './feature';
import type { FollowUp } from './followUps';
import type { Job, Sweep } from './jobs';
import { listings } from './listings';
import { messages } from './messages';
import { reports } from './reports';
import { tutorial } from './tutorial';
import { forActive } from './users';

/** Each feature keeps its own table. */
const FEATURES = [account, campaigns, characters, listings, messages, reports, tutorial] as const;

const merge = <Name extends Exclude<keyof Feature, 'endAccount'>>(name: Name) =>
  Object.assign({}, ...FEATURES.map((feature: Feature) => feature[name])) as NonNullable<Feature[Name]>;

const directForAnyone = merge('directForAnyone');

const { deleteAccount, finishDeletion } = createDeletion(
  FEATURES.flatMap(({ endAccount }: Feature) => endAccount ?? []),
);

/** By the `_groupedType` of "callableGrouped". */
export const grouped: Record<string, Operation> = {
  ...merge('forAccounts'),
  USER_DELETE_ACCOUNT: deleteAccount,
  ...mapValues(merge('forUsers') as Record<string, Operation>, forActive),
};

/** Functions with a name of their own. */
export const direct: Record<string, Operation> = {
  ...directForAnyone,
  ...mapValues(merge('direct'), forActive),
};

/**
 * Those that may be called by somebody who has not signed in.
 * @public
 */
export const open = new Set(Object.keys(directForAnyone));

export const followUps: Record<string, FollowUp> = merge('followUps');
export const jobs: Record<string, Job> = { ...merge('jobs'), finishDeletion };
export const sweeps: Record<string, Sweep> = merge('sweeps');

type KindsOf<F> = F extends { jobs: infer Jobs } ? Extract<keyof Jobs, string> : never;
export type JobKind = KindsOf<(typeof FEATURES)[number]> | 'finishDeletion';
