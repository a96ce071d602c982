import type { Dayjs, ManipulateType } from 'dayjs';
import dates from '../../../i18n/dates';

type Unit = 'day' | 'month' | 'year';
export type ViewName = 'DATE' | 'MONTH' | 'YEAR';

interface CalendarView {
  /** What a cell stands for. */
  unit: Unit;
  columns: number;
  /** How far the arrows beside the title lead. */
  page: [count: number, unit: ManipulateType];
  /** Formats of the date library, in whose words the calendar speaks every language of the app. */
  title: string;
  cell: string;
  spoken: string;
  /** Where a pick leads, until a day is picked. */
  next?: ViewName;
}

export const CALENDAR_VIEWS: Record<ViewName, CalendarView> = {
  DATE: {
    unit: 'day',
    columns: 7,
    page: [1, 'month'],
    title: 'MMMM YYYY',
    cell: 'D',
    spoken: 'dddd, LL',
  },
  MONTH: {
    unit: 'month',
    columns: 3,
    page: [1, 'year'],
    title: 'YYYY',
    cell: 'MMM',
    spoken: 'MMMM YYYY',
    next: 'DATE',
  },
  YEAR: {
    unit: 'year',
    columns: 3,
    page: [12, 'year'],
    title: 'YYYY',
    cell: 'YYYY',
    spoken: 'YYYY',
    next: 'MONTH',
  },
};

const WEEKS = 6;
const CELLS = 12;

/** The first of what the page is about; its grid may begin earlier. */
const getPageStart = ({ unit }: CalendarView, date: Dayjs) => {
  if (unit === 'day') return date.startOf('month');
  return unit === 'month' ? date.startOf('year') : date.startOf('year').subtract(date.year() % CELLS, 'year');
};

const getCells = (view: CalendarView, date: Dayjs) => {
  const start = getPageStart(view, date);
  // The language says on which day a week begins.
  const first = view.unit === 'day' ? start.startOf('week') : start;
  return Array.from({ length: view.unit === 'day' ? 7 * WEEKS : CELLS }, (_, i) => first.add(i, view.unit));
};

/** The page that holds the date, row by row. */
export const getRows = (view: CalendarView, date: Dayjs) => {
  const cells = getCells(view, date);
  return Array.from({ length: cells.length / view.columns }, (_, row) =>
    cells.slice(row * view.columns, (row + 1) * view.columns),
  );
};

export const isOnPage = (view: CalendarView, date: Dayjs, cell: Dayjs) =>
  getPageStart(view, date).isSame(getPageStart(view, cell));

export const turnPage = ({ page: [count, unit] }: CalendarView, date: Dayjs, way: number) =>
  date.add(way * count, unit);

export const getTitle = (view: CalendarView, date: Dayjs) => {
  const start = getPageStart(view, date);
  const title = start.format(view.title);
  return view.unit === 'year' ? `${title} – ${start.add(CELLS - 1, 'year').format(view.title)}` : title;
};

export interface Range {
  min?: Date;
  max?: Date;
}

const overlaps = ({ min, max }: Range, start: Dayjs, end: Dayjs) =>
  !(min && end.isBefore(min)) && !(max && start.isAfter(max));

export const isInRange = ({ unit }: CalendarView, range: Range, cell: Dayjs) =>
  overlaps(range, cell.startOf(unit), cell.endOf(unit));

export const isPageInRange = (view: CalendarView, range: Range, date: Dayjs) => {
  const start = getPageStart(view, date);
  return overlaps(range, start, turnPage(view, start, 1).subtract(1, 'millisecond'));
};

export const keepInRange = ({ min, max }: Range, date: Dayjs) => {
  if (min && date.isBefore(min)) return dates(min);
  return max && date.isAfter(max) ? dates(max) : date;
};

type Step = (view: CalendarView, date: Dayjs) => Dayjs;
const by =
  (way: number): Step =>
  ({ unit }, date) =>
    date.add(way, unit);
const byRow =
  (way: number): Step =>
  ({ unit, columns }, date) =>
    date.add(way * columns, unit);
const toRowEnd =
  (place: 0 | -1): Step =>
  (view, date) =>
    getRows(view, date)
      .find(row => row.some(cell => cell.isSame(date, view.unit)))
      ?.at(place) ?? date;

/** Where a key leads from a date. */
export const KEY_STEPS: Record<string, Step> = {
  ArrowLeft: by(-1),
  ArrowRight: by(1),
  ArrowUp: byRow(-1),
  ArrowDown: byRow(1),
  Home: toRowEnd(0),
  End: toRowEnd(-1),
  PageUp: (view, date) => turnPage(view, date, -1),
  PageDown: (view, date) => turnPage(view, date, 1),
};
