/*
 * Keeps the chosen ids and the one added last in a single state object, so that both change in the
 * same update.
 */
import { useState } from 'react';

/** Of users by their ids, the newest first. */
export const useSelection = () => {
  const [{ selected, lastAdded }, setSelection] = useState<{ selected: string[]; lastAdded?: string }>({
    selected: [],
  });
  // Choosing an id twice returns the same object, so neither the order nor `lastAdded` changes.
  const select = (userId: string) =>
    setSelection(last =>
      last.selected.includes(userId) ? last : { selected: [userId, ...last.selected], lastAdded: userId },
    );
  const toggle = (userId: string) =>
    selected.includes(userId)
      ? setSelection(last => ({ ...last, selected: last.selected.filter(other => other !== userId) }))
      : select(userId);
  return { selected, lastAdded, select, toggle };
};
