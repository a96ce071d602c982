/** New messages on their way into the local database: an open chat shows them without waiting for it. */
import type { LocalMessage } from '../../data/app/records';
import type { Doc, DocChange } from '../../data/db/doc';
import { CHANGE, SYNC_STATUS } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';

interface Follower {
  campaignId: string;
  onChanges: (changes: DocChange<LocalMessage>[]) => void;
}
const followers = new Set<Follower>();

const tell = (type: typeof CHANGE.ADDED | typeof CHANGE.REMOVED, message: LocalMessage) => {
  const change: DocChange<Doc & LocalMessage> = {
    type,
    data: { ...message, isUnderway: true, _syncStatus: SYNC_STATUS.created },
  };
  for (const { campaignId, onChanges } of followers) {
    if (campaignId === message.campaignId) onChanges([change]);
  }
};

/** Each message is added before it is stored, and removed again only if that fails. */
export const followUnderway = (campaignId: string, onChanges: Follower['onChanges']): Release => {
  const follower = { campaignId, onChanges };
  followers.add(follower);
  return () => void followers.delete(follower);
};

export const showWhile = async (message: LocalMessage, storing: Promise<void>) => {
  tell(CHANGE.ADDED, message);
  try {
    await storing;
  } catch (error) {
    tell(CHANGE.REMOVED, message);
    throw error;
  }
};

/** Of one that was given up: an open chat follows only what has changed since it was opened. */
export const tellRemoved = (message: LocalMessage) => tell(CHANGE.REMOVED, message);
