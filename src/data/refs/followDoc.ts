import { catchInternalError } from '../../core/errors';
import { createQueue } from '../../core/queue';
import type { LocalDb, OnError } from '../local/types';
import { mirror, updateLocalDocFromCache } from './cloudWrites';
import { getChangedAndDeleted } from './patches';
import { remoteAdapter } from './remoteAdapter';

/**
 * Keeps the row of one document in step with the cloud. A missing document has no row, nor has one marked deleted.
 * `onStored` is called after each answer.
 */
export const followDoc = (
  localDb: LocalDb,
  colPath: string,
  id: string,
  onError?: OnError,
  onStored?: () => void,
) => {
  const inTurn = createQueue();
  return remoteAdapter.onSnapshotDoc(
    colPath,
    id,
    ({ data, fromCache }) => {
      const store = async () => {
        try {
          if (fromCache) await updateLocalDocFromCache(localDb, [{ colPath, id }], 'onSnapshot');
          else {
            const changes = data ? getChangedAndDeleted([data]) : { changed: [], deleted: [id] };
            await mirror(localDb, colPath, changes);
          }
        } finally {
          onStored?.();
        }
      };
      inTurn(store).catch(catchInternalError(`docCreator onSnapshotDoc ${colPath}/${id}`));
    },
    onError,
  );
};
