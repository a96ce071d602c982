/*
 * Builds the query for a character's changes under its campaign, sorted by creation time, and
 * hands it to the paginating hook.
 */
import { useMemo } from 'react';
import { CAMPAIGNS, CHANGES, CHARACTERS } from '../../core/paths';
import type { CharacterChange } from '../../core/records';
import { syncDb } from '../../data/app';
import { useCollectionPaginated } from '../../data/app/cloud';
import { DIRECTION } from '../../data/db/vocabulary';

/** What has changed on a character, newest first, page by page. */
export const useCharacterChanges = (campaignId: string, characterId: string) => {
  // Keeps the same query object between renderings until one of the ids changes.
  const changes = useMemo(
    () =>
      syncDb
        .collection<CharacterChange>(`${CAMPAIGNS}/${campaignId}/${CHARACTERS}/${characterId}/${CHANGES}`)
        .orderBy('createdAt', DIRECTION.DESCENDING),
    [campaignId, characterId],
  );
  return useCollectionPaginated(changes);
};
