import { fsCampaigns } from '../../data/app';
import type { Campaign, LocalMessage } from '../../data/app/records';
import { findCharacter, type Maybe } from '../permissions/roles';
import { toChatSender } from './chatSender';
import { isCharacter } from './codes';

const getCampaign = async (campaignId: Maybe<string>): Promise<Campaign | undefined> =>
  campaignId ? fsCampaigns.doc(campaignId).get() : undefined;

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
  const campaign = isCharacter(message?.character) ? await getCampaign(message?.campaignId) : undefined;
  return toChatSender(message, campaign);
};
