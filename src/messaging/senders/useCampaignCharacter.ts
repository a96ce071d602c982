import { useCampaign } from '../../data/app/campaigns';
import type { CampaignCharacter } from '../../data/app/records';
import { findCharacter, type Maybe } from '../permissions/roles';

/** What the campaign says of one of its characters, and the state of the campaign's record. */
export const useCampaignCharacter = (campaignId: Maybe<string>, characterId: Maybe<string>) => {
  const [campaign, meta] = useCampaign(campaignId);
  return [findCharacter(campaign, characterId) as CampaignCharacter | undefined, meta] as const;
};
