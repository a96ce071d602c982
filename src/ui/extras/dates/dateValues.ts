import type { Dayjs } from 'dayjs';
import dates from '../../../i18n/dates';

/** The cloud's own kind of date. */
interface Timestamp {
  seconds: number;
  toDate(): Date;
}
/** What a picker shows; it reports dates. */
export type DateValue = Date | string | number | Dayjs | Timestamp | null;

export const isFirebaseDate = (value: unknown): value is Timestamp =>
  !!(value as Partial<Timestamp> | null | undefined)?.seconds;

/** Nothing for what is no date. */
export const getDate = (value?: DateValue) => {
  if (!value) return undefined;
  const date = dates(isFirebaseDate(value) ? value.toDate() : value);
  return date.isValid() ? date.toDate() : undefined;
};

/** The day of one date at the time of another. */
export const joinDayAndTime = (day: Date, time: Date) => {
  const joined = new Date(day);
  joined.setHours(time.getHours(), time.getMinutes(), time.getSeconds(), 0);
  return joined;
};

/** "930" and "09:30" are half past nine. */
export const readTime = (text: string, day: Date) => {
  const [, hour, minute] = /^(\d{1,2})(\d{2})$/.exec(text.replace(':', '')) ?? [];
  if (!hour || !minute || Number(hour) > 23 || Number(minute) > 59) return undefined;
  const time = new Date(day);
  time.setHours(Number(hour), Number(minute), 0, 0);
  return time;
};

/** How the app's language writes a date: "DD.MM.YYYY". */
export const getDateFormat = () => dates.Ls[dates.locale()]?.formats.L ?? 'L';
