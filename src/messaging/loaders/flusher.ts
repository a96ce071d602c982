interface Options<T> {
  /** Takes everything that has gathered, the latest of each key. */
  store: (items: T[]) => Promise<void>;
  onError: (error: unknown) => void;
  /** Milliseconds between two starts. */
  interval: () => number;
  /** Milliseconds after a failure. */
  retryWait: () => number;
}

/**
 * Gathers items and stores them together: the first at once, further ones at most once in each interval, one storing at
 * a time. Nothing is dropped: what could not be stored comes again with the next.
 */
export const createFlusher = <T>({ store, onError, interval, retryWait }: Options<T>) => {
  let gathered = new Map<string, T>();
  let next = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isBusy = false;
  let isStopped = false;

  const schedule = () => {
    if (isBusy || isStopped || timer || !gathered.size) return;
    const waits = next - performance.now();
    if (waits <= 0) void flush();
    else timer = setTimeout(() => void flush(), waits);
  };

  const flush = async () => {
    timer = undefined;
    isBusy = true;
    next = performance.now() + interval();
    const taken = gathered;
    gathered = new Map();
    try {
      await store([...taken.values()]);
    } catch (error) {
      onError(error);
      gathered = new Map([...taken, ...gathered]);
      next = performance.now() + retryWait();
    }
    isBusy = false;
    schedule();
  };

  return {
    add(items: Iterable<readonly [key: string, item: T]>) {
      for (const [key, item] of items) gathered.set(key, item);
      schedule();
    },
    /** Forgets what has not been stored. */
    stop() {
      isStopped = true;
      clearTimeout(timer);
    },
  };
};
