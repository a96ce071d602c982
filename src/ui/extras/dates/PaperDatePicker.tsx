/*
 * Draws one day as a tile with its number, month and weekday, an optional label band and two
 * corner slots. The date goes through `getDate` first, so a missing or unreadable one gives a tile
 * with dashes and no spoken name. One text colour is worked out from weekend and highlight and
 * used for all three lines of the day.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../../i18n';
import dates from '../../../i18n/dates';
import { Text } from '../../kit/Text';
import { TouchableOpacity } from '../../kit/Touchable';
import { useTheme } from '../../theme/ThemeProvider';
import { type DateValue, getDate } from './dateValues';

interface PaperDatePickerProps {
  /**
   * Wins over `value` unless it is undefined; an explicit null stays null and shows the dashes.
   */
  date?: DateValue;
  /** The same, as a form gives it. */
  value?: DateValue;
  /**
   * Shown in a coloured band under the day; an empty one draws no band.
   */
  label?: string;
  /** Saturdays and Sundays are red. */
  alertForWeekend?: boolean;
  highlighted?: boolean;
  onPress?: () => void;
  /**
   * Sits in the top left corner, over the page.
   */
  accessory?: ReactNode;
  accessoryRight?: ReactNode;
}

/** A day like a page of a tear-off calendar. */
export const PaperDatePicker = memo(function PaperDatePicker({
  value,
  date = value,
  label,
  alertForWeekend,
  highlighted,
  onPress,
  accessory,
  accessoryRight,
}: PaperDatePickerProps) {
  // Called for its effect alone: the month and weekday names below follow the language.
  useTranslation();
  const theme = useTheme();
  const given = getDate(date);
  const day = given && dates(given);
  // `day()` counts from Sunday as 0 in every language, wherever the week begins. March 14, 2026
  // gives 6 and so is a weekend.
  const isWeekend = !!day && [0, 6].includes(day.day());
  // The weekend colour wins over the highlight, which then still fills the background.
  const color =
    alertForWeekend && isWeekend
      ? theme.textDangerColor
      : highlighted
        ? theme.textAlternateColor
        : theme.textBasicColor;
  return (
    <TouchableOpacity onPress={onPress} style={layout.touch} accessibilityLabel={day?.format('dddd, LL')}>
      <View
        style={[
          layout.page,
          { backgroundColor: highlighted ? theme.textInfoColor : theme.backgroundBasicColor1 },
        ]}
      >
        <View style={[layout.day, { borderColor: theme.borderBasicColor4 }]}>
          <Text category="h5" color={color}>
            {day?.format('D') ?? '--'}
          </Text>
          {!!day && (
            <>
              <Text category="s2" color={color}>
                {day.format('MMM')}
              </Text>
              <Text category="label" color={color}>
                {day.format('ddd')}
              </Text>
            </>
          )}
        </View>
        {!!label && (
          <View style={[layout.label, { backgroundColor: theme.textPrimaryActiveColor }]}>
            <Text category="label" color={theme.colorBasic100}>
              {label}
            </Text>
          </View>
        )}
        {!!accessory && <View style={layout.accessory}>{accessory}</View>}
        {!!accessoryRight && <View style={layout.accessoryRight}>{accessoryRight}</View>}
      </View>
    </TouchableOpacity>
  );
});
PaperDatePicker.displayName = 'PaperDatePicker';

/**
 * The accessories are positioned absolutely, so they do not change the size of the page.
 */
const layout = StyleSheet.create({
  touch: { alignSelf: 'center' },
  page: { minWidth: 80, margin: 5, borderRadius: 5 },
  day: {
    alignItems: 'center',
    padding: 8,
    borderWidth: 1,
    borderTopLeftRadius: 5,
    borderTopRightRadius: 5,
  },
  label: {
    alignItems: 'center',
    paddingHorizontal: 8,
    borderBottomLeftRadius: 5,
    borderBottomRightRadius: 5,
  },
  accessory: { position: 'absolute', top: 0, left: 0 },
  accessoryRight: { position: 'absolute', top: 5, right: 5 },
});
