import { t } from '../../../i18n';
import dayjs from '../../../i18n/dates';

/** The day of a message as people name it; by the device's own clock and time zone. */
export const getDayLabel = (sTime: Date | null | undefined, now = new Date()) => {
  const day = dayjs(sTime ?? now);
  const today = dayjs(now).startOf('day');
  if (day.isSame(today, 'day')) return t('shared:common.today');
  if (day.isSame(today.subtract(1, 'day'), 'day')) return t('shared:common.yesterday');
  return day.format(day.isBefore(today.subtract(6, 'day')) ? 'ddd, ll' : 'dddd');
};
