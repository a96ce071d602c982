import dayjs from 'dayjs';
import en from 'dayjs/locale/en';
import calendar from 'dayjs/plugin/calendar';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';
import { device } from '../platform/device';

dayjs.extend(calendar);
dayjs.extend(localizedFormat);
dayjs.extend(relativeTime);

const SAMPLE = new Date(2033, 10, 22, 13);

/** English is written in many countries: most put the day first, and some count the hours to 24. */
export const getEnglishFormats = (region = 'en') => {
  const options = { month: 'numeric', day: 'numeric', hour: 'numeric' } as const;
  const written = new Intl.DateTimeFormat(region, options).format(SAMPLE);
  const isDayFirst = written.startsWith('22');
  const [hours, half] = written.includes('13') ? ['HH', ''] : ['h', ' A'];
  const time = `${hours}:mm${half}`;
  const date = isDayFirst ? 'D MMMM YYYY' : 'MMMM D, YYYY';
  return {
    LTS: `${hours}:mm:ss${half}`,
    LT: time,
    L: isDayFirst ? 'DD/MM/YYYY' : 'MM/DD/YYYY',
    LL: date,
    LLL: `${date} ${time}`,
    LLLL: `dddd, ${date} ${time}`,
  };
};

/** The library's own English has no formats, and its short ones ("l") fail without them. */
export const englishDates = {
  ...en,
  formats: getEnglishFormats(device.getLocales().find(tag => /^en\b/i.test(tag))),
};
dayjs.locale('en', englishDates, true);

/** The date library with the forms that the app uses; it follows the app's language. */
export default dayjs;
