import { useMemo } from 'react';
import { syncDb } from '../../data/app';
import type { CampaignCharacter } from '../../data/app/records';
import type { DocRecord } from '../../data/refs/types';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../chats/references';
import type { Maybe } from '../permissions/roles';
import { isCharacter } from '../senders/codes';
import type { Inventory, Sheet, SheetTemplateItem } from './records';

export type Character = DocRecord &
  CampaignCharacter & { sheet?: Sheet; inventory?: Inventory; inventoryOrder?: string[] };

/** A campaign has one, under its own id. */
export type SheetTemplate = DocRecord & { sheetTemplate?: SheetTemplateItem[] };

// Both follow the server themselves: the loaders keep step only with campaigns in which something happens.

/** A character with its sheet; nothing for the codes of the narrator and of named NPCs. */
export const useCharacterSheet = (campaignId: Maybe<string>, characterId: Maybe<string>) => {
  const characters = useMemo(
    () => (campaignId && isCharacter(characterId) ? fsCampaignsCharacters(campaignId) : undefined),
    [campaignId, characterId],
  );
  return syncDb.useDocRemote<Character>(characters, characterId);
};

/** What the sheets of a campaign's characters hold. */
export const useSheetTemplate = (campaignId: Maybe<string>) => {
  const templates = useMemo(
    () => (campaignId ? fsCampaignsSheetTemplates(campaignId) : undefined),
    [campaignId],
  );
  return syncDb.useDocRemote<SheetTemplate>(templates, campaignId);
};
