/*
 * Keeps the short description of a character inside the campaign's document in step with the
 * character's own record. Both are written through the caller's transaction, so they are committed
 * together. The summary is updated by dotted paths such as characters.abc.name, which leaves other
 * characters and fields that are not named as they were.
 */
import { MAX_VALUES } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import type { CampaignCharacter } from '../../../src/core/records';
import type { StoredCampaign } from '../campaigns/changeCampaign';
import { Refusal, type Transaction } from '../cloud';
import { campaignPath, characterPath } from '../paths';
import { changes, newRecord } from '../records';
import type { StoredCharacter } from './changeLog';

/** As it is stored: null where there is no picture. */
export type Info = Pick<CampaignCharacter, 'name' | 'color' | 'players'> & { avatarUrl?: string | null };

/** What the campaign says of a character: lists, mentions and rights read it there. */
export const writeSummary = (
  transaction: Pick<Transaction, 'update'>,
  { campaignId, characterId }: { campaignId: string; characterId: string },
  info: Info | { deleted: true },
) =>
  transaction.update(
    campaignPath(campaignId),
    changes(
      Object.fromEntries(
        Object.entries(info).map(([name, value]) => [`characters.${characterId}.${name}`, value]),
      ),
    ),
  );

/**
 * The caller reads all it needs beforehand, since a transaction refuses reads after its first
 * write. The limit is checked before anything is set. If 300 were allowed, the 300th would pass,
 * and the next would find 300 names and be refused.
 */
export const writeNewCharacter = (
  transaction: Pick<Transaction, 'set' | 'update'>,
  campaign: StoredCampaign,
  {
    info,
    content,
    uid,
    ...place
  }: {
    campaignId: string;
    characterId: string;
    uid: string;
    info: Info;
    content: Pick<StoredCharacter, 'sheet' | 'inventory' | 'inventoryOrder'>;
  },
) => {
  // Deleted ones go on being named in the campaign.
  if (Object.keys(campaign.characters ?? {}).length >= MAX_VALUES.CHARACTERS_PER_CAMPAIGN) {
    throw new Refusal('failed-precondition', ERROR_CODES.ZUND_MAX_LIMIT_REACHED);
  }
  const record = newRecord({ ...info, ...content, _changeUserId: uid });
  transaction.set(characterPath(place.campaignId, place.characterId), record);
  writeSummary(transaction, place, info);
};
