/** Values computed from what a reference holds, remembered for each reference. */
import { useMemo } from 'react';
import { useRefMemo } from './refs';

interface KeyedRef {
  path?: unknown;
  hashCode?: () => string;
  isEqual?: (other: never) => boolean;
}

/** References that can only be compared, by the keys that they were given. */
const keys = new Map<string, KeyedRef>();
let lastKey = 0;

/** The same text for references that mean the same. */
export const getKey = (ref: string | KeyedRef | null | undefined | false): string | null => {
  if (!ref) return null;
  if (typeof ref === 'string') return ref;
  if (typeof ref.hashCode === 'function') return ref.hashCode();
  if (typeof ref.path === 'string') return ref.path;
  for (const [key, known] of keys) if (ref.isEqual?.(known as never)) return key;
  const key = `_dbrk${++lastKey}`;
  keys.set(key, ref);
  return key;
};
export const resetKeys = () => keys.clear();

/** Remembers its last call. */
export const createSimpleSelector = <Value, Result>(compute: (value: Value, key?: unknown) => Result) => {
  let last: { value: Value; key: unknown; result: Result } | undefined;
  return (value: Value, key?: unknown) => {
    if (!last || last.value !== value || last.key !== key) last = { value, key, result: compute(value, key) };
    return last.result;
  };
};

export const createRefSelector = <Value, Result>(compute: (value: Value) => Result) => {
  const selectors = new Map<string | null, (value: Value) => Result>();
  const getSelector = (ref: Parameters<typeof getKey>[0]) => {
    const key = getKey(ref);
    const selector = selectors.get(key) ?? createSimpleSelector(compute);
    selectors.set(key, selector);
    return selector;
  };
  return {
    getSelector,
    resetSelectors: () => selectors.clear(),
    useSelector: (ref: Parameters<typeof getKey>[0]) => {
      const held = useRefMemo(ref);
      return useMemo(() => getSelector(held), [held]);
    },
  };
};

export const getMapFromData = <T extends { key: string }>(list: readonly T[] | undefined) =>
  new Map(list?.map(item => [item.key, item]));
