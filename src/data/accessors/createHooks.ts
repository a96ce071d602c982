/**
 * The live accessors of a database object. Each gives [data, meta, reference], redraws its screen only when one of them
 * has changed, and ends its listen with the screen. Without a reference it reads nothing and stays loading.
 */
import { useEffect, useMemo, useState } from 'react';
import type { Keyed } from '../../core/records';
import { META_FIELDS, OP } from '../db/vocabulary';
import type { RefCache } from '../local/refCache';
import type { CollectionReader, DbRefs, DocReader, DocRecord, QueryRef, RealtimeRef } from '../refs/types';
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

/**
 * An empty entry is allowed and keeps its place in the result.
 */
type Ids = readonly (string | Empty)[];

/**
 * Leaves the given reference as it is, since `where` makes a new query. An omitted `showArchived`
 * counts as false, and without a reference the result is undefined, so the hook that receives it
 * stays loading.
 */
const getWithArchivedQuery = <T extends Keyed>(
  ref: CollectionReader<T> | QueryRef<T> | undefined,
  showArchived?: boolean,
) => (showArchived ? ref : ref?.where(META_FIELDS.ARCHIVED, OP.EQUAL, false));

/**
 * The outer call binds database and cache once; the inner function is the hook, whose document
 * type each caller can choose. The variants of a hook differ only in the cache passed here.
 */
const createDocHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends Keyed = DocRecord>(pathOrRef: PathOrDoc<T> | Empty, id?: string | null) =>
    useListener<T, DocReader<T> | undefined>(useDocRef(db, pathOrRef, id), cache);

const createRefHook =
  (db: DbRefs, cache: RefCache) =>
  <T = unknown>(pathOrRef: PathOrRealtime<T> | Empty) =>
    useListener<T, RealtimeRef<T> | undefined>(useRefRef(db, pathOrRef), cache);

/**
 * Needs no database, because it accepts ready references and no paths.
 */
const createRefsListHook =
  (cache: RefCache) =>
  <T = unknown>(refs: readonly (RealtimeRef<T> | Empty)[] | undefined) =>
    useListenerList<T, typeof refs>(useRefListMemo(refs), cache);

/**
 * Data is apart from T because the first entry may be a list, a map or a number, while the
 * reference is still that of the collection or query.
 */
type LiveCollection<Data, T extends Keyed> = Live<Data, CollectionReader<T> | QueryRef<T> | undefined>;

const createCollectionHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends Keyed = DocRecord>(pathOrRef: PathOrCollection<T> | Empty): LiveCollection<T[], T> =>
    useListener(useCollectionRef(db, pathOrRef), cache);

const createCollectionListHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends Keyed = DocRecord>(pathOrRef: PathOrCollection<T> | Empty, ids: Ids | undefined) => {
    const ref = useCollectionRef(db, pathOrRef);
    // Counts changes of content: a new array ['a', 'b'] after an equal one leaves the number
    // alone, while ['b', 'a'] raises it, as order matters. Callers may therefore write the ids
    // inline.
    const [idsChanges] = useDeepCompareMemoize(ids);
    // Undefined ids give undefined instead of a list, which differs from an empty list: that one
    // is loaded at once. An empty id becomes an undefined reference, so results line up with the
    // ids by position.
    const refs = useMemo(
      () => (ref ? ids?.map(id => (id ? ref.doc(id) : undefined)) : undefined),
      // oxlint-disable-next-line react/exhaustive-deps -- it counts the changes of `ids`, whose list may be new at each drawing
      [ref, idsChanges],
    );
    return useListenerList<T, typeof refs>(refs, cache);
  };

type CollectionHook = ReturnType<typeof createCollectionHook>;

/**
 * Builds on a list hook and starts no listen of its own; loading state and reference are passed on
 * unchanged.
 */
const createMapHook = (useList: CollectionHook) => {
  // Made once for each map hook, outside of any drawing, and shared by all screens that use it. It
  // knows only keyed records, hence the cast to the caller's type below.
  const { useSelector } = createRefSelector(getMapFromData<Keyed>);
  return <T extends Keyed = DocRecord>(
    pathOrRef: PathOrCollection<T> | Empty,
  ): LiveCollection<Map<string, T>, T> => {
    const live = useList<T>(pathOrRef);
    const toMap = useSelector(pathOrRef);
    // Without this every drawing would return a new tuple. It now stays the same object for as
    // long as `live` and `toMap` do.
    return useMemo(() => {
      const [list, meta, ref] = live;
      return [toMap(list) as Map<string, T>, meta, ref];
    }, [live, toMap]);
  };
};

/**
 * Passes path or reference on as given, since `usePaginated` also takes the database; an omitted
 * page size is left to it as well.
 */
const createPaginatedHook =
  (db: DbRefs, cache: RefCache) =>
  <T extends Keyed = DocRecord>(pathOrRef: PathOrCollection<T> | Empty, pageSize?: number) =>
    usePaginated<T>(db, cache, pathOrRef, pageSize);

/**
 * Each call makes new hooks and new map selectors; the results of two calls for one database share
 * only its caches.
 */
export const createHooks = (db: DbRefs) => {
  const { localDb } = db;

  /** The next three leave archived documents out unless they are asked for. */
  const listWithArchived =
    (useList: CollectionHook) =>
    <T extends Keyed = DocRecord>(pathOrRef: PathOrCollection<T> | Empty, showArchived?: boolean) =>
      useList<T>(getWithArchivedQuery(useCollectionRef(db, pathOrRef), showArchived));
  // The condition goes into the query before the map is built, so archived documents never enter
  // it. The query is a new object at each drawing, which the collection hook underneath copes with
  // as it does with inline queries.
  const mapWithArchived =
    (useMap: ReturnType<typeof createMapHook>) =>
    <T extends Keyed = DocRecord>(pathOrRef: PathOrCollection<T> | Empty, showArchived?: boolean) =>
      useMap<T>(getWithArchivedQuery(useCollectionRef(db, pathOrRef), showArchived));

  // These have names because the map and archive variants below are built from the same functions,
  // and so read from the same caches.
  const useCollection = createCollectionHook(db, localDb.collectionsRefCache);
  const useCollectionLocal = createCollectionHook(db, localDb.collectionsLocalRefCache);
  const useCollectionRemote = createCollectionHook(db, localDb.collectionsRemoteRefCache);
  const useCollectionMapLocal = createMapHook(useCollectionLocal);
  const useCollectionMapRemote = createMapHook(useCollectionRemote);
  // The number comes from a cache of its own, not from the length of a loaded list.
  const useCollectionCountLocal = <T extends Keyed>(
    pathOrRef: PathOrCollection<T> | Empty,
  ): LiveCollection<number, T> =>
    useListener(useCollectionRef(db, pathOrRef), localDb.collectionsLocalCountRefCache);

  return {
    createRefSelector,

    /** False until the local database is open. */
    useIsLoaded: () => {
      // The first drawing gives false even when the database is already open, because the promise
      // answers only later.
      const [isLoaded, setIsLoaded] = useState(false);
      useEffect(() => {
        // The promise cannot be cancelled, so this flag keeps an answer that comes after the
        // unmount from setting state.
        let isShown = true;
        // After a failure the state simply remains false; the second handler also keeps the
        // rejection from going unhandled.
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

    useCollectionLocalWithShowArchived: listWithArchived(useCollectionLocal),
    useCollectionRemoteWithShowArchived: listWithArchived(useCollectionRemote),
    // Written out because `listWithArchived` takes hooks that give lists, and this one gives a
    // number.
    useCollectionCountLocalWithShowArchived: <T extends Keyed>(
      pathOrRef: PathOrCollection<T> | Empty,
      showArchived?: boolean,
    ) => useCollectionCountLocal(getWithArchivedQuery(useCollectionRef(db, pathOrRef), showArchived)),
    useCollectionMapLocalWithShowArchived: mapWithArchived(useCollectionMapLocal),
    useCollectionMapRemoteWithShowArchived: mapWithArchived(useCollectionMapRemote),

    useCollectionPaginated: createPaginatedHook(db, localDb.collectionsRefCache),
    useCollectionLocalPaginated: createPaginatedHook(db, localDb.collectionsLocalRefCache),
    useCollectionRemotePaginated: createPaginatedHook(db, localDb.collectionsRemoteRefCache),
  };
};
/**
 * Derived from the returned object, so a hook added there is part of the type without further
 * work.
 */
export type DbHooks = ReturnType<typeof createHooks>;
