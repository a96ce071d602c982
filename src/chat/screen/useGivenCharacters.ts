import { useEffect, useRef } from 'react';
import { useUserId } from '../../core/store';
import type { Campaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { say } from '../../platform/say';

/** Tells those who listen of a character that they have been given while the chat is open. */
export const useGivenCharacters = (campaign: Pick<Campaign, 'characters'> | undefined | null) => {
  const { t } = useTranslation();
  const me = useUserId() ?? '';
  const characters = campaign?.characters;
  const known = useRef<string[]>(undefined);
  useEffect(() => {
    if (!campaign) return;
    const own = Object.entries(characters ?? {}).filter(
      ([, { players, deleted }]) => players?.[me] && !deleted,
    );
    for (const [key, { name = '' }] of own)
      if (known.current && !known.current.includes(key)) say(t('client:chat.canSpeakAs', { name }));
    known.current = own.map(([key]) => key);
    // oxlint-disable-next-line react/exhaustive-deps -- a campaign's record changes with every message
  }, [!!campaign, characters, me, t]);
};
