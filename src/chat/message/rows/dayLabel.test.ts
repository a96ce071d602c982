/*
 * Checks getDayLabel against a fixed now, at the edges where its wording changes.
 */
import { beforeAll, expect, test } from 'vitest';
import { i18n } from '../../../i18n';
import { getDayLabel } from './dayLabel';

beforeAll(() => i18n.init({ lng: 'en' }));

/**
 * Six days back, 4 June still gives its weekday; a minute before it begins, the date is written
 * out.
 */
const now = new Date(2026, 5, 10, 9); // a Wednesday

test.each([
  [undefined, 'Today'],
  [new Date(2026, 5, 10), 'Today'],
  [new Date(2026, 5, 9, 23, 59), 'Yesterday'],
  [new Date(2026, 5, 8), 'Monday'],
  [new Date(2026, 5, 4), 'Thursday'],
  [new Date(2026, 5, 3, 23, 59), 'Wed, Jun 3, 2026'],
])('%s is %s', (sTime, label) => {
  expect(getDayLabel(sTime, now)).toBe(label);
});
