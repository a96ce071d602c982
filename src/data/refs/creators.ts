/** Makes the references of one database, which make each other: a document its collections, a collection its documents. */
import type { QueryParts } from '../db/queryObj';
import type { Mode } from '../db/vocabulary';
import type { LocalDb } from '../local/types';
import { createBatch } from './batch';
import { createCollectionRef } from './collectionRef';
import { createDocRef } from './docRef';
import { createQueryRef } from './queryRef';
import type { Batch, CollectionRef, DocRef, PrepareData, QueryRef } from './types';

export interface Creators {
  localDb: LocalDb;
  dbMode: Mode;
  /** With a new id where none is given. */
  doc(colPath: string, id?: string, onPrepareData?: PrepareData): DocRef;
  collection(path: string, onPrepareData?: PrepareData): CollectionRef;
  query(path: string, parts?: Partial<QueryParts>, onPrepareData?: PrepareData): QueryRef;
  batch(): Batch;
}

export const createCreators = (localDb: LocalDb, dbMode: Mode): Creators => {
  const creators: Creators = {
    localDb,
    dbMode,
    doc: (...args) => createDocRef(creators, ...args),
    collection: (...args) => createCollectionRef(creators, ...args),
    query: (...args) => createQueryRef(creators, ...args),
    batch: () => createBatch(creators),
  };
  return creators;
};
