/*
 * Connects one element to the form: it reads value and error by the field's path, passes them in
 * on a clone, and sends changes back to the form. Each field subscribes for itself, so a change
 * elsewhere does not redraw it through the store. It also registers its place by reading order,
 * which `moveOn` is given when editing ends. The clone gets lasting handlers, which lets `Kept`
 * skip drawings where nothing else differs.
 */
import {
  type ComponentType,
  cloneElement,
  memo,
  type ReactElement,
  type Ref,
  useCallback,
  useLayoutEffect,
  useMemo,
  useRef,
  useSyncExternalStore,
} from 'react';
import { useLatest } from './fieldHooks';
import type { FieldProps } from './fieldProps';
import type { FieldHandle, FormController } from './formController';
import type { FormErrors } from './formState';
import { mergeRefs } from './mergeRefs';
import { readPath } from './paths';
import { Submit } from './Submit';

export interface FieldElementProps extends FieldProps<unknown> {
  multiline?: boolean;
  onChangeText?: (text: unknown) => void;
  onPress?: (event: unknown) => void;
  onSubmitEditing?: (values: object) => void;
  ref?: Ref<FieldHandle>;
}
export type FieldElement = ReactElement<FieldElementProps, ComponentType>;

export const isSubmit = (element: ReactElement) => element.type === Submit;

/**
 * With equal counts, finding each old property unchanged in the new ones proves both sets the
 * same. `hasOwn` is needed for a property that was undefined and has given way to another name.
 */
const isSameElement = (a: ReactElement<object>, b: ReactElement<object>) => {
  const before = Object.entries(a.props);
  const now = b.props as Record<string, unknown>;
  return (
    a.type === b.type &&
    a.key === b.key &&
    before.length === Object.keys(now).length &&
    before.every(([name, value]) => Object.hasOwn(now, name) && Object.is(now[name], value))
  );
};

/** Draws an element again only when a property of it has changed. */
const Kept = memo(
  ({ element }: { element: ReactElement<object> }) => element,
  (last, next) => isSameElement(last.element, next.element),
);

interface Props {
  element: FieldElement;
  /** Its number in reading order. */
  index: number;
  form: FormController;
  disabled?: boolean;
  controlledErrors?: FormErrors | null;
}

/** Hands a field of a form its value, error and handlers. */
export function BoundField({ element, index, form, disabled, controlledErrors }: Props) {
  const { props } = element;
  const path = props.field || props.name;
  // A list such as ['a', 0] becomes "a,0", which compares equal from one drawing to the next. It
  // is also the key, so a new path mounts a fresh control.
  const pathKey = path && String(path);
  const value = useSyncExternalStore(form.subscribe, () => path && readPath(form.getValues(), path));
  const failure = useSyncExternalStore(form.subscribe, () => path && readPath(form.getErrors(), path));
  // The form's own error comes first, then the one passed in from outside, then the element's.
  const error = failure || (path && controlledErrors && readPath(controlledErrors, path)) || props.error;

  const latest = useLatest({ element, path, index });
  const handle = useRef<FieldHandle>(null);
  useLayoutEffect(() => {
    const place = { path, handle, submits: props.submit };
    form.places.set(index, place);
    return () => {
      // Another field may have registered under this number by now; only the own entry may be
      // removed.
      if (form.places.get(index) === place) form.places.delete(index);
    };
    // oxlint-disable-next-line react/exhaustive-deps -- a path may be a list that is new at each drawing
  }, [form, index, pathKey, props.submit]);

  const ownRef = props.ref;
  // Stays the same function while the element's ref does; a new one would make React release and
  // set the ref again and would also count as a changed property in `Kept`.
  const setHandle = useCallback((node: FieldHandle | null) => mergeRefs(handle, ownRef)(node), [ownRef]);

  // The same functions for good: they read the field's own handlers when they are called.
  const handlers = useMemo(() => {
    const change = (next: unknown) => {
      // An element without a path, such as a plain button, gets the handlers too but writes
      // nothing to the form.
      if (latest.current.path) form.change(latest.current.path, next);
    };
    return {
      onChange: (next: unknown) => {
        // The field's own handler runs first, so it still finds the form's old value.
        latest.current.element.props.onChange?.(next);
        change(next);
      },
      onChangeText: (text: unknown) => {
        latest.current.element.props.onChangeText?.(text);
        change(text);
      },
      onPress: (event: unknown) => {
        const field = latest.current.element;
        field.props.onPress?.(event);
        return field.props.submit || isSubmit(field) ? form.submit() : undefined;
      },
      onSubmitEditing: () => {
        const field = latest.current;
        field.element.props.onSubmitEditing?.(form.getValues());
        // In a field of several lines the end of editing neither submits nor moves on.
        if (field.element.props.multiline) return undefined;
        return field.element.props.submit ? form.submit() : form.moveOn(field.index);
      },
    };
  }, [form, latest]);

  // These properties replace the element's own. Its handlers are not lost, as the shared ones call
  // them through `latest`.
  const bound = cloneElement(element, {
    ...handlers,
    key: pathKey,
    ref: setHandle,
    value,
    error: error as FieldElementProps['error'],
    disabled: disabled || props.disabled,
  } as FieldElementProps);
  return <Kept element={bound} />;
}
