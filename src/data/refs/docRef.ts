/*
 * Reads, writes and follows one document, by its local row or through the cloud as the mode and
 * the options decide. A read returns the local row in both cases: a cloud read first mirrors the
 * server's answer into the row. Each write prepares its data, then passes through one function
 * that picks the local or the cloud way. A cloud listen joins two listeners: one brings the
 * server's answers into the row, the other hands the row to the caller.
 */
import { getDataFromSnapshot } from '../../core/cloud/data';
import { internalError } from '../../core/errors';
import type { DocData } from '../db/doc';
import { generateId } from '../db/generateId';
import { sanitizePath, validateWildcardRemoteRead, validateWildcardWrite } from '../db/paths';
import { MODE, REF_TYPE, SYNC_STATUS, TYPE, type WriteType } from '../db/vocabulary';
import type { OnError, Release } from '../local/types';
import { getDecisions, mirror, writeToCloud } from './cloudWrites';
import type { Creators } from './creators';
import { getOpDbMode, isLocal } from './decide';
import { followDoc } from './followDoc';
import { createListen } from './listen';
import {
  getArchiveData,
  getChangedAndDeleted,
  getDeleteData,
  getUnarchiveData,
  prepareCreateData,
  prepareSetData,
  prepareUpdateData,
} from './patches';
import { remoteAdapter } from './remoteAdapter';
import type { DocRecord, DocRef, OnDocument, PrepareData, WriteOptions } from './types';

const CONTEXTS: Record<WriteType, string> = {
  SET: 'docCreator setDoc',
  UPDATE: 'docCreator updateDoc',
  DELETE: 'docCreator deleteDoc updateDoc',
};

export const createDocRef = (
  { localDb, dbMode, collection, doc }: Creators,
  givenPath: string,
  id = generateId(),
  onPrepareData?: PrepareData,
): DocRef => {
  const colPath = sanitizePath(givenPath);
  const path = `${colPath}/${id}`;
  const getRow = () => localDb.get(colPath, id);

  /** The row of a missing document goes, and that of one marked deleted. */
  const store = (data: DocRecord | undefined, asked: number) =>
    mirror(localDb, colPath, data ? getChangedAndDeleted([data]) : { changed: [], deleted: [id] }, asked);

  const readRemote = async () => {
    validateWildcardRemoteRead(colPath);
    // Taken before the request, so that the mirror learns what had been decided when the question
    // was asked and not when the answer came.
    const asked = getDecisions();
    try {
      const snapshot = await remoteAdapter.getDoc(colPath, id);
      // An answer from the client's cache is not stored: without a connection a document may
      // merely seem missing, and its row would be deleted.
      if (!snapshot.metadata.fromCache) await store(getDataFromSnapshot(snapshot) ?? undefined, asked);
    } catch (error) {
      // A failed read is reported but does not reject: the caller gets the row as it stands, or
      // none.
      internalError(error, `docCreator getDoc ${path}`);
    }
    return getRow();
  };

  /** Only rows that wait to be sent have a status other than "synced" or the store's own. */
  const writeLocal = async (type: WriteType, data: DocData, isSync: boolean) => {
    if (type === TYPE.UPDATE)
      return localDb.update(colPath, id, data, isSync ? SYNC_STATUS.updated : undefined);
    if (type === TYPE.DELETE) return isSync ? localDb.del(colPath, id) : localDb.delPermanently(colPath, id);
    if (!isSync) return localDb.set(colPath, id, data);
    // Has to be read before the set, after which there is a row in either case. A first set that
    // waits for sending is thus marked created, a second one updated.
    const status = (await getRow()) ? SYNC_STATUS.updated : SYNC_STATUS.created;
    return localDb.set(colPath, id, data, status);
  };

  const writeRemote = async (type: WriteType, data: DocData, options?: WriteOptions) => {
    // The row is read before the delete, since it may be gone afterwards: the caller gets the
    // document as it last was. Other writes return the row as it is after the write.
    const removed = type === TYPE.DELETE ? await getRow() : undefined;
    await writeToCloud(localDb, [{ ref: { colPath, id }, type, data, options }], type, CONTEXTS[type]);
    return removed ?? getRow();
  };

  const write = async (type: WriteType, data: DocData, options?: WriteOptions) => {
    validateWildcardWrite(colPath);
    // The mode in the options wins over that of the reference: with OFFLINE_ONLY there, a
    // reference that is OFFLINE_FIRST changes the row alone.
    const mode = getOpDbMode(dbMode, options);
    return mode === MODE.OFFLINE_ONLY || mode === MODE.OFFLINE_SYNC
      ? writeLocal(type, data, mode === MODE.OFFLINE_SYNC)
      : writeRemote(type, data, options);
  };

  const listenRemote = (onNext: OnDocument, onError?: OnError): Release => {
    validateWildcardRemoteRead(colPath);
    // What this device does not hold is missing only when the cloud has said so.
    let isKnown = false;
    const listen = () =>
      localDb.listener(colPath, id, row => {
        // A missing row is held back until a row has been seen or the server has answered. After
        // that it is passed on, as it then tells of a deletion.
        isKnown ||= !!row;
        if (isKnown) onNext(row);
      });
    let releaseLocal: Release | undefined = listen();
    const releaseRemote = followDoc(localDb, colPath, id, onError, () => {
      // Matters for the first answer of the server only if no row has come by then, and not after
      // a release.
      if (isKnown || !releaseLocal) return;
      // Must be set before listening anew, or the missing row would be held back once more. The
      // new listener is there to tell the caller of the row's present state, even if there is
      // none.
      isKnown = true;
      releaseLocal();
      releaseLocal = listen();
    });
    return () => {
      releaseLocal?.();
      // Keeps a late answer of the server from starting a local listener that nobody would
      // release.
      releaseLocal = undefined;
      releaseRemote();
    };
  };

  return {
    type: REF_TYPE.DOC,
    id,
    colPath,
    path,
    onPrepareData,
    toString: () => path,
    // Compares the cleaned paths alone; mode and preparation do not count.
    isEqual: other => sanitizePath(other?.path) === path,
    clone: () => doc(colPath, id),
    collection: name => collection(`${path}/${name}`),

    get: async options => (isLocal(dbMode, options) ? getRow() : readRemote()),
    // Preparation runs inside the async function, so an error it throws rejects the promise
    // instead of reaching the caller directly. The same holds for the writes below.
    create: async (data, options) => write(TYPE.SET, prepareCreateData(data, onPrepareData), options),
    set: async (data, options) => write(TYPE.SET, prepareSetData(data, onPrepareData), options),
    update: async (data, options) => write(TYPE.UPDATE, prepareUpdateData(data, onPrepareData), options),
    // Archiving and unarchiving are plain updates with prepared data, so they take the same way as
    // any other update.
    archive: async (data, options) => write(TYPE.UPDATE, getArchiveData(data, onPrepareData), options),
    unarchive: async (data, options) => write(TYPE.UPDATE, getUnarchiveData(data, onPrepareData), options),
    delete: async (data, options) => write(TYPE.DELETE, getDeleteData(data, onPrepareData), options),
    onSnapshot: createListen((options, onNext, onError) =>
      isLocal(dbMode, options) ? localDb.listener(colPath, id, onNext) : listenRemote(onNext, onError),
    ),
  };
};
