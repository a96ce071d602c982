/*
 * Turns the stored record of supporters into a list of tiers, each with its people in order of
 * name, and holds the name and picture that belong to a tier.
 */
import upperCase from 'lodash/upperCase';
import d4 from '../../../common/assets/images/dice/d4.png';
import d8 from '../../../common/assets/images/dice/d8.png';
import d12 from '../../../common/assets/images/dice/d12.png';
import d20 from '../../../common/assets/images/dice/d20.png';
import d100 from '../../../common/assets/images/dice/d100.png';
import { listToSection } from '../../core/helpers';

/** As they lie in the database, by the id of each supporter. */
export type Patrons = Record<string, { n?: string; t?: number | string } | string>;

export const TIERS: Record<number, { name: string; die?: typeof d4 }> = {
  200: { name: 'Needle' },
  400: { name: 'Dagger', die: d4 },
  800: { name: 'Longsword', die: d8 },
  1200: { name: 'Greataxe', die: d12 },
  2000: { name: 'Fireball', die: d20 },
  10_000: { name: "Dragon's Breath", die: d100 },
};

/**
 * Lodash's `upperCase` also drops punctuation, so "_bob" and "Bob" both sort as "BOB". A missing
 * name gives an empty key and comes first.
 */
const getSortKey = ({ n }: { n?: string }) => upperCase(n);

/** From the highest tier down, each by name. Who has no tier is left out. */
export const getTiers = (patrons: Patrons | undefined) => {
  // Entries that are plain strings are dropped. The number 800 and the text "800" both become 800
  // and so share a tier, while a missing tier becomes NaN.
  const people = Object.entries(patrons ?? {}).flatMap(([key, entry]) =>
    typeof entry === 'object' ? [{ key, n: entry.n, t: Number(entry.t ?? Number.NaN) }] : [],
  );
  // Comparing with NaN would make the order unreliable, so it counts as 0 here and sinks to the
  // end.
  people.sort((a, b) => (b.t || 0) - (a.t || 0));
  return listToSection(people, 't').map(({ title, data }) => ({
    tier: title,
    people: data
      .map(person => ({ ...person, sortKey: getSortKey(person) }))
      .sort((a, b) => (a.sortKey < b.sortKey ? -1 : Number(a.sortKey > b.sortKey))),
  }));
};
