/** A live list that grows by one page at a time: each request for more follows the same query with a higher limit. */
import { useCallback, useMemo, useState } from 'react';
import type { Keyed } from '../../core/records';
import { META_FIELDS, REF_TYPE } from '../db/vocabulary';
import type { RefCache } from '../local/refCache';
import type { CollectionReader, DbRefs, QueryRef } from '../refs/types';
import { type Empty, type PathOrCollection, useCollectionRef } from './refs';
import { type LiveMeta, useListener } from './useListener';

interface PagesMeta extends LiveMeta {
  /** The list of before stays until the longer one is there. */
  loadingMore: boolean;
  haveMore: boolean;
}

interface Asked<T extends Keyed> {
  ordered: QueryRef<T> | undefined;
  pageSize: number;
  limit: number;
  /** The list when the user asked for more. */
  shown?: T[];
}

const withOrder = <T extends Keyed>(ref: CollectionReader<T> | QueryRef<T>) =>
  ref.type === REF_TYPE.QUERY && ref.toJSON().orderBy?.length ? ref : ref.orderBy(META_FIELDS.KEY);

export const usePaginated = <T extends Keyed>(
  db: DbRefs,
  cache: RefCache,
  pathOrRef: PathOrCollection<T> | Empty,
  pageSize = 100,
) => {
  const ref = useCollectionRef(db, pathOrRef);
  const ordered = useMemo(() => (ref ? withOrder(ref) : undefined), [ref]);
  // A limit counts for the query and page size for which it was asked.
  const [asked, setAsked] = useState<Asked<T>>({ ordered, pageSize, limit: pageSize });
  const isAsked = asked.ordered === ordered && asked.pageSize === pageSize;
  const limit = isAsked ? asked.limit : pageSize;

  const query = useMemo(() => ordered?.limit(limit), [ordered, limit]);
  const [list, listenerMeta] = useListener<T[], typeof query>(query, cache);

  const loadingMore = limit > pageSize && listenerMeta.loading;
  const haveMore = !!list && limit <= list.length;
  const meta = useMemo<PagesMeta>(
    () => ({ ...listenerMeta, loading: listenerMeta.loading && !loadingMore, loadingMore, haveMore }),
    [listenerMeta, loadingMore, haveMore],
  );

  const loadMore = useCallback(() => {
    if (haveMore && !listenerMeta.loading) {
      setAsked({ ordered, pageSize, limit: limit + pageSize, shown: list });
    }
  }, [ordered, pageSize, limit, list, haveMore, listenerMeta.loading]);

  return [loadingMore ? asked.shown : list, meta, ref, loadMore] as const;
};
