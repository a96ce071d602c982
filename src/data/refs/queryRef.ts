/*
 * Builds a query reference that answers from the local rows, from the server, or from both. A
 * remote read or listener mirrors the server's documents into the rows and reads again those that
 * dropped out of the result. The listener hands its caller nothing from the server directly: the
 * local listener calls onNext once the rows have changed. A one-time read returns the server's
 * documents, and the rows when there is no server answer.
 */
import { internalError } from '../../core/errors';
import { sanitizePath, validateWildcardRemoteRead } from '../db/paths';
import { createBuilders, type QueryParts, queryObj } from '../db/queryObj';
import { META_FIELDS, OP, REF_TYPE } from '../db/vocabulary';
import { dbManager } from '../local/tableRegistry';
import type { OnError, Release } from '../local/types';
import { getDecisions, mirror, updateLocalDocFromCache } from './cloudWrites';
import type { OnDelivery } from './confirmed';
import type { Creators } from './creators';
import { isLocal } from './decide';
import { onIncrementalLoad } from './incrementalLoad';
import { createListen } from './listen';
import { isGone } from './patches';
import { remoteAdapter } from './remoteAdapter';
import type { DocRecord, LoadOptions, OnDocs, OnLoaded, PrepareData, QueryRef } from './types';

export const createQueryRef = (
  creators: Creators,
  givenPath: string,
  parts?: Partial<QueryParts>,
  onPrepareData?: PrepareData,
): QueryRef => {
  const { localDb, dbMode } = creators;
  const path = sanitizePath(givenPath);
  const query = queryObj(path, parts);

  // Equality with false means a document leaves the result once it is marked deleted, so a
  // deletion shows up here as an absence.
  const getRemoteQuery = () => query.where(META_FIELDS.DELETED, OP.EQUAL, false);
  const readAgain = (ids: string[], context: string) =>
    updateLocalDocFromCache(
      localDb,
      ids.map(id => ({ colPath: path, id })),
      'query',
      error => internalError(error, `${context} getDocFromCache`),
    );

  /**
   * A document that is no longer found may be deleted, or only be another one now: its row takes what it is. Also for
   * those found by an earlier run, unless the query shows just a part of what it could find.
   */
  const updateThoseThatLeft = async (docs: DocRecord[], left: string[], context: string) => {
    const keepsIds = !query.isPaginated() && !query.toJSON().isCollectionGroup;
    const ids = docs.map(({ key }) => key);
    const found = new Set(ids);
    // With a, b and c registered and an answer of b, c and d, only a is read again, and b, c and d
    // are registered. Without registered ids, only those in `left` can count as gone.
    const before = keepsIds ? ((await dbManager.getQueryIds(localDb.db, query)) ?? []) : [];
    const gone = new Set([...left, ...before].filter(id => !found.has(id)));
    if (gone.size) await readAgain([...gone], context);
    // Comes after the reading: if that rejects, the earlier ids stay registered and the next
    // answer finds the same ones gone.
    if (keepsIds) await dbManager.registerQueryIds(localDb.db, query, ids);
  };

  const getRemote = async () => {
    validateWildcardRemoteRead(path);
    const context = 'queryCreator getQuery';
    // Taken before the question is asked, so that mirror gets the state from then and not from
    // when the answer arrives.
    const asked = getDecisions();
    try {
      const { docs, metadata } = await remoteAdapter.runQuery(getRemoteQuery());
      // An answer from the client's cache leaves rows and registered ids alone. Like a failure, it
      // ends in the local query below, so a lost connection does not reject the read; a path that
      // fails validation still does.
      if (!metadata.fromCache) {
        await mirror(localDb, path, { changed: docs, deleted: [] }, asked);
        await updateThoseThatLeft(docs, [], context);
        return docs;
      }
    } catch (error) {
      internalError(error, context);
    }
    return localDb.query(query);
  };

  const listenRemote = (onNext: OnDocs, onError?: OnError): Release => {
    validateWildcardRemoteRead(path);
    const context = 'queryCreator onSnapshotQuery';
    const deliver: OnDelivery = async ({ docs, changes }) => {
      const left = changes.filter(isGone).map(({ data }) => data.key);
      const changed = changes.filter(change => !isGone(change)).map(({ data }) => data);
      try {
        // Takes all documents of the result, not just the changed ones: unchanged ones would
        // otherwise count as gone.
        await updateThoseThatLeft(docs, left, context);
        await mirror(localDb, path, { changed, deleted: [] });
      } catch (error) {
        internalError(error, context);
        // Thrown on after logging, so that whoever called deliver learns that the rows did not
        // take the delivery.
        throw error;
      }
    };
    const releaseLocal = localDb.queryListener(query, onNext);
    const releaseRemote = remoteAdapter.onQuerySnapshot(getRemoteQuery(), deliver, onError);
    return () => {
      releaseLocal();
      releaseRemote();
    };
  };

  const listen = createListen((options, onNext: OnDocs, onError) =>
    isLocal(dbMode, options) ? localDb.queryListener(query, onNext) : listenRemote(onNext, onError),
  );

  // The date of the last sync is kept per query in the local database, so a later load can start
  // from it. Paginated queries do not come here: onLoad gives them the plain listener.
  const load = (options: LoadOptions, onChange: OnLoaded, onError?: OnError) =>
    onIncrementalLoad({
      localDb,
      query,
      getLastSync: () => dbManager.getLatestQuerySync(localDb.db, query),
      updateLastSync: savedAt => dbManager.registerLatestQuerySync(localDb.db, query, savedAt),
      options,
      onChange,
      onError,
    });

  const make = (changed?: Partial<QueryParts>) => creators.query(path, changed, onPrepareData);

  // Order matters: builders replace members of the same name from the plain query, so that
  // chaining yields a full reference again, with the same path and onPrepareData.
  return {
    ...query,
    ...createBuilders(parts ?? {}, make),
    type: REF_TYPE.QUERY,
    clone: () => make(query.toJSON()),
    get: async options => (isLocal(dbMode, options) ? localDb.query(query) : getRemote()),
    localIds: () => localDb.queryIds(query),
    localCount: () => localDb.queryCount(query),
    onSnapshot: listen,
    onSnapshotLocalCount: onCount => localDb.queryCountListener(query, onCount),
    onLoad: createListen((options, onChange, onError) =>
      query.isPaginated() ? listen(onChange, onError) : load(options, onChange, onError),
    ),
    doc: id => creators.doc(path, id, onPrepareData),
  };
};
