import dayjs from 'dayjs';
import en from 'dayjs/locale/en';
import calendar from 'dayjs/plugin/calendar';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';

dayjs.extend(calendar);
dayjs.extend(localizedFormat);
dayjs.extend(relativeTime);

/** The library's own English has no formats, and its short ones ("l") fail without them. */
export const englishDates = {
  ...en,
  formats: {
    LTS: 'h:mm:ss A',
    LT: 'h:mm A',
    L: 'MM/DD/YYYY',
    LL: 'MMMM D, YYYY',
    LLL: 'MMMM D, YYYY h:mm A',
    LLLL: 'dddd, MMMM D, YYYY h:mm A',
  },
};
dayjs.locale('en', englishDates, true);

/** The date library with the forms that the app uses; it follows the app's language. */
export default dayjs;
