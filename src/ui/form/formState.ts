import { createListeners } from '../../core/listeners';
import type { ValidationErrors } from '../../core/validate';
import { type FieldPath, writePath } from './paths';

/** By path; a text, or a list of texts. */
export type FormErrors = Readonly<Record<string, unknown>>;

/**
 * What a form holds. Fields listen to it one by one, so a change redraws the field that it touches and nothing else.
 * `shown` are the values that the screen holds at the start, if it holds any.
 */
export const createFormState = <T extends object>(initial: T, shown?: T | null) => {
  let values = initial;
  let followed = shown ?? null;
  let errors: FormErrors | ValidationErrors | undefined;
  const { subscribe, tell } = createListeners();

  // A screen hands each state back that it was told of. When it is slow, an older one arrives after the next letter
  // has been typed, and must not undo it.
  const reported = new WeakMap<object, number>();
  let count = 0;
  let acknowledged = 0;

  return {
    initial,
    getValues: () => values,
    getErrors: () => errors,

    subscribe,

    change: (path: FieldPath, value: unknown) => {
      values = writePath(values, path, value);
      count += 1;
      reported.set(values, count);
      tell();
    },

    /** Takes over what the screen holds now; nothing leads back to the first values. */
    follow: (given: T | null | undefined) => {
      const next = given ?? null;
      if (next === followed) return;
      followed = next;
      const rank = next ? (reported.get(next) ?? 0) : 0;
      const isEcho = rank > acknowledged;
      acknowledged = isEcho ? rank : count;
      if (isEcho) return;
      values = next ?? initial;
      tell();
    },

    setErrors: (next: FormErrors | undefined) => {
      errors = next;
      tell();
    },
  };
};
