import isEqual from 'lodash/isEqual';
import isPlainObject from 'lodash/isPlainObject';
import { type DependencyList, useCallback, useMemo, useState } from 'react';

type Fields = Record<string, unknown>;
const isRecord = (value: unknown): value is Fields => isPlainObject(value);

const followField = (value: unknown, stored: unknown, fresh: unknown): unknown => {
  if (isEqual(value, stored)) return fresh;
  if (!isRecord(value) || !isRecord(fresh)) return value;
  const before = isRecord(stored) ? stored : {};
  const fields = new Set([...Object.keys(value), ...Object.keys(fresh)]);
  return Object.fromEntries(
    [...fields].flatMap(field => {
      const followed = followField(value[field], before[field], fresh[field]);
      return followed === undefined ? [] : [[field, followed]];
    }),
  );
};

/** Fields that the user has not edited follow the stored record; an edited one keeps what was typed. */
const followRecord = <T>(values: T, stored: T, fresh: T): T => {
  const followed = followField(values, stored, fresh) as T;
  return isEqual(followed, values) ? values : followed;
};

/**
 * The values of a form over a record that loads late or changes while the form is open. The factory reads them from
 * the record; it runs again whenever a dependency changes.
 */
export const useLoadableFormState = <T>(factory: () => T, dependencies: DependencyList) => {
  const fresh = useMemo(factory, dependencies);
  const [state, setState] = useState({ stored: fresh, values: fresh });
  let { values } = state;
  // Compared by content: the readers report a new load state with every delivery, whether or not a value changed.
  if (fresh !== state.stored && !isEqual(fresh, state.stored)) {
    values = followRecord(values, state.stored, fresh);
    setState({ stored: fresh, values });
  }
  const setValues = useCallback(
    (next: T | ((values: T) => T)) =>
      setState(last => ({
        ...last,
        values: typeof next === 'function' ? (next as (values: T) => T)(last.values) : next,
      })),
    [],
  );
  return [values, setValues] as const;
};
