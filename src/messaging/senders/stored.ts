import type { LocalMessage } from '../../data/app/records';
import { getCampaign } from '../chats/campaigns';
import { findCharacter, type Maybe } from '../permissions/roles';
import { toChatSender } from './chatSender';
import { isCharacter } from './codes';

/**
 * What the campaign on this device says of a character.
 * @public
 */
export const getCampaignCharacter = async (campaignId: string, characterId: string) =>
  findCharacter(await getCampaign(campaignId), characterId);

/** The voice in which a stored message speaks. */
export const getChatMessageSender = async (
  message: Maybe<Pick<LocalMessage, 'campaignId' | 'character'>>,
) => {
  const { character, campaignId } = message ?? {};
  const campaign = campaignId && isCharacter(character) ? await getCampaign(campaignId) : undefined;
  return toChatSender(message, campaign);
};
