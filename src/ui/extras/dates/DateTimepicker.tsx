/*
 * Edits one date through two pickers, one for the day and one for the time. Both show the same
 * current value and report through one function, which drops a choice that changes nothing, clears
 * the error and tells the caller. The value stays with the caller; only the shown error and the
 * focus of the time field live here.
 */
import { memo, useState } from 'react';
import { MIN_DEFAULT_DATE_100_YEARS } from '../../../core/layout';
import { useTranslation } from '../../../i18n';
import { Error, Field, Label } from '../../form/FieldParts';
import { useFieldError } from '../../form/fieldHooks';
import type { FieldProps } from '../../form/fieldProps';
import { Row } from '../../form/Row';
import { Datepicker, type DatepickerProps } from './Datepicker';
import { type DateValue, getDate, joinDayAndTime } from './dateValues';
import { Underline } from './FormDatepicker';
import { TimePicker, type TimePickerProps } from './TimePicker';

interface DateTimepickerProps extends FieldProps<DateValue>, Pick<DatepickerProps, 'min' | 'max' | 'style'> {
  /** Outside a form, in place of `value`. */
  date?: DateValue;
  dateLabel?: string;
  timeLabel?: string;
  required?: boolean;
  borderStyle?: string;
  onFocus?: () => void;
  onBlur?: () => void;
  /**
   * Spread after the shared props, so these can replace limits, status or label, but not the date
   * or the select handler, which come later.
   */
  datePickerProps?: Partial<DatepickerProps>;
  timePickerProps?: Partial<TimePickerProps>;
}

/** A day and its time, side by side. */
export const DateTimepicker = memo(function DateTimepicker({
  value,
  date = value,
  onChange,
  dateLabel,
  timeLabel,
  required,
  style,
  error,
  disabled,
  min = MIN_DEFAULT_DATE_100_YEARS,
  max,
  borderStyle,
  onFocus,
  onBlur,
  datePickerProps,
  timePickerProps,
}: DateTimepickerProps) {
  const { t } = useTranslation();
  const [shownError, clearError] = useFieldError(error);
  // Follows the time field alone, for its underline in the dashed style.
  const [isTyping, setTyping] = useState(false);
  const current = getDate(date);
  const status = shownError ? 'danger' : 'basic';
  const isDashed = borderStyle === 'dashed';
  const names = {
    day: dateLabel ?? t('client:datePicker.date'),
    time: timeLabel ?? t('client:datePicker.time'),
  };

  const change = (next: Date) => {
    // Compared by milliseconds, as two `Date` objects are never identical. Without a current value
    // any choice counts as new.
    if (next.getTime() === current?.getTime()) return;
    clearError();
    onChange?.(next);
  };
  // A picked day is joined with the current value, or with this moment if there is none, so a day
  // can be chosen before a time. Only 'dashed' adds underlines.
  return (
    <Field style={style}>
      <Row>
        <>
          <Label label={names.day} required={required} />
          <Datepicker
            accessibilityLabel={names.day}
            headerTextIOS={names.day}
            {...{ min, max, disabled, status, borderStyle }}
            {...datePickerProps}
            date={current}
            onSelect={day => change(joinDayAndTime(day, current ?? new Date()))}
          />
          {isDashed && <Underline hasError={!!shownError} />}
        </>
        <>
          <Label label={names.time} required={required} />
          <TimePicker
            label={names.time}
            {...{ disabled, status, borderStyle }}
            {...timePickerProps}
            date={current}
            onChange={change}
            onFocus={() => {
              setTyping(true);
              onFocus?.();
            }}
            onBlur={() => {
              // Leaving the time field clears the error even if nothing was changed.
              setTyping(false);
              clearError();
              onBlur?.();
            }}
          />
          {isDashed && <Underline hasError={!!shownError} isActive={isTyping} />}
        </>
      </Row>
      <Error error={shownError} />
    </Field>
  );
});
DateTimepicker.displayName = 'DateTimepicker';
