import { catchInternalError } from '../../core/errors';
import { createQueue } from '../../core/queue';
import { META_FIELDS } from '../db/vocabulary';
import { dbManager } from '../local/tableRegistry';
import type { LocalDb, OnError } from '../local/types';
import { mirror, updateLocalDocFromCache } from './cloudWrites';
import { getChangedAndDeleted } from './patches';
import { remoteAdapter } from './remoteAdapter';

const { SAVED_AT } = META_FIELDS;

/**
 * Keeps the row of one document in step with the cloud. A missing document has no row, nor has one marked deleted.
 * `onStored` is called after each answer of the server: without a connection the client knows only what it has seen.
 */
export const followDoc = (
  localDb: LocalDb,
  colPath: string,
  id: string,
  onError?: OnError,
  onStored?: () => void,
) => {
  const inTurn = createQueue();
  /** The client lacks what was loaded past it, deletions too, and may take for missing what it has asked for too early. */
  const isOvertaken = async (savedAt: unknown) => {
    const row = await localDb.get(colPath, id);
    const loaded = row ? row[SAVED_AT] : await dbManager.getLatestCollectionSync(localDb.db, colPath);
    return Number(loaded ?? 0) > Number(savedAt ?? 0);
  };
  return remoteAdapter.onSnapshotDoc(
    colPath,
    id,
    ({ data, fromCache, hasPendingWrites }) => {
      const store = async () => {
        if (fromCache) {
          // An own write that an earlier run has left is in the row, and its time is only this device's.
          if (await isOvertaken(hasPendingWrites ? undefined : data?.[SAVED_AT])) return;
          return updateLocalDocFromCache(localDb, [{ colPath, id }], 'onSnapshot');
        }
        try {
          await mirror(
            localDb,
            colPath,
            data ? getChangedAndDeleted([data]) : { changed: [], deleted: [id] },
          );
        } finally {
          onStored?.();
        }
      };
      inTurn(store).catch(catchInternalError(`docCreator onSnapshotDoc ${colPath}/${id}`));
    },
    onError,
  );
};
