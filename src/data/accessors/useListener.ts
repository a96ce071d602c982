/** What a reference holds, live, through a cache that shares one listen among all who follow the same reference. */
import isEqual from 'lodash/isEqual';
import { useMemo, useSyncExternalStore } from 'react';
import type { CacheableRef, RefCache } from '../local/refCache';
import { type Empty, useRefMemo } from './refs';

export interface LiveMeta {
  /** Until the first value or error of this reference; for good where there is no reference. */
  loading: boolean;
  error?: unknown;
}

/** The same list, with the same parts, for as long as nothing has changed. */
export type Live<Data, Ref> = readonly [data: Data | undefined, meta: LiveMeta, ref: Ref];

interface Follower<Result> {
  read(): Result;
  subscribe(redraw: () => void): () => void;
}

const toMeta = (error: unknown): LiveMeta => (error ? { loading: false, error } : { loading: false });

const follow = <Data, Ref extends CacheableRef | Empty>(
  cache: RefCache,
  ref: Ref,
): Follower<Live<Data, Ref>> => {
  // The reference tells what its listen delivers.
  const known = ref ? cache.getRefData(ref) : undefined;
  let result: Live<Data, Ref> =
    known && !known.loading
      ? [known.value as Data, toMeta(known.error), ref]
      : [undefined, { loading: true }, ref];

  const subscribe = (redraw: () => void) => {
    if (!ref) return () => undefined;
    const onValue = (value: unknown) => {
      const [data, { loading, error }] = result;
      if (!loading && !error && isEqual(data, value)) return;
      result = [value as Data, { loading: false }, ref];
      redraw();
    };
    const onError = (error: unknown) => {
      if (error === result[1].error) return;
      result = [undefined, { loading: false, error }, ref];
      redraw();
    };
    const remove = cache.addListener(ref, onValue, onError);
    // What came between the drawing and now was told to nobody here.
    const entry = cache.getRefData(ref);
    if (entry?.error) onError(entry.error);
    else if (entry && !entry.loading) onValue(entry.value);
    return () => remove();
  };

  return { read: () => result, subscribe };
};

const useFollower = <Result>({ subscribe, read }: Follower<Result>) =>
  useSyncExternalStore(subscribe, read, read);

export const useListener = <Data, Ref extends CacheableRef | Empty>(ref: Ref, cache: RefCache) => {
  const held = useRefMemo(ref);
  return useFollower(useMemo(() => follow<Data, Ref>(cache, held), [cache, held]));
};

const followAll = <Data, Refs extends readonly (CacheableRef | Empty)[] | undefined>(
  cache: RefCache,
  refs: Refs,
): Follower<Live<(Data | undefined)[], Refs>> => {
  const followers = refs?.map(ref => follow<Data, CacheableRef | Empty>(cache, ref)) ?? [];

  const combine = (last?: (Data | undefined)[]): Live<(Data | undefined)[], Refs> => {
    const results = followers.map(follower => follower.read());
    const list = results.map(([data]) => data);
    const present = results.filter(([, , ref]) => ref);
    const loading = !refs || present.some(([, meta]) => meta.loading);
    const error = present.find(([, meta]) => meta.error)?.[1].error;
    const isSame = last?.every((data, at) => data === list[at]);
    return [isSame ? last : list, error ? { loading, error } : { loading }, refs];
  };
  let result = combine();

  return {
    read: () => result,
    subscribe: redraw => {
      const update = () => {
        result = combine(result[0]);
        redraw();
      };
      const releases = followers.map(follower => follower.subscribe(update));
      return () => {
        for (const release of releases) release();
      };
    },
  };
};

/**
 * One value for each reference, in their order; nothing for a missing one. The list and its references must stay the
 * same objects while they mean the same: see `useRefListMemo`.
 */
export const useListenerList = <Data, Refs extends readonly (CacheableRef | Empty)[] | undefined>(
  refs: Refs,
  cache: RefCache,
) => useFollower(useMemo(() => followAll<Data, Refs>(cache, refs), [cache, refs]));
