/*
 * Tests the date helpers directly, and the pickers through what a user sees and clicks. The
 * components run in their browser form: calendars open in a popover and take a click at once, and
 * times are typed. Elements are found by role and spoken name, so the tests also hold the
 * accessible names and the date formats in place. The language of the date library is shared by
 * all tests and has to be put back after each one.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { i18n, LANGUAGES } from '../../../i18n';
import dates from '../../../i18n/dates';
import { Form } from '..';
import { Calendar } from './Calendar';
import { CALENDAR_VIEWS, getRows, KEY_STEPS } from './calendarViews';
import { DateTimepicker } from './DateTimepicker';
import { getDate, readTime } from './dateValues';
import { PaperDatePicker } from './PaperDatePicker';
import { TimePicker } from './TimePicker';

/**
 * Months count from 0, so this is Saturday, March 14. The odd 5 seconds show whether an edit keeps
 * or clears them.
 */
const EVENING = new Date(2026, 2, 14, 19, 30, 5);

beforeEach(() => i18n.init({ lng: 'en' }));
afterEach(() => void dates.locale('en'));

test('a date is read from all that records hold, and what is none is nothing', () => {
  // `seconds` must not be 0 here, since a truthy value is what marks a timestamp.
  const stamp = { seconds: 5, toDate: () => EVENING };
  expect([stamp, EVENING, EVENING.toISOString(), dates(EVENING)].map(getDate)).toEqual([
    EVENING,
    EVENING,
    EVENING,
    EVENING,
  ]);
  // A day without a time means local midnight, whereas `new Date` would read the same string as
  // UTC.
  expect(getDate('2026-03-14')).toEqual(new Date(2026, 2, 14));
  // The first three stop at the check for empty values, "soon" only at the validity check.
  expect(['', null, undefined, 'soon'].map(getDate)).toEqual([undefined, undefined, undefined, undefined]);
});

test.each([
  ['930', '9:30'],
  ['00:05', '0:05'],
  ['23:59', '23:59'],
  ['24:00', undefined],
  ['12:60', undefined],
  ['7', undefined],
  ['', undefined],
])('the typed time %j reads %s', (text, time) => {
  expect(readTime(text, EVENING) && dates(readTime(text, EVENING)).format('H:mm')).toBe(time);
});

test.each(Object.keys(LANGUAGES))('the week of %s has seven days, and the keys move in it', async id => {
  await i18n.changeLanguage(id);
  // Awaited before the rows are built, because the locale decides on which weekday they begin.
  await i18n.dateLocale.setLocale(dates, id);
  const view = CALENDAR_VIEWS.DATE;
  const start = dates(EVENING);
  const [first] = getRows(view, start);
  expect(first?.[0]?.day()).toBe(id === 'en' || id === 'pt-BR' ? 0 : 1);
  expect(new Set(first?.map(day => day.format('dd'))).size).toBe(7);
  const go = (...keys: string[]) =>
    keys.reduce((date, key) => KEY_STEPS[key]?.(view, date) ?? date, start).format('YYYY-MM-DD');
  // 14 + 7 + 1 = 22.
  expect(go('ArrowDown', 'ArrowRight')).toBe('2026-03-22');
  // A month on and back returns to the 14th, then 14 - 7 - 1 = 6.
  expect(go('PageDown', 'PageUp', 'ArrowUp', 'ArrowLeft')).toBe('2026-03-06');
  expect(dates(go('Home')).day()).toBe(first?.[0]?.day());
});

test('only days in the range and past the filter are picked, and arrows end where it does', () => {
  const pick = vi.fn();
  render(
    <Calendar
      date={EVENING}
      min={new Date(2026, 2, 10)}
      max={new Date(2026, 2, 20)}
      filter={day => day.getDate() !== 13}
      onSelect={pick}
    />,
  );
  // 9 and 21 lie outside the range and 13 is filtered out; 10 and 20 are the limits themselves and
  // still count.
  for (const day of [9, 13, 21, 10, 20]) {
    fireEvent.click(screen.getByRole('gridcell', { name: new RegExp(`March ${day}, 2026`) }));
  }
  expect(pick.mock.calls.map(([date]) => (date as Date).getDate())).toEqual([10, 20]);
  // February ends before the minimum of March 10, so its arrow leads nowhere.
  expect(screen.getByRole('button', { name: 'February 2026' }).ariaDisabled).toBe('true');
});

test('the way from a year over a month to a day', () => {
  const pick = vi.fn();
  // The 31st is chosen on purpose: February has no such day. The page of years runs from 2016 to
  // 2027, as 2026 % 12 is 10, and so offers 2024.
  render(<Calendar date={new Date(2026, 0, 31)} onSelect={pick} />);
  fireEvent.click(screen.getByRole('button', { name: 'January 2026' }));
  fireEvent.click(screen.getByRole('gridcell', { name: '2024' }));
  fireEvent.click(screen.getByRole('gridcell', { name: 'February 2024' }));
  fireEvent.click(screen.getByRole('gridcell', { name: /February 29, 2024/ }));
  // Picks of a year and a month are steps on the way and are not reported.
  expect(pick).toHaveBeenCalledExactlyOnceWith(new Date(2024, 1, 29));
});

test('a new day keeps the time, a new time the day, and the same again is no change', () => {
  const change = vi.fn();
  render(<DateTimepicker date={EVENING} onChange={change} dateLabel="Day" timeLabel="Time" />);
  const pickDay = (day: number) => {
    fireEvent.click(screen.getByRole('combobox', { name: 'Day' }));
    fireEvent.click(screen.getByRole('gridcell', { name: new RegExp(`March ${day}, 2026`) }));
  };
  const typeTime = (text: string) => {
    const field = screen.getByRole('textbox', { name: 'Time' });
    fireEvent.focus(field);
    fireEvent.change(field, { target: { value: text } });
    fireEvent.blur(field);
    return (field as HTMLInputElement).value;
  };
  // The 14th is already the day, so the joined date is unchanged.
  pickDay(14);
  expect(change).not.toHaveBeenCalled();
  pickDay(20);
  typeTime('0815');
  // The mock does not hand the date back, so the second change starts from the 14th again and not
  // from the 20th. A new day keeps the 5 seconds, a typed time sets them to 0.
  expect(change.mock.calls).toEqual([[new Date(2026, 2, 20, 19, 30, 5)], [new Date(2026, 2, 14, 8, 15)]]);
  // What is no time gives way to the old one on blur.
  expect(typeTime('99')).toBe('19:30');
});

test('a time alone is one of today', () => {
  const change = vi.fn();
  render(<TimePicker label="Time" onChange={change} />);
  const field = screen.getByRole('textbox', { name: 'Time' });
  fireEvent.change(field, { target: { value: '1200' } });
  expect((field as HTMLInputElement).value).toBe('12:00');
  fireEvent.blur(field);
  expect(change).toHaveBeenCalledExactlyOnceWith(new Date(new Date().setHours(12, 0, 0, 0)));
});

test('a form keeps the picked day, and a tile shows it', () => {
  const change = vi.fn();
  render(
    <Form initialValues={{ day: EVENING }} onChange={change}>
      <Form.Datepicker field="day" label="Day" />
    </Form>,
  );
  fireEvent.click(screen.getByRole('combobox', { name: 'Day' }));
  act(() => screen.getByRole('gridcell', { name: /March 1, 2026/ }).click());
  // The plain day field reports midnight and drops the evening time of the initial value.
  expect(change.mock.lastCall?.[0]).toEqual({ day: new Date(2026, 2, 1) });
  expect(screen.getByRole('combobox', { name: 'Day' }).textContent).toContain('03/01/2026');

  expect(render(<PaperDatePicker />).container.textContent).toBe('--');
  // Day, month, weekday and label follow each other without spaces in the text content.
  expect(render(<PaperDatePicker date={EVENING} label="START" />).container.textContent).toBe(
    '14MarSatSTART',
  );
});
