import { useEffect, useRef } from 'react';
import type { Character } from '../../core/records';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';

const placeOf = (characterId: string, itemId: string) => `${characterId}/${itemId}`;

/** What the user has removed in this run of the app. */
const removed = new Set<string>();

export const noteRemoval = (characterId: string, itemId: string) => {
  removed.add(placeOf(characterId, itemId));
};

/** Of two who change one thing the later counts: a change that was made offline brings back what was removed since. */
export const useTellReturned = ({ key: characterId, inventory }: Character) => {
  const { t } = useTranslation();
  const before = useRef<Character['inventory']>(undefined);
  useEffect(() => {
    for (const [itemId, { name }] of Object.entries(inventory ?? {})) {
      if (before.current?.[itemId] || !removed.delete(placeOf(characterId, itemId))) continue;
      Toast.info(t('client:characterInventory.returned', { name }));
    }
    before.current = inventory;
  }, [characterId, inventory, t]);
};
