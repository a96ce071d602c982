/**
 * One live listen for each distinct reference, shared by all who follow it. It outlives its last user for a while: a
 * screen that comes back in time finds it running, with its last value.
 */
import type { Release } from './types';

/** A path, or something that tells its identity by a hash, a path or a comparison, in this order. */
export type CacheableRef =
  | string
  | { hashCode?: () => string; path?: unknown; isEqual?: (other: never) => boolean; toString?: () => string };

type OnValue = (value: unknown) => void;
type OnError = (error: unknown) => void;

export type StartListen<R extends CacheableRef = CacheableRef> = (
  ref: R,
  extraRef: R | undefined,
  onValue: OnValue,
  onError: OnError,
) => Release | undefined | void;

interface Subscriber {
  onValue?: OnValue;
  onError?: OnError;
}

/** One entry of a cache. */
export class RefData {
  value: unknown;
  error: unknown;
  /** Until the first value or error. */
  loading = true;
  extraRef?: CacheableRef;
  unsubscribe?: Release;
  #subscribers = new Set<Subscriber>();
  #timer?: ReturnType<typeof setTimeout>;

  constructor(
    readonly key: string,
    readonly ref: CacheableRef,
    /** Milliseconds. */
    readonly duration: number,
  ) {}

  /** The function returned removes the subscriber, and tells whether it was the last one. */
  addListener(onValue?: OnValue, onError?: OnError) {
    const subscriber = { onValue, onError };
    this.#subscribers.add(subscriber);
    return () => this.#subscribers.delete(subscriber) && !this.#subscribers.size;
  }

  // Handed to the starter as they are, so they carry their entry with them.
  setValue = (value: unknown) => {
    this.loading = false;
    this.value = value;
    this.error = undefined;
    for (const { onValue } of [...this.#subscribers]) onValue?.(value);
  };
  setError = (error: unknown) => {
    this.loading = false;
    this.error = error;
    for (const { onError } of [...this.#subscribers]) onError?.(error);
  };

  setTimeout(stop: () => void) {
    this.clearTimeout();
    this.#timer = setTimeout(stop, this.duration);
  }
  clearTimeout() {
    clearTimeout(this.#timer);
  }
  clearListeners() {
    this.#subscribers.clear();
  }
  /** It failed, and nobody is left to whom a later value could matter. */
  get isSpent() {
    return !!this.error && !this.#subscribers.size;
  }
  setUnsubscribe(unsubscribe: Release | null) {
    this.unsubscribe = unsubscribe ?? undefined;
  }
}

let uniqueIds = 0;

const getKey = (ref: CacheableRef) => {
  if (typeof ref === 'string') return ref;
  if (typeof ref.hashCode === 'function') return ref.hashCode();
  return typeof ref.path === 'string' ? ref.path : undefined;
};

export class RefCache {
  strCache = new Map<string, RefData>();
  /** Entries whose reference can only be compared. */
  refCache = new Map<string, RefData>();
  readonly name: string;

  constructor(
    readonly startFn: StartListen<never>,
    name: string | undefined,
    readonly duration: number,
  ) {
    this.name = name || 'RefCache';
  }

  getRefData(ref: CacheableRef) {
    const data = this.#find(ref);
    if (!data?.isSpent) return data;
    // A failure mostly ends a listen, as a refusal does: who comes next asks anew.
    this.#stop(data);
    return undefined;
  }
  #find(ref: CacheableRef): RefData | undefined {
    const key = getKey(ref);
    if (key !== undefined) return this.strCache.get(key);
    const { isEqual } = ref as { isEqual?: (other: unknown) => boolean };
    return [...this.refCache.values()].find(data => isEqual?.call(ref, data.ref));
  }
  getValue(ref: CacheableRef) {
    return this.getRefData(ref)?.value;
  }
  getError(ref: CacheableRef) {
    return this.getRefData(ref)?.error;
  }

  addListener(ref: CacheableRef, onValue?: OnValue, onError?: OnError) {
    return this.addListenerWithExtraRef(ref, undefined, onValue, onError);
  }

  /** Forced, the remover stops the listen after its time even though others still follow it. */
  addListenerWithExtraRef(
    ref: CacheableRef,
    extraRef: CacheableRef | undefined,
    onValue?: OnValue,
    onError?: OnError,
  ): (force?: boolean) => void {
    const data = this.getRefData(ref) ?? this.#create(ref, extraRef);
    const remove = data.addListener(onValue, onError);
    data.clearTimeout();
    if (!data.unsubscribe) {
      const start = this.startFn as StartListen;
      data.setUnsubscribe(start(data.ref, data.extraRef, data.setValue, data.setError) ?? null);
    }
    return force => {
      const wasLast = remove();
      if (force || wasLast) data.setTimeout(() => this.#stop(data));
    };
  }

  stopAll() {
    for (const data of [...this.strCache.values(), ...this.refCache.values()]) this.#stop(data);
    this.strCache.clear();
    this.refCache.clear();
  }

  #create(ref: CacheableRef, extraRef: CacheableRef | undefined) {
    const key = getKey(ref);
    const data = new RefData(key ?? this.name + ++uniqueIds, ref, this.duration);
    data.extraRef = extraRef;
    (key === undefined ? this.refCache : this.strCache).set(data.key, data);
    return data;
  }

  #stop(data: RefData) {
    data.clearTimeout();
    data.clearListeners();
    data.value = undefined;
    data.unsubscribe?.();
    data.setUnsubscribe(null);
    for (const cache of [this.strCache, this.refCache])
      if (cache.get(data.key) === data) cache.delete(data.key);
  }
}
