import { type ReactNode, type Ref, useId, useImperativeHandle, useRef } from 'react';
import type { View as PlatformView, StyleProp, ViewStyle } from 'react-native';
import { isWeb } from '../../../core/env';
import type { TextCategory } from '../../kit/Text';
import { Error, Field, Label } from '../FieldParts';
import { useFieldError } from '../fieldHooks';
import type { FieldErrors, FieldProps, LabelledProps } from '../fieldProps';
import type { FieldHandle } from '../formController';

export interface ChoiceFieldProps<Value> extends FieldProps<Value>, LabelledProps {
  labelCategory?: TextCategory;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<FieldHandle>;
}

interface Props extends LabelledProps {
  error?: FieldErrors;
  labelCategory?: TextCategory;
  style?: StyleProp<ViewStyle>;
  /** Of what has several controls; a single one takes `spoken` itself. */
  role?: 'radiogroup' | 'group';
  ref?: Ref<FieldHandle>;
  children: (
    pick: <Value>(onChange: ((value: Value) => void) | undefined) => (value: Value) => void,
    spoken: object,
    hasError: boolean,
  ) => ReactNode;
}

/** Browsers scroll to what gets the focus. */
const focusControl = (frame: PlatformView | null) => {
  if (isWeb) (frame as HTMLElement | null)?.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
};

/** The frame of a field that is picked, not typed: its error goes with the next pick. */
export function ChoiceField({
  label,
  subtitle,
  required,
  labelCategory,
  error,
  style,
  role,
  ref,
  children,
}: Props) {
  const id = useId();
  const frame = useRef<PlatformView>(null);
  useImperativeHandle(ref, () => ({ reveal: () => focusControl(frame.current) }));
  const [shownError, clearError] = useFieldError(error);
  // Not among the shared types, though browsers read them out.
  const spoken: object = {
    'aria-describedby': shownError ? id : undefined,
    'aria-invalid': !!shownError || undefined,
    'aria-required': (role !== 'group' && required) || undefined,
  };
  return (
    <Field
      ref={frame}
      role={role}
      {...(role && spoken)}
      accessibilityLabel={role && typeof label === 'string' ? label : undefined}
      style={style}
    >
      <Label label={label} subtitle={subtitle} required={required} category={labelCategory} />
      {children(
        onChange => value => {
          clearError();
          onChange?.(value);
        },
        spoken,
        !!shownError,
      )}
      <Error id={id} label={label} error={shownError} />
    </Field>
  );
}
