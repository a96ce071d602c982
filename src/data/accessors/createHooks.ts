/**
 * The live accessors of a database object. Each gives [data, meta, reference], redraws its screen only when one of them
 * has changed, and ends its listen with the screen. Without a reference it reads nothing and stays loading.
 */
import { useEffect, useMemo, useState } from 'react';
import { META_FIELDS, OP, REF_TYPE } from '../db/vocabulary';
import type { RefCache } from '../local/refCache';
import type { CollectionRef, DbRefs, DocRecord, DocRef, QueryRef, RealtimeRef } from '../refs/types';
import { useDeepCompareMemoize } from './memo';
import {
  type Empty,
  type PathOrCollection,
  type PathOrDoc,
  type PathOrRealtime,
  useCollectionRef,
  useDocRef,
  useRefListMemo,
  useRefRef,
} from './refs';
import { createRefSelector, getMapFromData } from './selectors';
import { type Live, useListener, useListenerList } from './useListener';
import { usePaginated } from './usePaginated';

type Ids = readonly (string | Empty)[];

const getWithArchivedQuery = (ref: CollectionRef | QueryRef | Empty, showArchived?: boolean) => {
  if (!ref || showArchived) return ref;
  const query = ref.type === REF_TYPE.COLLECTION ? ref : ref.clone();
  return query.where(META_FIELDS.ARCHIVED, OP.EQUAL, false);
};

const createDocHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends DocRecord = DocRecord>(pathOrRef: PathOrDoc | Empty, id?: string | null) =>
    useListener<T, DocRef | undefined>(useDocRef(db, pathOrRef, id), cache);

const createRefHook =
  (db: DbRefs, cache: RefCache) =>
  <T = unknown>(pathOrRef: PathOrRealtime | Empty) =>
    useListener<T, RealtimeRef | undefined>(useRefRef(db, pathOrRef), cache);

const createRefsListHook =
  (cache: RefCache) =>
  <T = unknown>(refs: readonly (RealtimeRef | Empty)[] | undefined) =>
    useListenerList<T, typeof refs>(useRefListMemo(refs), cache);

const createCollectionHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends DocRecord = DocRecord>(pathOrRef: PathOrCollection | Empty) =>
    useListener<T[], ReturnType<typeof useCollectionRef>>(useCollectionRef(db, pathOrRef), cache);

const createCollectionListHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends DocRecord = DocRecord>(pathOrRef: PathOrCollection | Empty, ids: Ids | undefined) => {
    const ref = useCollectionRef(db, pathOrRef);
    const [idsChanges] = useDeepCompareMemoize(ids);
    const refs = useMemo(
      () => (ref ? ids?.map(id => (id ? ref.doc(id) : undefined)) : undefined),
      [ref, idsChanges],
    );
    return useListenerList<T, typeof refs>(refs, cache);
  };

type CollectionHook = ReturnType<typeof createCollectionHook>;

const createMapHook = (useList: CollectionHook) => {
  const { useSelector } = createRefSelector(getMapFromData<DocRecord>);
  return <T extends DocRecord = DocRecord>(
    pathOrRef: PathOrCollection | Empty,
  ): Live<Map<string, T>, ReturnType<typeof useCollectionRef>> => {
    const live = useList<T>(pathOrRef);
    const toMap = useSelector(pathOrRef);
    return useMemo(() => {
      const [list, meta, ref] = live;
      return [toMap(list) as Map<string, T>, meta, ref];
    }, [live, toMap]);
  };
};

const createPaginatedHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends DocRecord = DocRecord>(pathOrRef: PathOrCollection | Empty, pageSize?: number) =>
    usePaginated<T>(db, cache, pathOrRef, pageSize);

export const createHooks = (db: DbRefs) => {
  const { localDb } = db;

  /** Leaves archived documents out unless they are asked for. */
  const withArchived =
    <Result>(useRead: (ref: CollectionRef | QueryRef | Empty) => Result) =>
    (pathOrRef: PathOrCollection | Empty, showArchived?: boolean) =>
      useRead(getWithArchivedQuery(useCollectionRef(db, pathOrRef), showArchived));

  const useCollection = createCollectionHook(db, localDb.collectionsRefCache);
  const useCollectionLocal = createCollectionHook(db, localDb.collectionsLocalRefCache);
  const useCollectionRemote = createCollectionHook(db, localDb.collectionsRemoteRefCache);
  const useCollectionMapLocal = createMapHook(useCollectionLocal);
  const useCollectionMapRemote = createMapHook(useCollectionRemote);
  const useCollectionCountLocal = (pathOrRef: PathOrCollection | Empty) =>
    useListener<number, ReturnType<typeof useCollectionRef>>(
      useCollectionRef(db, pathOrRef),
      localDb.collectionsLocalCountRefCache,
    );

  return {
    createRefSelector,

    /** False until the local database is open. */
    useIsLoaded: () => {
      const [isLoaded, setIsLoaded] = useState(false);
      useEffect(() => {
        let isShown = true;
        localDb.getInstance().then(
          () => isShown && setIsLoaded(true),
          () => undefined, // whoever reads from it hears of the failure
        );
        return () => {
          isShown = false;
        };
      }, []);
      return isLoaded;
    },

    useDoc: createDocHook(db, localDb.docsRefCache),
    useDocLocal: createDocHook(db, localDb.docsLocalRefCache),
    useDocRemote: createDocHook(db, localDb.docsRemoteRefCache),

    useRef: createRefHook(db, localDb.refsRefCache),
    useRefLocal: createRefHook(db, localDb.refsLocalRefCache),
    useRefRemote: createRefHook(db, localDb.refsRemoteRefCache),
    useRefsList: createRefsListHook(localDb.refsRefCache),
    useRefsListLocal: createRefsListHook(localDb.refsLocalRefCache),
    useRefsListRemote: createRefsListHook(localDb.refsRemoteRefCache),

    useCollection,
    useCollectionLocal,
    useCollectionRemote,
    useCollectionList: createCollectionListHook(db, localDb.collectionsRefCache),
    useCollectionLocalList: createCollectionListHook(db, localDb.collectionsLocalRefCache),
    useCollectionRemoteList: createCollectionListHook(db, localDb.collectionsRemoteRefCache),
    useCollectionCountLocal,

    useCollectionMap: createMapHook(useCollection),
    useCollectionMapLocal,
    useCollectionMapRemote,

    useCollectionLocalWithShowArchived: withArchived(useCollectionLocal),
    useCollectionRemoteWithShowArchived: withArchived(useCollectionRemote),
    useCollectionCountLocalWithShowArchived: withArchived(useCollectionCountLocal),
    useCollectionMapLocalWithShowArchived: withArchived(useCollectionMapLocal),
    useCollectionMapRemoteWithShowArchived: withArchived(useCollectionMapRemote),

    useCollectionPaginated: createPaginatedHook(db, localDb.collectionsRefCache),
    useCollectionLocalPaginated: createPaginatedHook(db, localDb.collectionsLocalRefCache),
    useCollectionRemotePaginated: createPaginatedHook(db, localDb.collectionsRemoteRefCache),
  };
};
export type DbHooks = ReturnType<typeof createHooks>;
