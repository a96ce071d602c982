/*
 * Checks the pure steps between stored records, form values, what is sent and what is logged.
 */
import { expect, test } from 'vitest';
import { getLfpEvent, getListingValues, toListing } from './listingForm';

const values = getListingValues(undefined, { key: 'c', description: 'A city that drowned.' });

test('a campaign without a listing begins with its own description and room for everybody', () => {
  expect(values).toMatchObject({
    type: 'rpg',
    description: 'A city that drowned.',
    playerSlots: 9,
    newPlayers: false,
    mature: false,
  });
});

// Offsets are in hours, so UTC-04:30 becomes -4.5. Without a zone the key is absent, not merely
// undefined.
test('the offset goes with its time zone', () => {
  const caracas = toListing({ ...values, timezone: '(UTC-04:30) Caracas' }, true);
  expect(caracas).toMatchObject({ enabled: true, timezoneOffset: -4.5 });
  expect(toListing({ ...values, timezone: null }, false)).not.toHaveProperty('timezoneOffset');
});

// Columns: listed before, listed after, event. The seven facts include an undefined `rpg`, because
// `pick` keeps a key that exists; the other events carry none.
test.each([
  [undefined, false, undefined],
  [undefined, true, 'LFP_ENABLED'],
  [false, true, 'LFP_ENABLED'],
  [true, true, 'LFP_UPDATED_LISTED'],
  [true, false, 'LFP_DISABLED'],
  [false, false, 'LFP_UPDATED_DRAFT'],
])('from %s to %s is told as %s', (before, enabled, name) => {
  const event = getLfpEvent(before, enabled, values);
  expect(event?.[0]).toBe(name);
  expect(Object.keys(event?.[1] ?? {})).toHaveLength(name === 'LFP_ENABLED' ? 7 : 0);
});
