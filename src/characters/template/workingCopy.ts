import isEqual from 'lodash/isEqual';
import { useEffect, useLayoutEffect } from 'react';
import type { SheetTemplateItem } from '../../core/records';
import type { WorkingCopy } from '../../core/sharedValues';
import { getSheetTemplateKey, useSyncData } from '../../core/syncData';
import { mergeTemplates } from './mergeTemplates';

type Items = readonly SheetTemplateItem[];

export const EMPTY: WorkingCopy = { stored: [], items: [], losses: [] };

/** Another game master has saved: what is not saved here stays. */
export const followStored = (copy: WorkingCopy, stored: Items): WorkingCopy => {
  if (isEqual(stored, copy.stored)) return copy;
  const items = mergeTemplates(copy.stored, copy.items, stored);
  return { stored, items, losses: isEqual(items, stored) ? [] : copy.losses };
};

export const changeItems = (copy: WorkingCopy, items: Items): WorkingCopy => ({ ...copy, items });

/** Deletions, the example and the reset take away much with one press. */
export const changeWithLoss = (copy: WorkingCopy, after: Items): WorkingCopy => ({
  ...copy,
  items: after,
  losses: [...copy.losses, { before: copy.items, after }],
});

/** Brings back what the last loss took; what was changed since then stays. */
export const takeBack = (copy: WorkingCopy): WorkingCopy => {
  const loss = copy.losses.at(-1);
  if (!loss) return copy;
  return {
    ...copy,
    items: mergeTemplates(loss.after, copy.items, loss.before),
    losses: copy.losses.slice(0, -1),
  };
};

/** One for each campaign: two templates may be open at once in a wide window. */
export const useWorkingCopy = (campaignId: string) => useSyncData(getSheetTemplateKey(campaignId), EMPTY);

/** The copy of the screen that shows the whole template: it follows what is stored, and ends with the screen. */
export const useFollowingCopy = (campaignId: string, stored: Items, readOnly?: boolean) => {
  const [copy, setCopy, clearCopy] = useWorkingCopy(campaignId);
  // A screen that was closed ends only when it has slid away, and clears the copy of one that was opened since.
  useLayoutEffect(() => {
    if (!readOnly) setCopy(held => followStored(held, stored));
  }, [readOnly, setCopy, stored, copy]);
  useEffect(() => (readOnly ? undefined : clearCopy), [readOnly, clearCopy]);
  return [copy, setCopy] as const;
};
