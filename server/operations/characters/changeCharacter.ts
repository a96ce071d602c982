import { ERROR_CODES } from '../../../src/core/errorCodes';
import type { SheetTemplate, SheetTemplateItem } from '../../../src/core/records';
import type { Action } from '../../../src/messaging/permissions/actions';
import { getCampaignPermissions } from '../../../src/messaging/permissions/campaigns';
import { getCampaign, type StoredCampaign } from '../campaigns/changeCampaign';
import { type Data, erase, type Reader, Refusal, type Transaction } from '../cloud';
import { characterPath, templatePath } from '../paths';
import { changes } from '../records';
import { logChange, type StoredCharacter } from './changeLog';

export const getItems = async (reader: Reader, campaignId: string): Promise<SheetTemplateItem[]> =>
  ((await reader.get(templatePath(campaignId))) as SheetTemplate | undefined)?.sheetTemplate ?? [];

/** Gives a character with its campaign to who has the right. Strangers learn nothing. */
export const openCharacter = async (
  reader: Reader,
  uid: string,
  { campaignId, characterId }: { campaignId: string; characterId: string },
  action: Action,
): Promise<{
  campaign: StoredCampaign;
  character: StoredCharacter;
  may: ReturnType<typeof getCampaignPermissions>;
}> => {
  const campaign = await getCampaign(reader, campaignId);
  const may = getCampaignPermissions(campaign, uid, characterId);
  if (!campaign || !may[action]) throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
  const character = (await reader.get(characterPath(campaignId, characterId))) as StoredCharacter | undefined;
  if (!character || character._deleted) throw new Refusal('not-found', ERROR_CODES.ZUND_NOT_FOUND);
  return { campaign, character, may };
};

interface Change {
  campaignId: string;
  characterId: string;
  before: StoredCharacter;
  changed: Partial<StoredCharacter>;
  /** Needed where the sheet changes. */
  items?: readonly SheetTemplateItem[];
  /** Absent where a sheet follows its template. */
  userId?: string;
}

/** Every operation changes characters here, so that the log knows of it and names nobody who wrote earlier. */
export const changeCharacter = (
  call: { id: () => string },
  transaction: Pick<Transaction, 'set' | 'update'>,
  { campaignId, characterId, before, changed, items, userId }: Change,
) => {
  const stored: Data = { ...changed, _changeUserId: userId ?? erase };
  transaction.update(characterPath(campaignId, characterId), changes(stored));
  const after = { ...before, ...changed };
  logChange(call, transaction, { campaignId, characterId, before, after, items, userId });
};
