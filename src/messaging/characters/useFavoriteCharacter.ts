/*
 * Reads the mark from the user's record of the campaign and writes its opposite there; the new
 * state comes back through that record.
 */
import { useCallback } from 'react';
import { catchUnknownError } from '../../core/errors';
import { useUserCampaign } from '../../data/app';
import { FieldValue } from '../../data/db/vocabulary';
import { currentUserCampaignCrud } from '../chats/userCampaigns';

/** Whether a character is one of the user's favourites, and what changes that. */
export const useFavoriteCharacter = (campaignId: string, characterId: string) => {
  const [record] = useUserCampaign(campaignId);
  const isFavorite = record?.favoriteChars?.[characterId] || undefined;
  const toggle = useCallback(() => {
    // The dotted path touches this one character, so the other favourites stay as they are.
    currentUserCampaignCrud(campaignId)
      .update({ [`favoriteChars.${characterId}`]: isFavorite ? FieldValue.delete() : true })
      .catch(catchUnknownError('useFavoriteCharacter toggleFavorite'));
  }, [campaignId, characterId, isFavorite]);
  return [isFavorite, toggle] as const;
};
