/*
 * Binds the day picker to a form field. `ChoiceField` draws the label, subtitle and error, and
 * hands its child a wrapper for the pick handler, accessibility props and the error flag. The
 * chosen day runs from the calendar through that wrapper into `setDate` of the local value, which
 * was given the form's `onChange`.
 */
import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { MAX_DEFAULT_DATE_100_YEARS, MIN_DEFAULT_DATE_100_YEARS } from '../../../core/layout';
import { ChoiceField, type ChoiceFieldProps } from '../../form/choices/ChoiceField';
import { useLocalValue } from '../../form/fieldHooks';
import { Dash } from '../../kit/rules';
import { useTheme } from '../../theme/ThemeProvider';
import { Datepicker, type DatepickerProps } from './Datepicker';
import type { DateValue } from './dateValues';

/** The line below a field without a frame. */
export function Underline({ hasError, isActive }: { hasError: boolean; isActive?: boolean }) {
  const theme = useTheme();
  // An error outranks the active state.
  const color = hasError ? theme.colorDanger500 : isActive ? theme.colorBasic500 : theme.colorBasic300;
  return <Dash dashThickness={2} dashGap={4} dashLength={6} dashColor={color} />;
}

/**
 * The four omitted picker props are left out because the form side defines or supplies them.
 */
interface FormDatepickerProps
  extends ChoiceFieldProps<DateValue>,
    Omit<DatepickerProps, 'date' | 'onSelect' | 'label' | 'style'> {
  /** Of the control; `style` is that of the whole field. */
  inputStyle?: StyleProp<ViewStyle>;
}

/** A day as a field of a form. */
export const FormDatepicker = memo(function FormDatepicker({
  value,
  onChange,
  label,
  subtitle,
  required,
  labelCategory,
  error,
  style,
  ref,
  field: _field,
  name: _name,
  submit: _submit,
  inputStyle,
  status = 'basic',
  borderStyle,
  min = MIN_DEFAULT_DATE_100_YEARS,
  max = MAX_DEFAULT_DATE_100_YEARS,
  ...picker
}: FormDatepickerProps) {
  // An absent value becomes null, the form's sign for no day.
  const [date, setDate] = useLocalValue<DateValue>(value ?? null, onChange);
  // A label may also be an element, which can serve neither as a spoken name nor as the heading of
  // the dialog; then both stay undefined unless the caller passes them.
  const name = typeof label === 'string' ? label : undefined;
  return (
    <ChoiceField {...{ label, subtitle, required, labelCategory, error, style, ref }}>
      {(pick, spoken, hasError) => (
        <>
          <Datepicker
            accessibilityLabel={name}
            headerTextIOS={name}
            {...picker}
            {...spoken}
            {...{ date, min, max, borderStyle }}
            onSelect={pick<Date>(setDate)}
            status={hasError ? 'danger' : status}
            style={inputStyle}
          />
          {borderStyle === 'dashed' && <Underline hasError={hasError} />}
        </>
      )}
    </ChoiceField>
  );
});
FormDatepicker.displayName = 'Datepicker';
