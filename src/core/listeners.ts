/** Whoever wants to hear of something. Who leaves while all are being told hears no more of it. */
export const createListeners = <Told extends unknown[] = []>() => {
  const listeners = new Set<(...told: Told) => void>();
  return {
    /** The returned function ends it. */
    subscribe: (listener: (...told: Told) => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    tell: (...told: Told) => {
      for (const listener of [...listeners]) if (listeners.has(listener)) listener(...told);
    },
  };
};
