import {
  ATJ_PENDING_STATUS,
  type AtjStatus,
  CANT_ASK_TO_JOIN_REASONS,
  type CantAskToJoinReason,
  LFP_DONE_WAIT_MINUTES,
  LFP_MAX_ASKING_TO_JOIN,
  LFP_MAX_CAMPAIGNS,
  LFP_RELIST_TIME_MINUTES,
} from '../../core/constants';
import { MINUTE } from '../../core/time';
import { isOwner, type Maybe } from '../permissions/roles';

type Time = Date | number | string;

export interface ListingRecord {
  owner?: string | null;
  enabled?: boolean | null;
  disabledAt?: Time | null;
  _deleted?: boolean | null;
}

export interface JoinRequest {
  userId?: string | null;
  status?: AtjStatus | null;
  doneAt?: Time | null;
  _deleted?: boolean | null;
}

/** A user's record of the listing's campaign. */
export interface UserCampaignRecord {
  protected?: { removedAt?: Time | null } | null;
}

const addMinutes = (time: Maybe<Time>, minutes: number) =>
  time ? new Date(new Date(time).getTime() + minutes * MINUTE) : false;

/** The end itself still belongs to the wait. */
const isWaiting = (end: Date | false, now: Date) => !!end && now <= end;

// The default waits are those of the app's build: the server passes the ones of `getListingWaits`.

/** From when on a campaign that was unlisted can be listed again. */
export const getLfpDisabledEndAt = (listing: Maybe<ListingRecord>, minutes = LFP_RELIST_TIME_MINUTES) =>
  addMinutes(listing?.disabledAt, minutes);

export const checkIsLfpDisabledWaiting = (listing: Maybe<ListingRecord>, now: Date, minutes?: number) =>
  isWaiting(getLfpDisabledEndAt(listing, minutes), now);

/** From when on a user can ask again after a request has ended. */
export const getAtjDoneEndAt = (request: Maybe<JoinRequest>, minutes = LFP_DONE_WAIT_MINUTES) =>
  addMinutes(request?.doneAt, minutes);

export const checkIsAtjWaiting = (request: Maybe<JoinRequest>, now: Date, minutes?: number) =>
  isWaiting(getAtjDoneEndAt(request, minutes), now);

export const checkIsAtjPending = (request: Maybe<JoinRequest>) =>
  !!request?.status && !request._deleted && ATJ_PENDING_STATUS.includes(request.status);

export const filterPendingAtj = <Request extends JoinRequest>(requests: readonly Request[]) =>
  requests.filter(checkIsAtjPending);

/** Takes the number of campaigns that a user has listed. */
export const checkIsLfpLimitReached = (listedCampaigns: number) => listedCampaigns >= LFP_MAX_CAMPAIGNS;

/** Who was removed or has left is no longer a player, though the record stays. */
export const checkIsPlayer = (userCampaign: Maybe<UserCampaignRecord>) =>
  !!userCampaign && !userCampaign.protected?.removedAt;

/** Takes the user's pending requests to any campaign. */
export const cantAskToJoinReason = (
  listing: Maybe<ListingRecord>,
  userCampaign: Maybe<UserCampaignRecord>,
  pending: readonly JoinRequest[],
  userId: Maybe<string>,
): CantAskToJoinReason | undefined => {
  if (isOwner(listing, userId)) return CANT_ASK_TO_JOIN_REASONS.OWNER;
  if (checkIsPlayer(userCampaign)) return CANT_ASK_TO_JOIN_REASONS.PLAYER;
  return pending.length >= LFP_MAX_ASKING_TO_JOIN ? CANT_ASK_TO_JOIN_REASONS.MAX_REACHED : undefined;
};

export const canAskToJoin = (...facts: Parameters<typeof cantAskToJoinReason>) =>
  !cantAskToJoinReason(...facts);
