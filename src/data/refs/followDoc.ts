import { catchInternalError } from '../../core/errors';
import { createQueue } from '../../core/queue';
import type { LocalDb, OnError } from '../local/types';
import { mirror, updateLocalDocFromCache } from './cloudWrites';
import { getChangedAndDeleted } from './patches';
import { remoteAdapter } from './remoteAdapter';

/** Keeps the row of one document in step with the cloud. A missing document has no row, nor has one marked deleted. */
export const followDoc = (localDb: LocalDb, colPath: string, id: string, onError?: OnError) => {
  const inTurn = createQueue();
  return remoteAdapter.onSnapshotDoc(
    colPath,
    id,
    ({ data, fromCache }) => {
      const store = () =>
        fromCache
          ? updateLocalDocFromCache(localDb, [{ colPath, id }], 'onSnapshot')
          : mirror(localDb, colPath, data ? getChangedAndDeleted([data]) : { changed: [], deleted: [id] });
      inTurn(store).catch(catchInternalError(`docCreator onSnapshotDoc ${colPath}/${id}`));
    },
    onError,
  );
};
