import type { Dayjs } from 'dayjs';

/** The date library's calendar form has no words of its own but English ones. */

type Form = string | ((this: Dayjs) => string);
type CalendarWords = Record<'lastWeek' | 'lastDay' | 'sameDay' | 'nextDay' | 'nextWeek' | 'sameElse', Form>;

const RUSSIAN_LAST = [
  'прошлое воскресенье',
  'прошлый понедельник',
  'прошлый вторник',
  'прошлую среду',
  'прошлый четверг',
  'прошлую пятницу',
  'прошлую субботу',
];
const RUSSIAN_NEXT = [
  'в воскресенье',
  'в понедельник',
  'во вторник',
  'в среду',
  'в четверг',
  'в пятницу',
  'в субботу',
];

/** "a la 1:30", but "a las 2:30". */
const spanish = (day: string) =>
  function (this: Dayjs) {
    return this.format(`${day}[a ${this.hour() === 1 ? 'la' : 'las'}] LT`);
  };

/** Weekdays differ in gender: the words for "last" are given by the number of the weekday. */
const byWeekday = (getForm: (weekday: number) => string) =>
  function (this: Dayjs) {
    return this.format(getForm(this.day()));
  };

export const CALENDAR_WORDS: Record<string, CalendarWords> = {
  de: {
    lastWeek: '[letzten] dddd [um] LT',
    lastDay: '[gestern um] LT',
    sameDay: '[heute um] LT',
    nextDay: '[morgen um] LT',
    nextWeek: 'dddd [um] LT',
    sameElse: 'L',
  },
  en: {
    lastWeek: '[last] dddd [at] LT',
    lastDay: '[yesterday at] LT',
    sameDay: '[today at] LT',
    nextDay: '[tomorrow at] LT',
    nextWeek: 'dddd [at] LT',
    sameElse: 'L',
  },
  es: {
    lastWeek: spanish('[el] dddd [pasado] '),
    lastDay: spanish('[ayer] '),
    sameDay: spanish('[hoy] '),
    nextDay: spanish('[mañana] '),
    nextWeek: spanish('[el] dddd '),
    sameElse: 'L',
  },
  it: {
    lastWeek: byWeekday(day => `${day === 0 ? '[la scorsa]' : '[lo scorso]'} dddd [alle] LT`),
    lastDay: '[ieri alle] LT',
    sameDay: '[oggi alle] LT',
    nextDay: '[domani alle] LT',
    nextWeek: 'dddd [alle] LT',
    sameElse: 'L',
  },
  'pt-br': {
    lastWeek: byWeekday(day => `dddd ${day === 0 || day === 6 ? '[passado]' : '[passada]'} [às] LT`),
    lastDay: '[ontem às] LT',
    sameDay: '[hoje às] LT',
    nextDay: '[amanhã às] LT',
    nextWeek: 'dddd [às] LT',
    sameElse: 'L',
  },
  ru: {
    lastWeek: byWeekday(day => `[в ${RUSSIAN_LAST[day]} в] LT`),
    lastDay: '[вчера в] LT',
    sameDay: '[сегодня в] LT',
    nextDay: '[завтра в] LT',
    nextWeek: byWeekday(day => `[${RUSSIAN_NEXT[day]} в] LT`),
    sameElse: 'L',
  },
};
