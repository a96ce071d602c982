import dayjs from '../../../i18n/dates';

const capitalize = (word: string) => word.charAt(0).toLocaleUpperCase() + word.slice(1);

/** "Today" or "Yesterday" in the app's language. */
const getNearDay = (day: 0 | -1) =>
  capitalize(new Intl.RelativeTimeFormat(dayjs.locale(), { numeric: 'auto' }).format(day, 'day'));

/** The day of a message as people name it; by the device's own clock and time zone. */
export const getDayLabel = (sTime: Date | null | undefined, now = new Date()) => {
  const day = dayjs(sTime ?? now);
  const today = dayjs(now).startOf('day');
  if (day.isSame(today, 'day')) return getNearDay(0);
  if (day.isSame(today.subtract(1, 'day'), 'day')) return getNearDay(-1);
  return day.format(day.isBefore(today.subtract(6, 'day')) ? 'ddd, ll' : 'dddd');
};
