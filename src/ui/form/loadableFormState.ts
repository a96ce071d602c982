import isEqual from 'lodash/isEqual';
import { type DependencyList, useCallback, useMemo, useState } from 'react';
import { followRecord } from './followRecord';

const NONE: readonly string[] = [];

/**
 * The values of a form over a record, whether the user has changed them, and what notes that they are stored. `overtaken`
 * names the fields that somebody else has changed, until `noteSeen` says that the user knows.
 */
export const useEditedRecord = <T>(stored: T) => {
  const [held, setHeld] = useState({ delivered: stored, base: stored, values: stored, overtaken: NONE });
  let state = held;
  // Compared by content: a screen makes its record anew at each drawing.
  if (stored !== held.delivered && !isEqual(stored, held.delivered)) {
    state = followRecord(held, stored);
    setHeld(state);
  }
  const setValues = useCallback(
    (next: T | ((values: T) => T)) =>
      setHeld(last => ({
        ...last,
        values: typeof next === 'function' ? (next as (values: T) => T)(last.values) : next,
      })),
    [],
  );
  const setSaved = useCallback(
    (saved: T) => setHeld(last => ({ ...last, base: saved, overtaken: NONE })),
    [],
  );
  const noteSeen = useCallback(
    (paths: readonly string[]) =>
      setHeld(last => ({ ...last, overtaken: last.overtaken.filter(path => !paths.includes(path)) })),
    [],
  );
  const { values, base, overtaken } = state;
  return { values, base, overtaken, setValues, setSaved, noteSeen, hasChanges: !isEqual(values, base) };
};

/** The factory reads the values from the record; it runs again whenever a dependency changes. */
export const useLoadableFormState = <T>(factory: () => T, dependencies: DependencyList) => {
  // oxlint-disable-next-line react/exhaustive-deps -- the caller gives them
  const { values, setValues } = useEditedRecord(useMemo(factory, dependencies));
  return [values, setValues] as const;
};
