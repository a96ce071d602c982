/** Documents straight from the cloud, of which this device keeps no copy. */
import {
  type DocumentSnapshot,
  doc,
  getDocs,
  limit,
  onSnapshot,
  query,
  type SnapshotMetadata,
  startAfter,
} from 'firebase/firestore';
import { useMemo } from 'react';
import { getDataFromSnapshot, getFirestore } from '../../core/cloud/data';
import { BaseError } from '../../core/errors';
import { REF_CACHE_FIRESTORE_TIMEOUT_SECONDS } from '../../core/layout/defaults';
import { logger } from '../../core/logger';
import type { Keyed } from '../../core/records';
import { createPages, usePages } from '../accessors/pages';
import { type Empty, type PathOrDoc, useDocRef, useRefMemo } from '../accessors/refs';
import { useListener } from '../accessors/useListener';
import { DIRECTION, type Direction, META_FIELDS, REF_TYPE } from '../db/vocabulary';
import { RefCache, type StartListen } from '../local/refCache';
import { toCloudQuery } from '../refs/cloudQuery';
import type { QueryField } from '../refs/fields';
import type { DocReader, DocRecord, QueryRef } from '../refs/types';
import { syncDb } from './databases';

/**
 * Without this option Firestore stays silent when only the metadata changes. An empty result from
 * the cache, passed over at first, would then never be followed by the server's word that it is
 * indeed empty, and the accessor would load forever.
 */
const METADATA = { includeMetadataChanges: true };

/** Without a connection the client answers from what it has seen. That it has seen nothing does not say that there is none. */
const isAnswer = (hasFound: boolean, { fromCache }: SnapshotMetadata) => hasFound || !fromCache;

/**
 * Hands back the function with which `onSnapshot` ends the listen. Snapshots that are no answer
 * are passed over without a call, so the reader stays in its loading state.
 */
const startListener: StartListen<DocReader | QueryRef> = (ref, _extraRef, onValue, onError) => {
  const onFailure = (error: unknown) => {
    logger.error(error, `listener: ${ref.type === REF_TYPE.DOC ? ref.path : ref.getPath()}`);
    onError(error);
  };
  const firestore = getFirestore();
  return ref.type === REF_TYPE.DOC
    ? onSnapshot(
        doc(firestore, ref.path),
        METADATA,
        found => {
          // A missing document is passed on as undefined only when the server says so; a document
          // found in the cache is passed on at once.
          if (isAnswer(found.exists(), found.metadata)) onValue(getDataFromSnapshot(found) ?? undefined);
        },
        onFailure,
      )
    : onSnapshot(
        toCloudQuery(firestore, ref),
        METADATA,
        found => {
          if (isAnswer(!found.empty, found.metadata)) onValue(getDataFromSnapshot(found));
        },
        onFailure,
      );
};

/**
 * Shared by `useCollection` and `useDocData`. The constant is in seconds, the cache takes
 * milliseconds.
 */
export const cloudRefCache = new RefCache(startListener, 'cloud', REF_CACHE_FIRESTORE_TIMEOUT_SECONDS * 1000);

/** The documents of a query, live. */
export const useCollection = <T extends Keyed = DocRecord>(ref: QueryRef<T> | Empty) =>
  useListener<T[], typeof ref>(ref, cloudRefCache);

/** A document, live. */
export const useDocData = <T extends Keyed = DocRecord>(pathOrRef: PathOrDoc<T> | Empty, id?: string) =>
  useListener<T, DocReader<T> | undefined>(useDocRef(syncDb, pathOrRef, id), cloudRefCache);

/** The documents of a query page by page, in the query's own order or else in the one that is named. */
export const useCollectionPaginated = <T extends Keyed = DocRecord>(
  ref: QueryRef<T>,
  pageSize = 30,
  orderField: QueryField<T> = META_FIELDS.KEY,
  orderDirection: Direction = DIRECTION.ASCENDING,
) => {
  // Callers may build their query anew in each render. The pages depend on `held`, and a new
  // identity there would throw away what is loaded and begin again at the first page.
  const held = useRefMemo(ref);
  const pages = useMemo(() => {
    // An order in the query itself wins, and `orderField` and `orderDirection` are then ignored.
    const ordered = held.toJSON().orderBy?.length ? held : held.orderBy(orderField, orderDirection);
    // `after` is the last document snapshot of the page before, and is not set for the first page.
    // With a size of 2 and documents 3, 2, 1, the second call starts after 2 and finds 1.
    return createPages<T, DocumentSnapshot>(async after => {
      const next = query(
        toCloudQuery(getFirestore(), ordered),
        ...(after ? [startAfter(after)] : []),
        limit(pageSize),
      );
      const found = await getDocs(next);
      // Offline, `getDocs` resolves with an empty result instead of failing. Returned as a page,
      // that would look like the end of the list.
      if (!isAnswer(!found.empty, found.metadata)) throw new BaseError('UNAVAILABLE', 'unavailable');
      return { docs: getDataFromSnapshot(found) as T[], cursor: found.docs.at(-1) };
    }, pageSize);
  }, [held, pageSize, orderField, orderDirection]);
  const [data, meta] = usePages(pages);
  return [data, meta, held] as const;
};
