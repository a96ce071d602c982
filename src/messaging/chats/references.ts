import { CHARACTERS_FIELDS } from '../../core/fields';
import { CAMPAIGNS, CHARACTERS, MEMBERS_DATA, SHEET_TEMPLATES } from '../../core/paths';
import { getUserId } from '../../core/store';
import { deviceDb, syncDb } from '../../data/app';
import type { Character, MemberData, SheetTemplate } from '../../data/app/records';
import type { CollectionReader } from '../../data/refs/types';
import type { ChatDataRecord } from './chatData';

/** Drafts and what else the user had begun in a chat, by chat id; of this device alone. */
export const fsChatData = deviceDb.collection<ChatDataRecord>('chatData');

export const fsCampaignsCharacters = (campaignId: string) =>
  syncDb.collection<Character>(`${CAMPAIGNS}/${campaignId}/${CHARACTERS}`, data => ({
    ...data,
    [CHARACTERS_FIELDS.CHANGE_USER_ID]: getUserId(),
  }));

/** Holds one document, whose id is that of the campaign. */
export const fsCampaignsSheetTemplates = (campaignId: string): CollectionReader<SheetTemplate> =>
  syncDb.collection(`${CAMPAIGNS}/${campaignId}/${SHEET_TEMPLATES}`);

/** What each member has read and when they typed last, in a campaign or private chat. */
export const dbCampaignsMembersData = (campaignId: string) =>
  syncDb.ref<Record<string, MemberData>>(`${CAMPAIGNS}/${campaignId}/${MEMBERS_DATA}`);
export const dbCampaignsMembersDataSeq = (campaignId: string, userId: string) =>
  dbCampaignsMembersData(campaignId).child(userId).child('seq');
export const dbCampaignsMembersDataLastTyping = (campaignId: string, userId: string) =>
  dbCampaignsMembersData(campaignId).child(userId).child('lt');
