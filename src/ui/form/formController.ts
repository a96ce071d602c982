import isEmpty from 'lodash/isEmpty';
import type { RefObject } from 'react';
import { type Constraints, validate } from '../../core/validate';
import { canHover } from '../kit/pointer';
import { createFormState, type FormErrors } from './formState';
import { type FieldPath, readPath } from './paths';

/** What a field offers the form. */
export interface FieldHandle {
  focus?: () => void;
  blur?: () => void;
  /** Leads the user to a field that takes no text, which the return key passes by. */
  reveal?: () => void;
}

interface Place {
  path?: FieldPath;
  handle: RefObject<FieldHandle | null>;
  /** Its return key sends the form. */
  submits?: boolean;
}

export interface FormActions<T extends object> {
  /** A rule set, or what answers the errors by path, and nothing when all is well. */
  validateFields?: Constraints | ((values: T) => FormErrors | null | undefined);
  onSubmit?: (values: T) => unknown;
  onChange?: (values: T, previous: T, initial: T) => void;
}

/** Lists, so that the same text given twice is a new error to the field. */
const toLists = (errors: FormErrors) =>
  Object.fromEntries(
    Object.entries(errors).map(([path, error]) => [path, typeof error === 'string' ? [error] : error]),
  );

export type Settle = () => (() => void) | undefined;

/** The form without its drawing. `getActions` answers the screen's latest handlers. */
export const createFormController = <T extends object>(
  initial: T,
  shown: T | null | undefined,
  getActions: () => FormActions<T>,
) => {
  const state = createFormState(initial, shown);
  const places = new Map<number, Place>();
  const settling = new Set<Settle>();
  let isSending = false;

  const getErrors = (): FormErrors | null | undefined => {
    const { validateFields } = getActions();
    return typeof validateFields === 'function'
      ? validateFields(state.getValues())
      : validateFields && validate(state.getValues(), validateFields);
  };

  const focusFailing = (errors: FormErrors) => {
    const failing = [...places]
      .toSorted(([a], [b]) => a - b)
      .flatMap(([, { path, handle }]) =>
        path && readPath(errors, path) && handle.current ? [handle.current] : [],
      );
    const first = failing.find(handle => handle.focus || handle.reveal);
    if (first?.focus) first.focus();
    else first?.reveal?.();
  };

  /** Shows errors, also those that only the server can find, and leads to the first. */
  const refuse = (errors: FormErrors) => {
    state.setErrors(toLists(errors));
    focusFailing(errors);
  };

  return {
    ...state,
    refuse,
    /** The fields in reading order. */
    places,
    /** Fields add what takes over a text that is still being typed; it answers what leads to one that is too long. */
    settling,

    change: (path: FieldPath, value: unknown) => {
      const previous = state.getValues();
      state.change(path, value);
      getActions().onChange?.(state.getValues(), previous, initial);
    },

    /** One at a time: a second return key while the first call is out must not create a second record. */
    submit: () => {
      const { validateFields, onSubmit } = getActions();
      if (!onSubmit) return null;
      if (isSending) return undefined;
      const leadToLong = [...settling].map(settle => settle()).find(Boolean);
      if (validateFields) {
        const errors = getErrors();
        if (errors && !isEmpty(errors)) {
          refuse(errors);
          return undefined;
        }
        state.setErrors(undefined);
      }
      if (leadToLong) {
        leadToLong();
        return undefined;
      }
      const outcome = onSubmit(state.getValues());
      if (outcome instanceof Promise) {
        isSending = true;
        const end = () => {
          isSending = false;
        };
        outcome.then(end, end);
      }
      return outcome;
    },

    checkSubmitsByKey: () => [...places.values()].some(({ submits }) => submits),

    /** To the very next field; when that takes no text, a keyboard on the screen closes, and a real one goes on there. */
    moveOn: (index: number) => {
      const next = places.get(index + 1)?.handle.current;
      if (next?.focus) {
        next.focus();
        // As by the tab key: what is typed replaces what stands there.
        if (canHover() && next instanceof HTMLInputElement) next.select();
      } else if (canHover()) next?.reveal?.();
      else places.get(index)?.handle.current?.blur?.();
    },
  };
};

export type FormController = ReturnType<typeof createFormController<object>>;
