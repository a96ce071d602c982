/**
 * Screens write their references inline, so each drawing makes new ones. What counts is their meaning: here one stays
 * the same object for as long as it means the same.
 */
import { useMemo } from 'react';
import type { Keyed } from '../../core/records';
import { REF_TYPE } from '../db/vocabulary';
import type { CollectionReader, DbRefs, DocReader, DocRecord, QueryRef, RealtimeRef } from '../refs/types';
import { useKept } from './memo';

/** Nothing to read yet, as in `userId && fsUserContacts(userId)`. */
export type Empty = undefined | null | false;

export type PathOrCollection<T extends Keyed = DocRecord> = string | CollectionReader<T> | QueryRef<T>;
export type PathOrDoc<T extends Keyed = DocRecord> = string | DocReader<T> | CollectionReader<T>;
export type PathOrRealtime<T = unknown> = string | RealtimeRef<T>;

interface Comparable {
  path?: unknown;
  isEqual?: (other: never) => boolean;
}

/** Whether `next` takes the place of the reference or path that is held. */
export const checkRefChanged = (held: unknown, next: unknown) => {
  if (!held || !next) return true;
  if (typeof next === 'string') return next !== held;
  const { path, isEqual } = next as Comparable;
  if (path && path !== (held as Comparable).path) return true;
  return typeof isEqual === 'function' && !isEqual.call(next, held as never);
};

export const useRefMemo = <T>(ref: T) => useKept(ref, checkRefChanged);

type Refs = readonly unknown[] | undefined;

/** A gap that stays a gap is no change: else a list with one would be followed anew at each drawing. */
const isListChanged = (held: Refs, next: Refs) =>
  held?.length !== next?.length ||
  !!next?.some((ref, at) => (ref || held?.[at]) && checkRefChanged(held?.[at], ref));

export const useRefListMemo = <T extends Refs>(refs: T) => useKept(refs, isListChanged);

const countPieces = (path: string) => path.replace(/^\//, '').split('/').length;

export const isDocRefOrPath = <T extends Keyed>(ref: PathOrDoc<T>): ref is string | DocReader<T> =>
  typeof ref === 'string' ? countPieces(ref) % 2 === 0 : ref.type === REF_TYPE.DOC;

export const isCollectionRefOfPath = <T extends Keyed>(
  ref: PathOrDoc<T>,
): ref is string | CollectionReader<T> =>
  typeof ref === 'string' ? countPieces(ref) % 2 === 1 : ref.type === REF_TYPE.COLLECTION;

/** A reference stays as it is, also in the next two. */
export const getCollectionRef = <T extends Keyed>(db: DbRefs, pathOrRef: PathOrCollection<T>) =>
  typeof pathOrRef === 'string' ? db.collection<T>(pathOrRef) : pathOrRef;

/** With an id, the document of a collection. */
export const getDocRef = <T extends Keyed>(
  db: DbRefs,
  pathOrRef: PathOrDoc<T>,
  id?: string,
): DocReader<T> => {
  if (typeof id === 'string') return getCollectionRef(db, pathOrRef as PathOrCollection<T>).doc(id);
  return typeof pathOrRef === 'string' ? db.doc<T>(pathOrRef) : (pathOrRef as DocReader<T>);
};

export const getRefRef = <T>(db: DbRefs, pathOrRef: PathOrRealtime<T>) =>
  typeof pathOrRef === 'string' ? db.ref<T>(pathOrRef) : pathOrRef;

export const useCollectionRef = <T extends Keyed>(db: DbRefs, pathOrRef: PathOrCollection<T> | Empty) => {
  const held = useRefMemo(pathOrRef);
  return useMemo(() => (held ? getCollectionRef(db, held) : undefined), [db, held]);
};

/** Nothing for what has no documents by id, such as a query. */
export const useDocRef = <T extends Keyed>(
  db: DbRefs,
  pathOrRef: PathOrDoc<T> | Empty,
  id?: string | null,
) => {
  const held = useRefMemo(pathOrRef);
  return useMemo(() => {
    if (!held) return undefined;
    if (isDocRefOrPath(held)) return getDocRef(db, held);
    return isCollectionRefOfPath(held) ? getCollectionRef(db, held).doc(id || undefined) : undefined;
  }, [db, held, id]);
};

export const useRefRef = <T>(db: DbRefs, pathOrRef: PathOrRealtime<T> | Empty) => {
  const held = useRefMemo(pathOrRef);
  return useMemo(() => (held ? getRefRef(db, held) : undefined), [db, held]);
};
