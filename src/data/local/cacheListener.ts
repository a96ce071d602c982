/** What readers of a database share: the kept results of reads and counts, and the live ones. */
import { internalError } from '../../core/errors';
import { getField } from '../db/columns';
import type { Doc, DocChange } from '../db/doc';
import { getWildcardParams } from '../db/paths';
import { type QueryObj, queryObj } from '../db/queryObj';
import { CHANGE, OP } from '../db/vocabulary';
import type { Feeds } from './feeds';
import { createKept } from './kept';
import type { Found } from './query';
import type { OnCount, OnRows, Release } from './types';

/** Columns convert what they store: 1 may equal "1" and true, a date its milliseconds. */
const toText = (value: unknown) => {
  if (value instanceof Date) return String(value.getTime());
  if (typeof value === 'boolean') return String(Number(value));
  return typeof value === 'string' ? value : JSON.stringify(value ?? null);
};
const isOther = (a: unknown, b: unknown) => toText(a) !== toText(b);

/** A change concerns a query unless one of its equalities holds for the document neither before nor after. */
const isConcernedBy = (query?: QueryObj) => {
  // Only readers across parents see these fields; the changes lack them.
  const labels = Object.values(getWildcardParams(query?.getPath()) ?? {});
  const equalities = query
    ?.toJSON()
    .where?.filter(({ op, field }) => op === OP.EQUAL && !labels.includes(field));
  if (!equalities?.length) return undefined;
  return (change: DocChange) => {
    const states = change.type === CHANGE.MODIFIED ? [change.prevData, change.data] : [change.data];
    return equalities.every(({ field, value }) => states.some(doc => !isOther(getField(doc, field), value)));
  };
};

/** Removed rows first, then the others in the order of the result. */
const getChanges = (last: Found[] = [], next: Found[]): DocChange[] => {
  const before = new Map(last.map(found => [found.id, found]));
  const changes: DocChange[] = [];
  for (const found of next) {
    const old = before.get(found.id);
    before.delete(found.id);
    if (!old) changes.push({ type: CHANGE.ADDED, data: found.doc });
    else if (old !== found) changes.push({ type: CHANGE.MODIFIED, prevData: old.doc, data: found.doc });
  }
  const removed = [...before.values()].map(({ doc }): DocChange => ({ type: CHANGE.REMOVED, data: doc }));
  return [...removed, ...changes];
};

export const isSameList = <T>(a: T[], b: T[]) =>
  a.length === b.length && a.every((value, at) => value === b[at]);

/** The builders change a query itself: one that is followed must stay as it was. */
const fix = (query?: QueryObj) => query && queryObj(query.getPath(), query.toJSON());

const onError = (error: unknown) => internalError(error, 'databaseApi listener');

type FoundDocs = (Found | undefined)[];

interface Readers {
  readDocs(path: string, ids: string[], last?: FoundDocs): Promise<FoundDocs>;
  readRows(path: string, query?: QueryObj, last?: Found[]): Promise<Found[]>;
}

export const createCacheListener = (
  feeds: Feeds,
  getLimit: () => number,
  { readDocs, readRows }: Readers,
) => ({
  ...createKept<Doc | Doc[]>(getLimit),

  /** The documents of these ids, in their order; nothing where there is none. */
  addDocsListener: (path: string, ids: string[], onDocs: (docs: (Doc | undefined)[]) => void): Release =>
    feeds.follow<FoundDocs>({
      path,
      isConcerned: ({ data }) => ids.includes(data.key),
      read: last => readDocs(path, ids, last),
      isSame: isSameList,
      empty: ids.map(() => undefined),
      report: found => onDocs(found.map(entry => entry?.doc)),
      onError,
    }),

  addListener: (path: string, query: QueryObj | undefined, onRows: OnRows): Release => {
    const followed = fix(query);
    return feeds.follow<Found[]>({
      path,
      isConcerned: isConcernedBy(followed),
      read: last => readRows(path, followed, last),
      isSame: isSameList,
      empty: [],
      report: (found, last) =>
        onRows(
          found.map(({ doc }) => doc),
          getChanges(last, found),
        ),
      onError,
    });
  },
});
export type CacheListener = ReturnType<typeof createCacheListener>;

export const createCacheCountListener = (
  feeds: Feeds,
  getLimit: () => number,
  readCount: (path: string, query?: QueryObj) => Promise<number>,
) => ({
  ...createKept<number>(getLimit),

  addListener: (path: string, query: QueryObj | undefined, onCount: OnCount): Release => {
    const followed = fix(query);
    return feeds.follow<number>({
      path,
      isConcerned: isConcernedBy(followed),
      read: () => readCount(path, followed),
      isSame: Object.is,
      empty: 0,
      report: count => onCount(count),
      onError,
    });
  },
});
export type CacheCountListener = ReturnType<typeof createCacheCountListener>;
