/*
 * Gathers the live facts about a user and a listing, has `chooseStep` pick the step and returns it
 * with the combined loading state of membership, own request and pending requests.
 */
import { useMemo } from 'react';
import { useUserId } from '../../core/store';
import {
  type Listing,
  useAskingToJoinByLfpId,
  useCombinedMeta,
  usePendingAskingToJoin,
  useUserCampaign,
  useUserContactBlockInfo,
} from '../../data/app';
import { chooseStep } from './chooseStep';

/** The user's next step towards a listing's campaign, live. `listing` is the server's, not a copy. */
export const useAskingToJoinWorklowStep = (lfpId: string | undefined, listing: Listing | undefined) => {
  const userId = useUserId();
  const [request, requestMeta] = useAskingToJoinByLfpId(lfpId);
  const [userCampaign, campaignMeta] = useUserCampaign(lfpId);
  const [pending, pendingMeta] = usePendingAskingToJoin();
  const block = useUserContactBlockInfo(listing?.owner);
  const meta = useCombinedMeta(campaignMeta, requestMeta, pendingMeta);
  const step = useMemo(() => {
    // Pending requests that aren't there yet count as none. The request goes along with the step,
    // for pieces that need its id, reply or times; no step stays undefined.
    const found = chooseStep({ listing, request, userCampaign, pending: pending ?? [], userId, block });
    return found && { ...found, request };
  }, [listing, request, userCampaign, pending, userId, block]);
  return [step, meta] as const;
};
