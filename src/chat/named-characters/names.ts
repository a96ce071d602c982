import uniq from 'lodash/uniq';
import { logEvent } from '../../core/analytics';
import { MAX_VALUES } from '../../core/constants';
import { getUserId } from '../../core/store';
import { FieldValue } from '../../data/db/vocabulary';
import { currentUserCampaignCrud, getUserCampaign } from '../../messaging/chats/userCampaigns';
import { getNpcCharacterCode } from '../../messaging/senders/codes';

export const MAX_NAMES = MAX_VALUES.NAMED_CHARS_PER_CAMPAIGN;

/** Puts a name at the head of the user's list, whether it is new or not. Gives its sender code. */
export const addNamedCharacter = async (campaignId: string, name: string) => {
  const code = getNpcCharacterCode(name);
  const record = await getUserCampaign(campaignId, getUserId() ?? '');
  const lastNPCs = uniq([code, ...(record?.lastNPCs ?? [])]).slice(0, MAX_NAMES);
  await currentUserCampaignCrud(campaignId).update({ lastNPCs });
  return code;
};

export const deleteNamedCharacter = async (campaignId: string, code: string) => {
  await currentUserCampaignCrud(campaignId).update({ lastNPCs: FieldValue.arrayRemove(code) });
  logEvent('NPC_DELETED');
};

export const deleteAllNamedChars = async (campaignId: string) => {
  await currentUserCampaignCrud(campaignId).update({ lastNPCs: FieldValue.delete() });
  logEvent('NPC_DELETED_ALL');
};
