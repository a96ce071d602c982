/** Live reads of the row store. Each returns the function that ends it. */
import { catchInternalError } from '../../core/errors';
import type { Doc } from '../db/doc';
import { sanitizePath } from '../db/paths';
import type { QueryObj } from '../db/queryObj';
import { isSameList } from './cacheListener';
import type { Condition } from './conditions';
import type { Found } from './query';
import { findNative, queryNativeCount } from './reads';
import type { DatabaseHandle, OnCount, OnDoc, OnError, OnRows, Release } from './types';

export const listener = (db: DatabaseHandle, path: string, id: string, onDoc: OnDoc) =>
  db.cacheListener.addDocsListener(sanitizePath(path), [id], ([doc]) => onDoc(doc));
export const bulkListeners = (
  db: DatabaseHandle,
  path: string,
  ids: string[],
  onDocs: (docs: (Doc | undefined)[]) => void,
) => db.cacheListener.addDocsListener(sanitizePath(path), ids, onDocs);
export const listenerAll = (db: DatabaseHandle, path: string, onRows: OnRows) =>
  db.cacheListener.addListener(sanitizePath(path), undefined, onRows);
export const queryListener = (db: DatabaseHandle, query: QueryObj, onRows: OnRows) =>
  db.cacheListener.addListener(sanitizePath(query.getPath()), query, onRows);
export const listenerAllCount = (db: DatabaseHandle, path: string, onCount: OnCount) =>
  db.cacheCountListener.addListener(sanitizePath(path), undefined, onCount);
export const queryCountListener = (db: DatabaseHandle, query: QueryObj, onCount: OnCount) =>
  db.cacheCountListener.addListener(sanitizePath(query.getPath()), query, onCount);

const ignore = () => undefined;

/** Their rows fill a screen, and many writes may follow one another: nobody sees more than a few drawings in a second. */
const NATIVE_PAUSE = 200;

/** Reports again when a row enters or leaves, or when its fields change; a new sync status alone is no news. */
export const queryNativeListener = (
  db: DatabaseHandle,
  path: string,
  conditions: Condition[] | undefined,
  onRows: (rows: Doc[]) => void,
  onError: OnError = ignore,
): Release =>
  db.feeds.follow<Found[]>({
    path: sanitizePath(path),
    read: last => findNative(db, path, conditions, last),
    isSame: isSameList,
    empty: [],
    pause: NATIVE_PAUSE,
    report: found => onRows(found.map(({ doc }) => doc)),
    onError,
  });

export const queryNativeCountListener = (
  db: DatabaseHandle,
  path: string,
  conditions: Condition[] | undefined,
  onCount: OnCount,
  onError: OnError = ignore,
): Release =>
  db.feeds.follow<number>({
    path: sanitizePath(path),
    read: () => queryNativeCount(db, path, conditions),
    isSame: Object.is,
    empty: 0,
    report: count => onCount(count),
    onError,
  });

/** Called after each write to any collection. */
export const onChange = (db: DatabaseHandle, callback: () => void): Release => {
  db.getInstance().catch(catchInternalError('databaseApi onChange'));
  return db.feeds.watch(callback, callback);
};

/** Called whenever the database was emptied, by a logout in this tab or another. */
export const onReset = (db: DatabaseHandle, callback: () => void): Release =>
  db.feeds.watch(() => undefined, callback);
