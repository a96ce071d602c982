/*
 * Draws a field that shows a day and opens a calendar to change it. In browsers the calendar hangs
 * in a popover and a pick counts at once; elsewhere a dialog holds the choice until it is
 * confirmed. Both ways end in `pick`, which stores the day locally and then calls `onSelect`, so
 * the field shows the new day even when the caller keeps passing the old one. The open flag is
 * held here and shared by the field and the calendar.
 */
import { memo, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { isWeb } from '../../../core/env';
import { useTranslation } from '../../../i18n';
import dates from '../../../i18n/dates';
import { Popover } from '../../kit/Popover';
import { Text } from '../../kit/Text';
import { View } from '../../kit/View';
import { Calendar, type CalendarProps } from './Calendar';
import { getDate, getDateFormat } from './dateValues';
import { CalendarIcon, PickerField, type PickerFieldProps } from './PickerField';
import { PickerModal, type PickerTexts } from './PickerModal';

export interface DatepickerProps
  extends PickerFieldProps,
    PickerTexts,
    Omit<CalendarProps, 'autoFocus' | 'style'> {
  label?: string;
  caption?: string;
  /** A pick closes the calendar. */
  autoDismiss?: boolean;
  /**
   * Of the outer box around label, field and caption; the control itself takes `controlStyle`.
   */
  style?: StyleProp<ViewStyle>;
}

/** The day picked last, also when the caller does not hand it back. */
const useShownDate = (given: CalendarProps['date']) => {
  const date = getDate(given);
  const [shown, setShown] = useState(date);
  const [seen, setSeen] = useState(date);
  // `getDate` builds a new object on each render, so the days are compared by their milliseconds;
  // two absent dates count as equal.
  if (date?.getTime() === seen?.getTime()) return [shown, setShown] as const;
  // Setting state while rendering makes React render again at once, so a new date from the caller
  // replaces a local pick without first showing the old day. `seen` must change too, or this would
  // loop.
  setSeen(date);
  setShown(date);
  return [date, setShown] as const;
};

const BasicDatepicker = memo(function Datepicker({
  date: given,
  min,
  max,
  onSelect,
  filter,
  boundingMonth = false,
  startView,
  title,
  renderDay,
  renderMonth,
  renderYear,
  label,
  caption,
  autoDismiss = true,
  headerTextIOS = label,
  confirmTextIOS,
  cancelTextIOS,
  style,
  ...field
}: DatepickerProps) {
  useTranslation(); // the form of the date follows the language
  const [date, setDate] = useShownDate(given);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const calendar = { min, max, filter, boundingMonth, startView, title, renderDay, renderMonth, renderYear };
  const pick = (picked: Date) => {
    setDate(picked);
    onSelect?.(picked);
  };

  // The caller's field props come after the defaults and may replace them, but not the text or the
  // open state below.
  const drawField = () => (
    <PickerField
      accessibilityLabel={label}
      placeholder={getDateFormat()}
      accessoryRight={CalendarIcon}
      {...field}
      text={date && dates(date).format('L')}
      isOpen={isOpen}
      onOpen={() => setOpen(true)}
    />
  );
  return (
    <View style={style}>
      {!!label && (
        <Text category="label" mb={5}>
          {label}
        </Text>
      )}
      {isWeb ? (
        <Popover
          anchor={drawField}
          visible={isOpen}
          onBackdropPress={close}
          placement="bottom start"
          accessibilityLabel={headerTextIOS}
        >
          <Calendar
            {...calendar}
            date={date}
            autoFocus
            onSelect={picked => {
              // With `autoDismiss` off the popover stays, and the calendar follows the pick
              // through `date`.
              if (autoDismiss) close();
              pick(picked);
            }}
          />
        </Popover>
      ) : (
        <>
          {drawField()}
          <PickerModal
            {...calendar}
            {...{ isVisible: isOpen, date, headerTextIOS, confirmTextIOS, cancelTextIOS }}
            onCancel={close}
            onConfirm={picked => {
              // A confirmed day closes the dialog whatever `autoDismiss` says.
              close();
              pick(picked);
            }}
          />
        </>
      )}
      {!!caption && (
        <Text category="c1" appearance="hint" mt={2}>
          {caption}
        </Text>
      )}
    </View>
  );
});

/** A field with a calendar: beside it in browsers, in a dialog on phones. */
export const Datepicker = Object.assign(BasicDatepicker, {
  displayName: 'Datepicker',
  // What `startView` takes.
  DATE: 'DATE',
  MONTH: 'MONTH',
  YEAR: 'YEAR',
} as const);
