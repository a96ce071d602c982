import { useMemo } from 'react';
import { useUserId } from '../../core/store';
import { useCampaign, useUser } from '../../data/app';
import { useRequirePhoneToEnableLfp } from '../listings/accessors';
import { getCampaignPermissions } from './campaigns';
import type { Maybe } from './roles';
import { checkUserCanEnableLFP, getUserPermissions } from './users';

/** The signed-in user's rights. Ask for those in the whole campaign without a character. */
export const useCampaignPermissions = (campaignId: Maybe<string>, characterId?: Maybe<string>) => {
  const userId = useUserId();
  const [campaign] = useCampaign(campaignId);
  return useMemo(
    () => getCampaignPermissions(campaign, userId, characterId),
    [campaign, userId, characterId],
  );
};

export const useUserPermissions = () => {
  const [user] = useUser(useUserId());
  return useMemo(() => getUserPermissions(user), [user]);
};

/** Whether the signed-in user may list campaigns at all. */
export const useUserCanEnableLFP = () => {
  const [user] = useUser(useUserId());
  return checkUserCanEnableLFP(user, useRequirePhoneToEnableLfp());
};
