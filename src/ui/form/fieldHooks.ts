import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';

/** Always the value of the last drawing, for handlers that must stay the same function. */
export const useLatest = <T>(value: T) => {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
};

type Handlers = Record<string, ((...args: never[]) => unknown) | undefined>;

/** The same functions at each drawing, which do what the latest do: who takes nothing else new need not draw again. */
export const useSameHandlers = <T extends Handlers>(handlers: T): T => {
  const latest = useLatest(handlers);
  const given = Object.keys(handlers)
    .filter(name => handlers[name])
    .join();
  return useMemo(() => {
    const call =
      (name: string) =>
      (...args: never[]) =>
        latest.current[name]?.(...args);
    return Object.fromEntries(given.split(',').map(name => [name, call(name)])) as T;
  }, [latest, given]);
};

/** The error to show, and what hides it once the user has left the field; the next one that the form gives shows. */
export const useFieldError = <E>(error: E): [error: E | undefined, clear: () => void] => {
  const [seen, setSeen] = useState({ error, isCleared: false });
  const isNew = seen.error !== error;
  if (isNew) setSeen({ error, isCleared: false });
  const clear = useCallback(() => setSeen({ error, isCleared: true }), [error]);
  return [seen.isCleared && !isNew ? undefined : error, clear];
};

/** The value to show, and a setter that reports only real changes, also of several in one go. */
export const useLocalValue = <T>(value: T, onChange?: (value: T) => void) => {
  const heldRef = useLatest(value);
  const setValue = useCallback(
    (next: T | ((held: T) => T)) => {
      const result = typeof next === 'function' ? (next as (held: T) => T)(heldRef.current) : next;
      if (result === heldRef.current) return;
      heldRef.current = result;
      onChange?.(result);
    },
    [heldRef, onChange],
  );
  return [value, setValue] as const;
};
