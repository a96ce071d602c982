/*
 * Checks the English wording of getSince for a date, milliseconds, a missing time and a future
 * time, which is cut back to now.
 */
import { beforeAll, expect, test } from 'vitest';
import { HOUR } from '../core/time';
import { i18n } from '.';
import { getSince } from './since';

beforeAll(() => i18n.init({ lng: 'en' }));

// Times are given as functions, so Date.now() is read when a test runs.
test.each([
  ['a date', () => new Date(Date.now() - 3 * HOUR), '3 hours ago'],
  ['milliseconds', () => Date.now() - 3 * HOUR, '3 hours ago'],
  ['no time', () => undefined, 'a few seconds ago'],
  ['a server whose clock is ahead', () => Date.now() + HOUR, 'a few seconds ago'],
])('%s', (_, getTime, text) => expect(getSince(getTime())).toBe(text));
