import { catchUnknownError } from '../../core/errors';
import { host } from '../../core/host';
import { getUserId } from '../../core/store';
import { fsCampaigns } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import { checkCharacterIsNPC } from '../../messaging/characters/activeCharacters';
import { ACTIONS } from '../../messaging/permissions/actions';
import { getCampaignPermissions } from '../../messaging/permissions/campaigns';
import { findCharacter } from '../../messaging/permissions/roles';

type Sent = Pick<LocalMessage, 'campaignId' | 'player' | 'character'>;

export const openUserProfile = (userId?: string) => {
  if (userId) host.navigate('USER_STACK_POPUP', { screen: 'USER_PUBLIC_PROFILE', params: { userId } });
};

/** Opens the character who speaks, if the user may see its sheet, and for any other voice the profile of who wrote. */
const openSpeaker = async ({ campaignId, player, character: characterId }: Sent) => {
  const campaign = await fsCampaigns.doc(campaignId).get();
  const character = findCharacter(campaign, characterId);
  if (!characterId || !character) return openUserProfile(player);
  const isForAll = !checkCharacterIsNPC(character as Parameters<typeof checkCharacterIsNPC>[0]);
  const rights = getCampaignPermissions(campaign, getUserId(), characterId);
  if (character.deleted || !(isForAll || rights[ACTIONS.CHARACTER.VIEW_NPC])) return undefined;
  host.navigate('CHARACTER_STACK', { screen: 'CHARACTER', params: { characterId, campaignId } });
};

/** What a press on the head of a message does. */
export const messageHeaderNavigation = (message: Sent) =>
  void requestAnimationFrame(() => {
    openSpeaker(message).catch(catchUnknownError('messageHeaderNavigation'));
  });
