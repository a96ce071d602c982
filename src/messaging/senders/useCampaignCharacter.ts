import { deviceDb, fsCampaigns } from '../../data/app';
import type { Campaign, CampaignCharacter } from '../../data/app/records';
import { findCharacter, type Maybe } from '../permissions/roles';

/** What the campaign says of one of its characters, and the state of the campaign's record. */
export const useCampaignCharacter = (campaignId: Maybe<string>, characterId: Maybe<string>) => {
  // A collection without an id is a new document each time: every row of a chat would follow one of its own.
  const [campaign, meta] = deviceDb.useDoc<Campaign>(campaignId ? fsCampaigns : undefined, campaignId);
  return [findCharacter(campaign, characterId) as CampaignCharacter | undefined, meta] as const;
};
