/*
 * Works out what a user may do with a listing and with a join request to it. The user's role and
 * the listing's state are derived from the records first, then held against tables that name the
 * roles and states in which each action is open. Reporting depends on these two alone, while
 * actions on a request can also depend on the request's own status.
 */
import { ATJ_STATUS, type AtjStatus } from '../../core/constants';
import { evaluate, evaluateRoles, hasAll, isOneOf, type RoleRow } from '../permissions/evaluate';
import { isOwner, type Maybe } from '../permissions/roles';
import { checkIsPlayer, type JoinRequest, type ListingRecord, type UserCampaignRecord } from './rules';

export const LFP_ROLES = {
  OWNER: 'OWNER',
  PLAYER: 'PLAYER',
  ASKING_TO_JOIN: 'ASKING_TO_JOIN',
  NOT_RELATED: 'NOT_RELATED',
} as const;
type LfpRole = keyof typeof LFP_ROLES;

export const LFP_STATUS = {
  ENABLED: 'ENABLED',
  NOT_ENABLED: 'NOT_ENABLED',
  NOT_EXISTS: 'NOT_EXISTS',
} as const;
type LfpStatus = keyof typeof LFP_STATUS;

export const LFP_ACTIONS = { REPORT: 'REPORT' } as const;
type LfpAction = keyof typeof LFP_ACTIONS;

export const ATJ_ACTIONS = {
  ASK_TO_JOIN: 'ASK_TO_JOIN',
  CANCEL_ASK_TO_JOIN: 'CANCEL_ASK_TO_JOIN',
  ACK_ASK_TO_JOIN: 'ACK_ASK_TO_JOIN',
  ACCEPT_ASK_TO_JOIN: 'ACCEPT_ASK_TO_JOIN',
  REJECT_ASK_TO_JOIN: 'REJECT_ASK_TO_JOIN',
} as const;
type AtjAction = keyof typeof ATJ_ACTIONS;

type LfpRow = RoleRow<LfpRole, LfpStatus, [listing: Maybe<ListingRecord>, userId: Maybe<string>]>;

interface AtjRow {
  lfpRoles: readonly LfpRole[];
  lfpStatus?: readonly LfpStatus[];
  /** The states of the request in which the action is open. */
  atjStatus?: readonly AtjStatus[];
}

const { OWNER, PLAYER, ASKING_TO_JOIN, NOT_RELATED } = LFP_ROLES;
const { ENABLED } = LFP_STATUS;
const { ASKED, ACCEPTED, REJECTED, UNLISTED } = ATJ_STATUS;

/**
 * OWNER is left out: nobody reports a listing of their own.
 */
export const LFP_PERMISSIONS: Readonly<Record<LfpAction, LfpRow>> = {
  REPORT: { roles: [ASKING_TO_JOIN, PLAYER, NOT_RELATED], status: [ENABLED] },
};

/**
 * Withdrawing and acknowledging name no listing state, so an applicant can still finish a request
 * after the listing was disabled or removed. Answering needs an enabled listing and a request that
 * is still ASKED.
 */
export const ATJ_PERMISSIONS: Readonly<Record<AtjAction, AtjRow>> = {
  ASK_TO_JOIN: { lfpRoles: [NOT_RELATED], lfpStatus: [ENABLED] },
  CANCEL_ASK_TO_JOIN: { lfpRoles: [ASKING_TO_JOIN], atjStatus: [ASKED] },
  ACK_ASK_TO_JOIN: { lfpRoles: [ASKING_TO_JOIN], atjStatus: [ACCEPTED, REJECTED, UNLISTED] },
  ACCEPT_ASK_TO_JOIN: { lfpRoles: [OWNER], lfpStatus: [ENABLED], atjStatus: [ASKED] },
  REJECT_ASK_TO_JOIN: { lfpRoles: [OWNER], lfpStatus: [ENABLED], atjStatus: [ASKED] },
};

/**
 * The order of the checks matters: the sender of a request is ASKING_TO_JOIN even when already a
 * player, or an accepted request could not be acknowledged.
 */
export const getLfpRole = (
  listing: Maybe<ListingRecord>,
  request: Maybe<JoinRequest>,
  userCampaign: Maybe<UserCampaignRecord>,
  userId: Maybe<string>,
): LfpRole | undefined => {
  // Must come first: with no request, an undefined user id would equal the missing
  // `request?.userId` and pass for an applicant.
  if (!userId) return undefined;
  if (isOwner(listing, userId)) return OWNER;
  if (request?.userId === userId) return ASKING_TO_JOIN;
  return checkIsPlayer(userCampaign) ? PLAYER : NOT_RELATED;
};

export const getLfpStatus = (listing: Maybe<ListingRecord>): LfpStatus[] => {
  if (!listing) return [LFP_STATUS.NOT_EXISTS];
  // A deleted listing counts as NOT_ENABLED; NOT_EXISTS is for a record that is not there at all.
  return [listing.enabled && !listing._deleted ? ENABLED : LFP_STATUS.NOT_ENABLED];
};

/**
 * With neither request nor campaign record, everybody but the owner comes out as NOT_RELATED. That
 * is enough while REPORT treats the three other roles alike; an action that tells them apart would
 * need the real records.
 */
export const getLfpPermissions = (listing: Maybe<ListingRecord>, userId: Maybe<string>) =>
  evaluateRoles(
    LFP_PERMISSIONS,
    getLfpRole(listing, null, null, userId),
    getLfpStatus(listing),
    listing,
    userId,
  );

/**
 * What a user may do with a join request to a listing. For asking, `request` is the one that the user has open there;
 * how many a user may have open is for `cantAskToJoinReason`.
 */
export const getAtjPermissions = (
  listing: Maybe<ListingRecord>,
  request: Maybe<JoinRequest>,
  userCampaign: Maybe<UserCampaignRecord>,
  userId: Maybe<string>,
) => {
  // A deleted request counts as none, so its sender can ask again and the owner has nothing to
  // answer.
  const current = request?._deleted ? undefined : request;
  const role = getLfpRole(listing, current, userCampaign, userId);
  const statuses = getLfpStatus(listing);
  return evaluate(
    ATJ_PERMISSIONS,
    row =>
      isOneOf(row.lfpRoles, role) &&
      hasAll(statuses, row.lfpStatus) &&
      (!row.atjStatus || isOneOf(row.atjStatus, current?.status ?? undefined)),
  );
};
