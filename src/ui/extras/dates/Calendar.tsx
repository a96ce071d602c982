import type { Dayjs } from 'dayjs';
import { memo, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type View as PlatformView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { isWeb } from '../../../core/env';
import { useTranslation } from '../../../i18n';
import dates from '../../../i18n/dates';
import { Button } from '../../kit/Button';
import { Text } from '../../kit/Text';
import { CalendarCell } from './CalendarCell';
import {
  CALENDAR_VIEWS,
  getRows,
  getTitle,
  isInRange,
  isOnPage,
  isPageInRange,
  KEY_STEPS,
  keepInRange,
  type Range,
  turnPage,
  type ViewName,
} from './calendarViews';
import { type DateValue, getDate } from './dateValues';

type DrawCell = (date: Date) => ReactNode;

export interface CalendarProps {
  date?: DateValue;
  min?: DateValue;
  max?: DateValue;
  onSelect?: (date: Date) => void;
  /** Days for which it is false cannot be picked. */
  filter?: (date: Date) => boolean;
  /** Shows the days of the months beside. */
  boundingMonth?: boolean;
  startView?: ViewName;
  /** In place of the month and year above the days. */
  title?: (date: Date) => string;
  renderDay?: DrawCell;
  renderMonth?: DrawCell;
  renderYear?: DrawCell;
  autoFocus?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The page that is seen, and in it the cell that the keyboard has reached. */
const useReached = (first: Dayjs, { min, max }: Range, takesFocus: boolean) => {
  const [reached, setReached] = useState(() => keepInRange({ min, max }, first));
  const cell = useRef<PlatformView>(null);
  const isSteered = useRef(false);
  useEffect(() => {
    if (!takesFocus || !isWeb) return undefined;
    // After the layer around it, in its own effect, has noted where the focus came from.
    const wait = setTimeout(() => cell.current?.focus(), 0);
    return () => clearTimeout(wait);
  }, [takesFocus]);
  // Before the next key: the cell that had the focus may be on another page.
  useLayoutEffect(() => {
    if (isSteered.current && isWeb) cell.current?.focus();
    isSteered.current = false;
  }, [reached]);
  const reach = (next: Dayjs, steered = false) => {
    isSteered.current = steered;
    setReached(keepInRange({ min, max }, next));
  };
  return { reached, reach, cell };
};

/** Days, months and years to pick from. The arrow keys move in it; the title leads to the years. */
export const Calendar = memo(function Calendar({
  date,
  min,
  max,
  onSelect,
  filter,
  boundingMonth = true,
  startView = 'DATE',
  title,
  renderDay,
  renderMonth,
  renderYear,
  autoFocus = false,
  style,
}: CalendarProps) {
  useTranslation(); // its words are those of the date library, which follows the language
  const selected = getDate(date);
  const range = { min: getDate(min), max: getDate(max) };
  const [viewName, setViewName] = useState(startView);
  const view = CALENDAR_VIEWS[viewName];
  const { reached, reach, cell: reachedCell } = useReached(dates(selected), range, autoFocus);
  const page = dates(reached.valueOf());
  const draw = { DATE: renderDay, MONTH: renderMonth, YEAR: renderYear }[viewName];

  const pick = (cell: Dayjs) => {
    // The day that was reached before stays, as far as the month has it.
    const next = { day: cell, month: page.month(cell.month()), year: page.year(cell.year()) };
    reach(next[view.unit], true);
    if (view.next) setViewName(view.next);
    else onSelect?.(cell.toDate());
  };

  const steer: object = {
    onKeyDown: (event: KeyboardEvent) => {
      const step = KEY_STEPS[event.key];
      if (!step) return;
      event.preventDefault();
      reach(step(view, page), true);
    },
  };

  const drawTurn = (way: 1 | -1) => {
    const next = turnPage(view, page, way);
    return (
      <Button
        appearance="ghost"
        status="basic"
        size="small"
        icon={way < 0 ? 'chevron-left' : 'chevron-right'}
        accessibilityLabel={getTitle(view, next)}
        disabled={!isPageInRange(view, range, next)}
        onPress={() => reach(next)}
      />
    );
  };

  return (
    <View style={[layout.calendar, style]}>
      <View style={layout.header}>
        {drawTurn(-1)}
        <Button
          appearance="ghost"
          status="basic"
          size="small"
          aria-live="polite"
          onPress={() => setViewName(viewName === 'DATE' ? 'YEAR' : 'DATE')}
        >
          {view.unit === 'day' && title ? title(page.toDate()) : getTitle(view, page)}
        </Button>
        {drawTurn(1)}
      </View>
      <View {...GRID} {...steer} accessibilityLabel={getTitle(view, page)}>
        {view.unit === 'day' && (
          <View role="row" style={layout.row}>
            {getRows(view, page)[0]?.map(day => (
              <Text
                key={day.day()}
                category="c1"
                appearance="hint"
                textAlign="center"
                style={layout.weekday}
                aria-label={day.format('dddd')}
                {...HEAD}
              >
                {day.format('dd')}
              </Text>
            ))}
          </View>
        )}
        {getRows(view, page).map(row => (
          <View key={row[0]?.valueOf()} role="row" style={layout.row}>
            {row.map(cell => {
              const isOutside = !isOnPage(view, page, cell);
              const isReached = cell.isSame(page, view.unit);
              const day = cell.toDate();
              if (isOutside && !boundingMonth) return <View key={day.getTime()} style={layout.gap} />;
              return (
                <CalendarCell
                  key={day.getTime()}
                  ref={isReached ? reachedCell : undefined}
                  spoken={cell.format(view.spoken)}
                  isReached={isReached}
                  isSelected={!!selected && cell.isSame(selected, view.unit)}
                  isNow={cell.isSame(dates(), view.unit)}
                  isOutside={isOutside}
                  disabled={!isInRange(view, range, cell) || (view.unit === 'day' && filter?.(day) === false)}
                  onPress={() => pick(cell)}
                >
                  {draw ? draw(day) : cell.format(view.cell)}
                </CalendarCell>
              );
            })}
          </View>
        ))}
      </View>
    </View>
  );
});
Calendar.displayName = 'Calendar';

// The shared types lack these roles.
const GRID: object = { role: 'grid' };
const HEAD: object = { role: 'columnheader' };

const layout = StyleSheet.create({
  calendar: { width: 332, maxWidth: '100%', padding: 8 },
  header: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 4 },
  row: { flexDirection: 'row' },
  weekday: { flex: 1, paddingVertical: 4 },
  gap: { flex: 1 },
});
