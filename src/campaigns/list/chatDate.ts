/*
 * Turns a date into a short label for a chat's row, relative to today.
 */
import { getSyncTimestamp } from '../../core/clock';
import { t } from '../../i18n';
import dayjs from '../../i18n/dates';

/** The nearer the day, the less of it is said. */
export const getFormattedChatDate = (
  date: Date | null | undefined,
  now: Date | number = getSyncTimestamp(),
) => {
  if (!date) return '--/--';
  const day = dayjs(date);
  const today = dayjs(now).startOf('day');
  if (day.isSame(today, 'day')) return day.format('LT');
  if (day.isSame(today.subtract(1, 'day'), 'day')) return t('shared:common.yesterday');
  // With today 13 January the limit is 7 January at 0:00: later on the 7th gives a weekday, the
  // 6th a date.
  return day.format(day.isAfter(today.subtract(6, 'day')) ? 'ddd' : 'l');
};
