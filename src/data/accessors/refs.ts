/**
 * Screens write their references inline, so each drawing makes new ones. What counts is their meaning: here one stays
 * the same object for as long as it means the same.
 */
import { useMemo } from 'react';
import { REF_TYPE } from '../db/vocabulary';
import type { CollectionRef, DbRefs, DocRef, QueryRef, RealtimeRef } from '../refs/types';
import { useKept } from './memo';

/** Nothing to read yet, as in `userId && fsUserContacts(userId)`. */
export type Empty = undefined | null | false;

export type PathOrCollection = string | CollectionRef | QueryRef;
export type PathOrDoc = string | DocRef | CollectionRef;
export type PathOrRealtime = string | RealtimeRef;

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
const getType = (ref: object) => ('type' in ref ? ref.type : undefined);

export const isDocRefOrPath = (ref: string | object): ref is string | DocRef =>
  typeof ref === 'string' ? countPieces(ref) % 2 === 0 : getType(ref) === REF_TYPE.DOC;

export const isCollectionRefOfPath = (ref: string | object): ref is string | CollectionRef =>
  typeof ref === 'string' ? countPieces(ref) % 2 === 1 : getType(ref) === REF_TYPE.COLLECTION;

/** Anything but a path stays as it is, also in the next two. */
export const getCollectionRef = <Ref>(db: DbRefs, pathOrRef: Ref | string) =>
  typeof pathOrRef === 'string' && pathOrRef ? db.collection(pathOrRef) : (pathOrRef as Exclude<Ref, string>);

/** With an id, the document of a collection. */
export const getDocRef = (db: DbRefs, pathOrRef: PathOrDoc, id?: string): DocRef => {
  if (typeof id === 'string') return (getCollectionRef(db, pathOrRef) as CollectionRef).doc(id);
  return typeof pathOrRef === 'string' ? db.doc(pathOrRef) : (pathOrRef as DocRef);
};

export const getRefRef = <Ref>(db: DbRefs, pathOrRef: Ref | string) =>
  typeof pathOrRef === 'string' && pathOrRef ? db.ref(pathOrRef) : (pathOrRef as Exclude<Ref, string>);

export const useCollectionRef = (db: DbRefs, pathOrRef: PathOrCollection | Empty) => {
  const held = useRefMemo(pathOrRef);
  return useMemo(() => getCollectionRef(db, held), [db, held]);
};

/** Nothing for what has no documents by id, such as a query. */
export const useDocRef = (db: DbRefs, pathOrRef: PathOrDoc | Empty, id?: string | null) => {
  const held = useRefMemo(pathOrRef);
  return useMemo(() => {
    if (!held) return undefined;
    if (isDocRefOrPath(held)) return getDocRef(db, held);
    return isCollectionRefOfPath(held) ? getCollectionRef(db, held).doc(id || undefined) : undefined;
  }, [db, held, id]);
};

export const useRefRef = (db: DbRefs, pathOrRef: PathOrRealtime | Empty) => {
  const held = useRefMemo(pathOrRef);
  return useMemo(() => getRefRef(db, held) || undefined, [db, held]);
};
