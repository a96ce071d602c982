import { ATJ_STATUS, type CantAskToJoinReason } from '../../core/constants';
import type { JoinRequest, Listing, UserCampaign } from '../../data/app';
import { cantAskToJoinReason, checkIsAtjPending } from '../../messaging/listings/rules';

type Maybe<T> = T | null | undefined;

interface Facts {
  listing: Maybe<Listing>;
  /** The user's own to this listing. */
  request: Maybe<JoinRequest>;
  userCampaign: Maybe<UserCampaign>;
  /** The user's pending requests to any campaign. */
  pending: readonly JoinRequest[];
  userId: Maybe<string>;
  /** Between the user and the listing's owner. */
  block: { blocked: boolean; anyBlock: boolean };
}

export type StepName =
  | 'ASK'
  | 'ASKED'
  | 'ACCEPTED'
  | 'REJECTED'
  | 'UNLISTED'
  | 'CANCELED'
  | 'ACKED'
  | 'BLOCKED'
  | 'BLOCKED_ME'
  | 'UNKNOWN';

interface Step {
  name: StepName;
  /** Why the user may not ask. */
  reason?: CantAskToJoinReason;
}

export const checkUserIsCampaignMember = (userCampaign: Maybe<UserCampaign>) =>
  !!userCampaign && !userCampaign._deleted && !userCampaign.protected?.removedType;

/** Where the user stands with a listing; nothing when there is nothing to do or to say. */
export const chooseStep = ({
  listing,
  request,
  userCampaign,
  pending,
  userId,
  block,
}: Facts): Step | undefined => {
  if (request?.status && checkIsAtjPending(request)) return { name: request.status };
  if (!listing?.enabled) return undefined;
  if (!request || checkUserIsCampaignMember(userCampaign)) {
    if (block.anyBlock) return { name: block.blocked ? 'BLOCKED' : 'BLOCKED_ME' };
    return { name: 'ASK', reason: cantAskToJoinReason(listing, userCampaign, pending, userId) };
  }
  const isWait = request.status === ATJ_STATUS.CANCELED || request.status === ATJ_STATUS.ACKED;
  return { name: isWait && request.status ? request.status : 'UNKNOWN' };
};
