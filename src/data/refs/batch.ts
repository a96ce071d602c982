/*
 * Collects writes in memory and hands them over together on commit. Each builder resolves its
 * document, checks the path, prepares the data and appends one entry, so the list keeps the order
 * of the calls. Nothing is stored or sent before commit, which picks the target by mode: the local
 * rows alone, the local rows marked as updated, or the cloud.
 */
import { getColPathAndDocId, sanitizePath, validateWildcardWrite } from '../db/paths';
import { MODE, SYNC_STATUS, TYPE, type WriteType } from '../db/vocabulary';
import { writeToCloud } from './cloudWrites';
import type { Creators } from './creators';
import { getOpDbMode } from './decide';
import {
  getArchiveData,
  getDeleteData,
  getUnarchiveData,
  prepareCreateData,
  prepareSetData,
  prepareUpdateData,
} from './patches';
import type { RemoteWrite } from './remoteAdapter';
import type { Batch, DocRef, WriteOptions } from './types';

export const createBatch = ({ localDb, dbMode, doc, collection }: Creators): Batch => {
  const writes: RemoteWrite[] = [];

  const toDoc = (refOrPath: DocRef | string) => {
    // A given reference keeps its own onPrepareData, while one made from a path here gets none
    // passed. A path such as users/u1 is split into collection and id first.
    if (typeof refOrPath !== 'string') return refOrPath;
    const { colPath, id } = getColPathAndDocId(sanitizePath(refOrPath));
    return doc(colPath, id);
  };

  /** A refused document records nothing, and its data is not even prepared. */
  const createBuilder =
    (type: WriteType, prepare: typeof prepareSetData) =>
    (refOrPath: DocRef | string, data?: Parameters<typeof prepare>[0], options?: WriteOptions) => {
      const { colPath, id, onPrepareData } = toDoc(refOrPath);
      validateWildcardWrite(colPath);
      // The data is prepared when the builder is called, not at commit.
      writes.push({ ref: { colPath, id }, type, data: prepare(data, onPrepareData), options });
    };
  const create = createBuilder(TYPE.SET, prepareCreateData);

  return {
    // A string is the path of a collection here, not of a document as in the other builders; doc()
    // without an id then makes the new document.
    add: (refOrPath, data, options) =>
      create((typeof refOrPath === 'string' ? collection(refOrPath) : refOrPath).doc(), data, options),
    create,
    set: createBuilder(TYPE.SET, prepareSetData),
    update: createBuilder(TYPE.UPDATE, prepareUpdateData),
    archive: createBuilder(TYPE.UPDATE, getArchiveData),
    unarchive: createBuilder(TYPE.UPDATE, getUnarchiveData),
    delete: createBuilder(TYPE.DELETE, getDeleteData),
    async commit(options) {
      // The two local modes hand over even an empty list, while the cloud is not asked for one.
      // The cloud write gets a copy because it still reads the list after its first wait, when the
      // builders could already have appended more.
      const mode = getOpDbMode(dbMode, options);
      if (mode === MODE.OFFLINE_ONLY) await localDb.batch(writes, undefined, true);
      else if (mode === MODE.OFFLINE_SYNC) await localDb.batch(writes, SYNC_STATUS.updated);
      else if (writes.length)
        await writeToCloud(localDb, [...writes], 'batch', 'batchCreator commitBatch batchWrite');
    },
    toString: () => `BATCH, ${writes.length} operations`,
  };
};
