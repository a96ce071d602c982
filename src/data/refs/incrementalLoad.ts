/**
 * Keeps local rows in step with a query of the cloud across starts of the app. Each load remembers the newest `_savedAt`
 * that it has stored; the next one asks only for what the server saved after it.
 */
import { internalError } from '../../core/errors';
import { validateWildcardRemoteRead } from '../db/paths';
import type { QueryObj } from '../db/queryObj';
import { CHANGE, DIRECTION, META_FIELDS, OP, TYPE } from '../db/vocabulary';
import type { BatchOperation, LocalDb, OnError, Release } from '../local/types';
import { mirror, storeFromCloud } from './cloudWrites';
import type { OnDelivery } from './confirmed';
import { registerLoading } from './loadingRegistry';
import { getLastSavedAt, isGone, NOTHING_SAVED } from './patches';
import { remoteAdapter } from './remoteAdapter';
import type { DocRecord, LoadedChange, LoadOptions, OnLoaded } from './types';

const { DELETED, SAVED_AT, VERSION } = META_FIELDS;
const PAGE_SIZE = 500;

interface Load {
  localDb: LocalDb;
  query: QueryObj;
  getLastSync(): Promise<Date | undefined>;
  updateLastSync(savedAt: Date): Promise<void>;
  options: LoadOptions;
  onChange?: OnLoaded;
  onError?: OnError;
}

const withVersion = (query: QueryObj, version = 0) =>
  version > 0 ? query.where(VERSION, OP.EQUAL, version) : query;

export const getInitialQuery = (query: QueryObj, version?: number) =>
  withVersion(query, version).where(DELETED, OP.EQUAL, false);

export const onIncrementalLoad = (load: Load): Release => {
  const { localDb, query, getLastSync, updateLastSync, options, onChange, onError } = load;
  const path = query.getPath();
  validateWildcardRemoteRead(path);
  const endLoading = registerLoading(query.hashCode());
  let releaseRemote: Release | undefined;
  let isReleased = false;

  const store = async (docs: DocRecord[]) => {
    if (isReleased) throw new Error('The load was released');
    await mirror(localDb, path, { changed: docs, deleted: [] });
  };

  /** With the point from which to go on, which is taken first: what changes during the reading comes again. */
  const readInitialDocs = async () => {
    const { limitToLast, version } = options;
    if (limitToLast) {
      const newest = query.orderBy(SAVED_AT).limitToLast(limitToLast);
      const { docs, metadata, isComplete } = await remoteAdapter.runQuery(newest);
      if (metadata.fromCache || !isComplete) throw new Error('Not everything is known from the server');
      const kept = docs.filter(doc => !doc[DELETED]);
      await store(kept);
      return { docs: kept, savedAt: getLastSavedAt(docs) };
    }
    const initial = getInitialQuery(query, version);
    const last = initial.orderBy(SAVED_AT, DIRECTION.DESCENDING).limit(1);
    const newest = await remoteAdapter.runQueryREST(last);
    // The live query brings what comes meanwhile.
    if (!newest.length) return { docs: newest, savedAt: NOTHING_SAVED };
    const savedAt = getLastSavedAt(newest);
    return { docs: await remoteAdapter.runQueryREST(initial, PAGE_SIZE, store), savedAt };
  };

  /** Ends with that point; without one the live query has to bring everything. */
  const loadInitialDocs = async () => {
    const { docs, savedAt } = await readInitialDocs().catch((error: unknown) => {
      if (!isReleased) internalError(error, `onIncrementalLoad getInitialDocs ${query.toString()}`);
      return { docs: [], savedAt: undefined };
    });
    if (isReleased) return undefined;
    // Only now: a load that ended between two pages starts anew.
    if (savedAt) await updateLastSync(savedAt);
    onChange?.(docs.map(data => ({ type: CHANGE.ADDED, data })));
    return savedAt;
  };

  const deliver: OnDelivery = async ({ docs, changes, isComplete }) => {
    const rows = await localDb.bulkGet(
      path,
      changes.map(({ data }) => data.key),
    );
    if (isReleased) return; // after a release the rows may be another user's
    const known: LoadedChange[] = [];
    const operations: BatchOperation[] = [];
    for (const [at, change] of changes.entries()) {
      const { data } = change;
      const gone = isGone(change);
      if (gone && !rows[at]) continue;
      known.push({ type: gone ? CHANGE.REMOVED : rows[at] ? CHANGE.MODIFIED : CHANGE.ADDED, data });
      operations.push({ ref: { colPath: path, id: data.key }, type: gone ? TYPE.DELETE : TYPE.SET, data });
    }
    try {
      await storeFromCloud(localDb, operations);
      const savedAt = isComplete && getLastSavedAt(docs);
      if (savedAt) await updateLastSync(savedAt);
    } catch (error) {
      internalError(error, 'onIncrementalLoad onIncrementalLoad updateLastSync');
      throw error;
    }
    endLoading();
    if (!isReleased) onChange?.(known);
  };

  const start = async () => {
    const lastSync = (await getLastSync()) ?? (isReleased ? undefined : await loadInitialDocs());
    if (isReleased) return;
    // Without a condition on `_deleted`, so that deletions arrive.
    const all = withVersion(query, options.version);
    const live = lastSync ? all.orderBy(SAVED_AT).startAfter(lastSync) : all;
    releaseRemote = remoteAdapter.onQuerySnapshot(live, deliver, onError);
  };
  start().catch(error => onError?.(error));

  return () => {
    isReleased = true;
    endLoading();
    releaseRemote?.();
  };
};
