/*
 * Keeps a note, by campaign, of which characters the user may speak as, and shows a toast for each
 * that the note reports as newly given. The effect runs again when the set of own keys changes,
 * not at each change of the campaign's data.
 */
import { useEffect } from 'react';
import { catchInternalError } from '../../core/errors';
import { useUserId } from '../../core/store';
import { Toast } from '../../core/toast';
import type { Campaign } from '../../data/app';
import { t } from '../../i18n';
import { noteCharacters } from '../../messaging/chats/chatDataRecord';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useLatest } from '../../ui/form/fieldHooks';

/** Tells of a character that the user has been given while the chat is open, or since it was. */
export const useGivenCharacters = (
  campaignId: string,
  campaign: Pick<Campaign, 'characters' | 'contact'> | undefined | null,
) => {
  const me = useUserId() ?? '';
  // Game masters make the characters, and speak as all of them.
  const isGiver = useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.CREATE];
  const characters = campaign?.characters;
  const names = useLatest(characters);
  // Sorted and joined to one text, so that the effect compares it by value: a new object with the
  // same keys starts nothing.
  const own = Object.entries(characters ?? {})
    .filter(([, { players, deleted }]) => players?.[me] && !deleted)
    .map(([key]) => key)
    .sort()
    .join();
  // False while the campaign is absent, so that missing data is not noted as having no characters.
  const isCampaign = !!campaign && !campaign.contact;
  useEffect(() => {
    if (!isCampaign) return;
    const tell = (given: string[]) => {
      if (isGiver) return;
      for (const key of given)
        Toast.info(t('client:chat.canSpeakAs', { name: names.current?.[key]?.name ?? '' }));
    };
    // The note is kept for game masters too; only the toast is withheld. Splitting an empty text
    // would give one empty key, hence the check.
    noteCharacters(campaignId, own ? own.split(',') : [])
      .then(tell)
      .catch(catchInternalError(`given characters ${campaignId}`));
  }, [campaignId, isCampaign, own, isGiver, names]);
};
