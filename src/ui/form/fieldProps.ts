import type { ReactNode } from 'react';
import type { FieldPath } from './paths';

/** A text, a list of texts or a record of texts. */
export type FieldErrors = string | readonly string[] | Readonly<Record<string, string>> | null;

/** What a form reads on its fields, and what it hands them. A component with these properties is a form field. */
export interface FieldProps<Value> {
  /** Where the form keeps the value. */
  field?: FieldPath;
  /** The same for an element that is a field by `submit` alone. */
  name?: string;
  /** Pressing it, or the keyboard's return key in it, sends the form. */
  submit?: boolean;
  value?: Value;
  onChange?: (value: Value) => void;
  error?: FieldErrors;
  disabled?: boolean;
}

/** What every field gets from its form, and the platform's own components have no use for. */
export const FORM_ONLY = ['field', 'name', 'submit', 'onChange'] as const;

export interface LabelledProps {
  label?: ReactNode;
  subtitle?: string;
  required?: boolean;
}
