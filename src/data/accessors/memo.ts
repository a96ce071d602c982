import isEqual from 'lodash/isEqual';
import { useMemo, useRef } from 'react';

/** A list of dependencies that changes only when the value does, by its content. */
export const useDeepCompareMemoize = (value: unknown): [number] => {
  const kept = useRef({ value: undefined as unknown, changes: 0 });
  if (!isEqual(kept.current.value, value)) {
    kept.current = { value, changes: kept.current.changes + 1 };
  }
  return [kept.current.changes];
};

/** Computes again only when the content of the inputs has changed. */
export const useMemoIsEqual = <T>(compute: () => T, inputs: unknown) =>
  useMemo(compute, useDeepCompareMemoize(inputs));
