import { USERS_GUIDES } from '../../core/paths';
import { useUserId } from '../../core/store';
import { syncDb } from '../../data/app';
import { SOURCE } from '../../data/db/vocabulary';
import type { GuideKey } from './keys';

/** When a user first reached the last page of each guide, in milliseconds. */
type FinishedGuides = { [Key in GuideKey]?: number };

export const dbUsersGuides = syncDb.ref<Record<string, FinishedGuides>>(USERS_GUIDES, {
  source: SOURCE.SERVER,
});

/** This device's copy, where a guide counts at once that was finished without a connection. */
export const useUserGuides = () => {
  const userId = useUserId();
  const guides = userId && dbUsersGuides.child(userId);
  // Brings into the copy what other devices have finished.
  syncDb.useRefRemote(guides);
  return syncDb.useRefLocal(guides);
};
