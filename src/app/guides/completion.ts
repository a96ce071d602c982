import { USERS_GUIDES } from '../../core/paths';
import { useUserId } from '../../core/store';
import { syncDb } from '../../data/app';
import { SOURCE } from '../../data/db/vocabulary';
import type { RealtimeRef } from '../../data/refs/types';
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

/** The first time counts, of which this device may not have heard. Without a connection it is sent later. */
export const finishGuide = (guides: RealtimeRef<FinishedGuides>, guide: GuideKey) =>
  guides.child(guide).set(Date.now(), { onlyFirst: true });
