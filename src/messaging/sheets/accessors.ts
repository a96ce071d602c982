import { useMemo } from 'react';
import { syncDb, useCampaign } from '../../data/app';
import type { Keyed } from '../../data/app/records';
import type { CollectionReader } from '../../data/refs/types';
import { checkCampaignIsDeleted } from '../chats/campaigns';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../chats/references';
import type { Maybe } from '../permissions/roles';
import { isCharacter } from '../senders/codes';

/**
 * Follows the server itself: the loaders keep step only with campaigns in which something happens. Of a campaign that is
 * over for the user the server tells nothing more, and this device shows what it holds.
 */
const useCampaignDoc = <T extends Keyed>(
  campaignId: Maybe<string>,
  collection: CollectionReader<T> | undefined,
  id: Maybe<string>,
) => {
  const [campaign, { loading }] = useCampaign(campaignId);
  const isOver = checkCampaignIsDeleted(campaign);
  const kept = syncDb.useDocLocal(isOver && collection, id);
  const live = syncDb.useDocRemote(!loading && !isOver && collection, id);
  return isOver ? kept : live;
};

/** A character with its sheet; nothing for the codes of the narrator and of named NPCs. */
export const useCharacterSheet = (campaignId: Maybe<string>, characterId: Maybe<string>) => {
  const characters = useMemo(
    () => (campaignId && isCharacter(characterId) ? fsCampaignsCharacters(campaignId) : undefined),
    [campaignId, characterId],
  );
  return useCampaignDoc(campaignId, characters, characterId);
};

/** What the sheets of a campaign's characters hold. */
export const useSheetTemplate = (campaignId: Maybe<string>) => {
  const templates = useMemo(
    () => (campaignId ? fsCampaignsSheetTemplates(campaignId) : undefined),
    [campaignId],
  );
  return useCampaignDoc(campaignId, templates, campaignId);
};
