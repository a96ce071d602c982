/** A list that is read page by page and does not follow later changes. */
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { createListeners } from '../../core/listeners';
import { checkIfNetworkError } from '../../core/networkErrors';
import { useRetry } from '../../core/useRetry';

export interface Page<Doc, Cursor> {
  docs: Doc[];
  /** Where the next page goes on. */
  cursor: Cursor | undefined;
}

interface PagesState<Doc> {
  data: Doc[];
  loading: boolean;
  loadingMore: boolean;
  haveMore: boolean;
  error?: unknown;
}

/** A newer copy takes the place of the earlier one. */
export const lastUniqBy = <Doc extends object>(list: readonly Doc[], key: keyof Doc) => [
  ...new Map(list.map(doc => [doc[key], doc])).values(),
];

export const createPages = <Doc extends { key: string }, Cursor>(
  readPage: (after: Cursor | undefined) => Promise<Page<Doc, Cursor>>,
  pageSize: number,
) => {
  let state: PagesState<Doc> = { data: [], loading: true, loadingMore: false, haveMore: false };
  let cursor: Cursor | undefined;
  /** Pages of an earlier round come too late. */
  let round = 0;
  const { subscribe, tell } = createListeners();

  const change = (next: Partial<PagesState<Doc>>) => {
    state = { ...state, ...next };
    tell();
  };

  const readNext = async (toData: (docs: Doc[]) => Doc[]) => {
    const ownRound = round;
    const done = { loading: false, loadingMore: false };
    try {
      const page = await readPage(cursor);
      if (ownRound !== round) return undefined;
      cursor = page.cursor;
      change({ ...done, data: toData(page.docs), haveMore: page.docs.length === pageSize });
      return page.docs;
    } catch (error) {
      if (ownRound === round) change({ ...done, error });
      throw error;
    }
  };

  /** Begins again; what is shown may stay until the first page is there. */
  const reset = (keepData = false) => {
    round++;
    cursor = undefined;
    const data = keepData ? state.data : [];
    change({ data, loading: true, loadingMore: false, haveMore: false, error: undefined });
    return readNext(docs => docs);
  };

  return {
    read: () => state,
    subscribe,
    reset,
    refresh: () => reset(true),
    loadMore: async () => {
      if (state.loading || !state.haveMore) return undefined;
      change({ loading: true, loadingMore: true, error: undefined });
      return readNext(docs => lastUniqBy([...state.data, ...docs], 'key'));
    },
    stop: () => {
      round++;
    },
  };
};
export type Pages<Doc extends { key: string }, Cursor> = ReturnType<typeof createPages<Doc, Cursor>>;

/** Reads the first page whenever it gets other pages. A failed read is told by `error`, and to who asked for it. */
export const usePages = <Doc extends { key: string }, Cursor>(pages: Pages<Doc, Cursor>) => {
  const state = useSyncExternalStore(pages.subscribe, pages.read, pages.read);
  useEffect(() => {
    pages.reset().catch(() => undefined); // `error` tells of it
    return pages.stop;
  }, [pages]);
  const { loadMore, reset, refresh } = pages;
  useRetry(checkIfNetworkError(state.error) && state.error, () => {
    (state.haveMore ? loadMore : refresh)().catch(() => undefined);
  });
  return useMemo(() => {
    const { data, ...meta } = state;
    return [data, { ...meta, loadMore, reset, refresh }] as const;
  }, [state, loadMore, reset, refresh]);
};
