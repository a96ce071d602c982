import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { TextCategory } from '../../kit/Text';
import { Error, Field, Label } from '../FieldParts';
import { useFieldError } from '../fieldHooks';
import type { FieldErrors, FieldProps, LabelledProps } from '../fieldProps';

export interface ChoiceFieldProps<Value> extends FieldProps<Value>, LabelledProps {
  labelCategory?: TextCategory;
  style?: StyleProp<ViewStyle>;
}

interface Props extends LabelledProps {
  error?: FieldErrors;
  labelCategory?: TextCategory;
  style?: StyleProp<ViewStyle>;
  role?: 'radiogroup' | 'group';
  children: (
    pick: <Value>(onChange: ((value: Value) => void) | undefined) => (value: Value) => void,
    hasError: boolean,
  ) => ReactNode;
}

/** The frame of a field that is picked, not typed: its error goes with the next pick. */
export function ChoiceField({
  label,
  subtitle,
  required,
  labelCategory,
  error,
  style,
  role,
  children,
}: Props) {
  const [shownError, clearError] = useFieldError(error);
  return (
    <Field
      role={role}
      accessibilityLabel={role && typeof label === 'string' ? label : undefined}
      style={style}
    >
      <Label label={label} subtitle={subtitle} required={required} category={labelCategory} />
      {children(
        onChange => value => {
          clearError();
          onChange?.(value);
        },
        !!shownError,
      )}
      <Error error={shownError} />
    </Field>
  );
}
