/*
 * Checks the languages and the owner's age that the starter filters ask for, and the order and
 * number of the listings chosen. Dates are passed in, so no result hangs on the day of the run.
 */
import { expect, test } from 'vitest';
import type { FoundListing } from '../../core/callables';
import { chooseStarters, getStarterFilters } from './starters';

// English is asked for once, not doubled, and alone for a language the table lacks.
test.each([
  ['en', ['English']],
  ['de', ['English', 'Deutsch']],
  ['es-AR', ['English', 'Español']],
  ['nl', ['English']],
])('%s asks for listings in %j', (language, names) =>
  expect(getStarterFilters(language, new Date()).language).toEqual(names),
);

// Months count from 0: two months before 30 April is cut to 28 February, as there is no 30th.
test('owners have been here for two months of the calendar', () => {
  const { ownerCreatedAt } = getStarterFilters('en', new Date(2026, 3, 30, 12));
  expect(new Date(ownerCreatedAt)).toEqual(new Date(2026, 1, 28, 12));
});

test("at most seven with a picture, in the user's language first and else in the server's order", () => {
  // Places 2, 5, 8 and 11 are German, and place 0 has no picture, so it is never chosen.
  const listings = Array.from({ length: 12 }, (_, place) => ({
    key: `${place}`,
    language: place % 3 === 2 ? 'Deutsch' : 'English',
    avatarUrl: place === 0 ? undefined : 'https://example.org/p.png',
  })) as FoundListing[];
  const choose = (language: string) => chooseStarters(listings, language).map(({ key }) => key);
  expect(choose('de')).toEqual(['2', '5', '8', '11', '1', '3', '4']);
  expect(choose('en')).toEqual(['1', '3', '4', '6', '7', '9', '10']);
});
