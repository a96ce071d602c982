import isEqual from 'lodash/isEqual';
import { type DependencyList, useCallback, useMemo, useState } from 'react';
import { followRecord } from './followRecord';

/** The values of a form over a record, whether the user has changed them, and what notes that they are stored. */
export const useEditedRecord = <T>(stored: T) => {
  const [held, setHeld] = useState({ delivered: stored, base: stored, values: stored });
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
  const setSaved = useCallback((saved: T) => setHeld(last => ({ ...last, base: saved })), []);
  const { values, base } = state;
  return { values, base, setValues, setSaved, hasChanges: !isEqual(values, base) };
};

/** The factory reads the values from the record; it runs again whenever a dependency changes. */
export const useLoadableFormState = <T>(factory: () => T, dependencies: DependencyList) => {
  // oxlint-disable-next-line react/exhaustive-deps -- the caller gives them
  const { values, setValues } = useEditedRecord(useMemo(factory, dependencies));
  return [values, setValues] as const;
};
