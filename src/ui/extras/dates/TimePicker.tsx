/*
 * Edits the time of day of a date and reports a whole date with that time. `TimePicker` owns the
 * error and the frame around the control, and picks a masked text input for browsers or a field
 * with a dialog for phones. Both variants read the same date, or the present when there is none,
 * and both end an edit with `onBlur`, which clears the error before the caller hears of it.
 */
import { memo, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { isWeb } from '../../../core/env';
import dates from '../../../i18n/dates';
import { Error, Field } from '../../form/FieldParts';
import { useFieldError } from '../../form/fieldHooks';
import type { FieldErrors } from '../../form/fieldProps';
import { Input } from '../../form/inputs/Input';
import { maskText } from '../../form/inputs/mask';
import { View } from '../../kit/View';
import { type DateValue, getDate, readTime } from './dateValues';
import { PickerField, type PickerFieldProps, TimeIcon } from './PickerField';
import { PickerModal, type PickerTexts } from './PickerModal';

export interface TimePickerProps extends Omit<PickerFieldProps, 'controlStyle'>, PickerTexts {
  /** The present time when it is absent. */
  date?: DateValue;
  onChange?: (date: Date) => void;
  label?: string;
  error?: FieldErrors;
  onFocus?: () => void;
  onBlur?: () => void;
  /** Of the input. */
  style?: StyleProp<ViewStyle>;
}

/**
 * The input shows this format and masks typing with the pattern below, so the two must keep the
 * same shape.
 */
const FORMAT = 'HH:mm';
const PATTERN = '99:99';

/**
 * The present is taken once at mount, so the shown time does not move with each render and edits
 * keep a steady day.
 */
const useDateOrNow = (date?: DateValue) => {
  const [now] = useState(() => new Date());
  return getDate(date) ?? now;
};

/** The time of a date: typed in browsers, picked on phones. */
export const TimePicker = memo(function TimePicker(props: TimePickerProps) {
  const [error, clearError] = useFieldError(props.error);
  const Control = isWeb ? TypedTime : PickedTime;
  return (
    <Field style={{ marginVertical: 0 }}>
      <Control
        {...props}
        status={error ? 'danger' : props.status}
        onBlur={() => {
          clearError();
          props.onBlur?.();
        }}
      />
      <Error error={error} />
    </Field>
  );
});
TimePicker.displayName = 'TimePicker';

function TypedTime({
  date,
  onChange,
  label,
  style,
  disabled,
  status,
  borderStyle,
  onFocus,
  onBlur,
  ...rest
}: TimePickerProps) {
  const day = useDateOrNow(date);
  // Undefined means that nothing is being typed and the given time shows. An emptied input is an
  // empty string, which `??` leaves on screen.
  const [typed, setTyped] = useState<string>();
  const settle = () => {
    // Typing "0815" is masked to "08:15" and gives 8:15:00 on the day of `day`; "99" is too short
    // and gives undefined.
    const time = typed === undefined ? undefined : readTime(typed, day);
    if (time) onChange?.(time);
    // What is no time gives way to the one before.
    setTyped(undefined);
    onBlur?.();
  };
  return (
    <Input
      accessibilityLabel={rest.accessibilityLabel ?? label}
      placeholder={rest.placeholder}
      value={typed ?? dates(day).format(FORMAT)}
      onChangeText={text => setTyped(maskText(text, PATTERN))}
      inputMode="numeric"
      selectTextOnFocus
      accessoryRight={
        <View pr={13}>
          <TimeIcon />
        </View>
      }
      {...{ disabled, status, borderStyle, style, onFocus }}
      onBlur={settle}
    />
  );
}

function PickedTime({
  date,
  onChange,
  label,
  style,
  onFocus,
  onBlur,
  error: _error,
  ...rest
}: TimePickerProps) {
  const { headerTextIOS = label, confirmTextIOS, cancelTextIOS, ...field } = rest;
  const time = useDateOrNow(date);
  const [isOpen, setOpen] = useState(false);
  // Cancelling and confirming both count as leaving the field, as there is no focus to lose here.
  const close = () => {
    setOpen(false);
    onBlur?.();
  };
  return (
    <>
      <PickerField
        accessibilityLabel={label}
        accessoryRight={TimeIcon}
        {...field}
        text={dates(time).format(FORMAT)}
        isOpen={isOpen}
        onOpen={() => {
          setOpen(true);
          onFocus?.();
        }}
        controlStyle={style}
      />
      <PickerModal
        mode="time"
        date={time}
        {...{ isVisible: isOpen, headerTextIOS, confirmTextIOS, cancelTextIOS }}
        onCancel={close}
        onConfirm={picked => {
          // The dialog reports the blur before the new time; the typed input does it the other way
          // round.
          close();
          onChange?.(picked);
        }}
      />
    </>
  );
}
