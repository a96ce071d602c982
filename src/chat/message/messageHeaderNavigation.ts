/*
 * Leads from the head of a message to whoever speaks in it. A press waits for the next frame,
 * reads the campaign and asks checkCanOpenSpeaker, then opens the character, or the profile of the
 * writer where no character is found.
 */
import { catchUnknownError } from '../../core/errors';
import { host } from '../../core/host';
import { getUserId } from '../../core/store';
import { fsCampaigns } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import { checkCharacterIsNPC } from '../../messaging/characters/activeCharacters';
import { ACTIONS } from '../../messaging/permissions/actions';
import { getCampaignPermissions } from '../../messaging/permissions/campaigns';
import { type CampaignRecord, findCharacter, type Maybe } from '../../messaging/permissions/roles';

type Sent = Pick<LocalMessage, 'campaignId' | 'player' | 'character'>;

export const openUserProfile = (userId?: string) => {
  if (userId) host.navigate('USER_STACK_POPUP', { screen: 'USER_PUBLIC_PROFILE', params: { userId } });
};

/** Only the sheet of a character can be closed to the user; behind any other voice stands the profile of who wrote. */
export const checkCanOpenSpeaker = (campaign: Maybe<CampaignRecord>, characterId: Maybe<string>) => {
  const character = findCharacter(campaign, characterId);
  // No id, or an id that the campaign does not know, counts as open, because openSpeaker then
  // falls back to the profile.
  if (!characterId || !character) return true;
  const isForAll = !checkCharacterIsNPC(character as Parameters<typeof checkCharacterIsNPC>[0]);
  const rights = getCampaignPermissions(campaign, getUserId(), characterId);
  // Deletion comes before any right: a deleted character stays closed even to the owner of the
  // campaign.
  return !character.deleted && (isForAll || rights[ACTIONS.CHARACTER.VIEW_NPC]);
};

const openSpeaker = async ({ campaignId, player, character: characterId }: Sent) => {
  const campaign = await fsCampaigns.doc(campaignId).get();
  if (!checkCanOpenSpeaker(campaign, characterId)) return;
  if (!characterId || !findCharacter(campaign, characterId)) openUserProfile(player);
  else host.navigate('CHARACTER_STACK', { screen: 'CHARACTER', params: { characterId, campaignId } });
};

/** What a press on the head of a message does. */
export const messageHeaderNavigation = (message: Sent) =>
  void requestAnimationFrame(() => {
    // Nobody awaits the press, so a failed read must be caught here.
    openSpeaker(message).catch(catchUnknownError('messageHeaderNavigation'));
  });
