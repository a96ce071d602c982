import isEqual from 'lodash/isEqual';
import { useMemo, useState } from 'react';

const createKeeper = <T>(isChanged: (held: T, next: T) => boolean) => {
  let held: { value: T } | undefined;
  return (next: T) => {
    if (!held || (next !== held.value && isChanged(held.value, next))) held = { value: next };
    return held.value;
  };
};

/** The value of an earlier drawing for as long as nothing about it has changed. */
export const useKept = <T>(value: T, isChanged: (held: T, next: T) => boolean) => {
  const [keep] = useState(() => createKeeper(isChanged));
  return keep(value);
};

/** What somebody works on stays in sight when its record goes. */
export const useLastSeen = <T>(value: T | undefined) => {
  const [seen, setSeen] = useState(value);
  if (value !== undefined && value !== seen) setSeen(value);
  return value ?? seen;
};

const createChangeCounter = () => {
  let held: unknown;
  let changes = 0;
  return (next: unknown) => {
    if (!isEqual(held, next)) {
      held = next;
      changes++;
    }
    return changes;
  };
};

/** A list of dependencies that changes only when the value does, by its content. */
export const useDeepCompareMemoize = (value: unknown): [number] => {
  const [count] = useState(createChangeCounter);
  return [count(value)];
};

/** Computes again only when the content of the inputs has changed. */
export const useMemoIsEqual = <T>(compute: () => T, inputs: unknown) =>
  // oxlint-disable-next-line react/exhaustive-deps -- the inputs say when
  useMemo(compute, useDeepCompareMemoize(inputs));
