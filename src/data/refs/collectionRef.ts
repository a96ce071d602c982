/*
 * Builds the reference to one collection, whose reads go to the local rows or to the cloud, as
 * mode and options decide. What the cloud answers is mirrored into the local rows, and full loads
 * and ordinary listeners are then served from there. A mark of the last save, kept by path, limits
 * the next load to what came after it; it moves only after the mirroring has succeeded, since
 * otherwise changes could be skipped for good. Single writes go to document references and query
 * builders to new queries.
 */
import { internalError } from '../../core/errors';
import { getCollectionName, sanitizePath, validateWildcardRemoteRead } from '../db/paths';
import { type QueryObj, queryObj } from '../db/queryObj';
import { META_FIELDS, OP, REF_TYPE, type ReadOptions } from '../db/vocabulary';
import { dbManager } from '../local/tableRegistry';
import type { OnError, Release } from '../local/types';
import { getDecisions, mirror } from './cloudWrites';
import type { OnDelivery } from './confirmed';
import type { Creators } from './creators';
import { isLocal } from './decide';
import { followDoc } from './followDoc';
import { onIncrementalLoad } from './incrementalLoad';
import { createListen } from './listen';
import {
  getChangedAndDeleted,
  getChangedAndDeletedFromChanges,
  getLastSavedAt,
  NOTHING_SAVED,
} from './patches';
import { onQuerySync } from './querySync';
import { remoteAdapter } from './remoteAdapter';
import type {
  CollectionBatch,
  CollectionRef,
  LoadedChange,
  OnDocs,
  OnDocsList,
  PrepareData,
  SyncOnlyOptions,
} from './types';

export const createCollectionRef = (
  creators: Creators,
  givenPath: string,
  onPrepareData?: PrepareData,
): CollectionRef => {
  const { localDb, dbMode } = creators;
  const path = sanitizePath(givenPath);
  // Documents made here carry the collection's onPrepareData, so writes through the collection and
  // through its batch prepare data alike.
  const doc = (id?: string) => creators.doc(path, id, onPrepareData);

  const getLastSync = () => dbManager.getLatestCollectionSync(localDb.db, path);
  const updateLastSync = (savedAt: Date) => dbManager.registerLatestCollectionSync(localDb.db, path, savedAt);

  /** What was saved since the last time, deletions among it; the first time everything that is not deleted. */
  const getRemoteQuery = (lastSync: Date | undefined) =>
    lastSync
      ? queryObj(path).orderBy(META_FIELDS.SAVED_AT).startAfter(lastSync)
      : queryObj(path).where(META_FIELDS.DELETED, OP.EQUAL, false);

  // Gives plain requests the shape of runQuery's answer. They count as complete and as coming from
  // the server, so they can move the mark.
  const runPlainQuery = async (query: QueryObj) => {
    const docs = await remoteAdapter.runPlainQuery(query);
    return { docs, metadata: { fromCache: false }, isComplete: true };
  };

  const getRemote = async ({ isPlain }: ReadOptions = {}) => {
    validateWildcardRemoteRead(path);
    const lastSync = await getLastSync();
    const query = getRemoteQuery(lastSync);
    // Taken before the query is sent. If it is 4 and an own write is decided as number 5
    // meanwhile, mirror leaves that document out, because the answer may show it as it was before.
    const asked = getDecisions();
    try {
      const { docs, metadata, isComplete } = await (isPlain ? runPlainQuery : remoteAdapter.runQuery)(query);
      // An answer from the client's cache is neither stored nor allowed to move the mark, as it
      // says nothing about what the server holds now.
      if (!metadata.fromCache) {
        await mirror(localDb, path, getChangedAndDeleted(docs), asked);
        // A first load that finds nothing still sets a mark, so that the next one asks only for
        // what was saved later. An incomplete answer sets none, and the next load starts from the
        // same point again.
        const isEmpty = !lastSync && !docs.length;
        const savedAt = isComplete && (isEmpty ? NOTHING_SAVED : getLastSavedAt(docs));
        if (savedAt) await updateLastSync(savedAt);
      }
    } catch (error) {
      internalError(error, 'collectionCreator getCollection');
    }
    // Reached after a failure too: the caller then gets the rows as they stand.
    return localDb.getAll(path);
  };

  const getRemoteList = async (ids: string[]) => {
    validateWildcardRemoteRead(path);
    const asked = getDecisions();
    try {
      const { docs, metadatasMap } = await remoteAdapter.getCollectionList(path, ids);
      // An id without metadata counts as unconfirmed, and so does one answered from the cache.
      const isConfirmed = (id: string) => metadatasMap[id]?.fromCache === false;
      if (ids.some(isConfirmed)) {
        const found = docs.filter(each => each !== undefined);
        const { changed, deleted } = getChangedAndDeleted(found.filter(({ key }) => isConfirmed(key)));
        // Relies on docs standing in the order of ids. For ids a and b with docs [A, undefined],
        // both confirmed, b is missing on the server and its row is deleted. Without confirmation
        // a gap proves nothing, and the row stays.
        const missing = ids.filter((id, at) => !docs[at] && isConfirmed(id));
        await mirror(localDb, path, { changed, deleted: [...deleted, ...missing] }, asked);
        // One confirmed id is enough to answer with the cloud's list. When none is confirmed, or
        // something fails, the local rows answer instead.
        return docs;
      }
    } catch (error) {
      internalError(error, 'collectionCreator getCollectionList');
    }
    return localDb.bulkGet(path, ids);
  };

  const listenRemote = (
    { syncOnly }: Partial<SyncOnlyOptions>,
    onNext: OnDocs | ((docs: null, changes: LoadedChange[]) => void),
    onError?: OnError,
  ): Release => {
    validateWildcardRemoteRead(path);
    // Ordinary listeners hear from the local rows alone, which change when deliver mirrors into
    // them. With syncOnly there is no local listener, and deliver passes on the changes itself.
    const releaseLocal = syncOnly ? undefined : localDb.listenerAll(path, onNext as OnDocs);
    let releaseRemote: Release | undefined;
    let isReleased = false;

    const deliver: OnDelivery = async ({ docs, changes, isComplete }) => {
      try {
        // No earlier decision number is passed, so the current one applies: only documents with
        // own writes still under way are left out.
        await mirror(localDb, path, getChangedAndDeletedFromChanges(changes));
        const savedAt = isComplete && getLastSavedAt(docs);
        if (savedAt) await updateLastSync(savedAt);
      } catch (error) {
        internalError(error, 'collectionCreator onSnapshotCollection');
        // Thrown on after it is reported, so that the delivery fails as a whole: the mark has not
        // moved past it, and a syncOnly listener is not told.
        throw error;
      }
      if (syncOnly) (onNext as (docs: null, changes: LoadedChange[]) => void)(null, changes);
    };
    getLastSync()
      .then(lastSync => {
        // The release may come while the mark is still being read; without this check a remote
        // listener would start that nobody could end.
        if (isReleased) return;
        releaseRemote = remoteAdapter.onQuerySnapshot(getRemoteQuery(lastSync), deliver, onError);
      })
      .catch(error => onError?.(error));
    return () => {
      isReleased = true;
      releaseLocal?.();
      releaseRemote?.();
    };
  };

  const listenRemoteList = (ids: string[], onNext: OnDocsList, onError?: OnError): Release => {
    validateWildcardRemoteRead(path);
    // The rows are what onNext hears of. Following each document in the cloud serves to keep them
    // current, and passes on only errors.
    const releases = [
      localDb.bulkListeners(path, ids, onNext),
      ...ids.map(id => followDoc(localDb, path, id, onError)),
    ];
    return () => {
      for (const release of releases) release();
    };
  };

  /** The builders of a query, each on one of its own. */
  const startQuery = () => creators.query(path, undefined, onPrepareData);

  const batch = (): CollectionBatch => {
    // All builders fill one shared batch, so a single commit covers them. Each resolves its id
    // within this collection first.
    const all = creators.batch();
    return {
      create: (id, data, options) => all.create(doc(id), data, options),
      set: (id, data, options) => all.set(doc(id), data, options),
      update: (id, data) => all.update(doc(id), data),
      archive: (id, data) => all.archive(doc(id), data),
      unarchive: (id, data) => all.unarchive(doc(id), data),
      delete: (id, data) => all.delete(doc(id), data),
      commit: all.commit,
    };
  };

  return {
    type: REF_TYPE.COLLECTION,
    path,
    id: getCollectionName(path),
    onPrepareData,
    toString: () => path,
    // Only the paths are compared; references with different onPrepareData count as equal.
    isEqual: other => sanitizePath(other?.path) === path,
    clone: () => creators.collection(path),
    doc,
    batch,

    get: async options => (isLocal(dbMode, options) ? localDb.getAll(path) : getRemote(options)),
    getList: async (ids, options) =>
      isLocal(dbMode, options) ? localDb.bulkGet(path, ids) : getRemoteList(ids),
    localIds: () => localDb.getAllIds(path),
    localCount: () => localDb.countAll(path),

    add: (data, options) => doc().create(data, options),
    create: (id, data, options) => doc(id).create(data, options),
    set: (id, data, options) => doc(id).set(data, options),
    update: (id, data, options) => doc(id).update(data, options),
    archive: (id, data, options) => doc(id).archive(data, options),
    unarchive: (id, data, options) => doc(id).unarchive(data, options),
    delete: (id, data, options) => doc(id).delete(data, options),

    onSnapshot: createListen((options: ReadOptions, onNext: OnDocs, onError) =>
      isLocal(dbMode, options) ? localDb.listenerAll(path, onNext) : listenRemote(options, onNext, onError),
    ) as CollectionRef['onSnapshot'],
    onSnapshotList: (ids: string[], ...args: unknown[]) => {
      // Made anew for each call because the listener is bound to the given ids. The remaining
      // arguments take the same forms as in onSnapshot.
      const listen = createListen((options: ReadOptions, onNext: OnDocsList, onError) =>
        isLocal(dbMode, options)
          ? localDb.bulkListeners(path, ids, onNext)
          : listenRemoteList(ids, onNext, onError),
      );
      return listen(...(args as Parameters<typeof listen>));
    },
    onSnapshotLocalCount: onCount => localDb.listenerAllCount(path, onCount),
    onSnapshotNative: (conditions, onRows, onError) =>
      localDb.queryNativeListener(path, conditions, onRows, onError),

    onLoad: createListen((options, onChange, onError) =>
      onIncrementalLoad({
        localDb,
        query: queryObj(path),
        getLastSync,
        updateLastSync,
        options,
        onChange,
        onError,
      }),
    ),
    onQuerySync: (query, onChange, onError) =>
      onQuerySync(creators.collection(path), query, onChange, onError),

    where: (...args) => startQuery().where(...args),
    orderBy: (...args) => startQuery().orderBy(...args),
    startAt: (...args) => startQuery().startAt(...args),
    startAfter: (...args) => startQuery().startAfter(...args),
    endAt: (...args) => startQuery().endAt(...args),
    endBefore: (...args) => startQuery().endBefore(...args),
    limit: count => startQuery().limit(count),
    limitToLast: count => startQuery().limitToLast(count),
  };
};
