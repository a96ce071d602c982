import { expect, test } from 'vitest';
import { findLackingSlashes } from './slashes';

test('a right roll lacks no more than its end while it is typed', () => {
  const roll = 'See https://a.b/1: //2d6 + :str:// and //d20//';
  const beginnings = Array.from(roll, (_, i) => roll.slice(0, i + 1));
  expect(beginnings.filter(text => findLackingSlashes(text) === 'all')).toEqual([]);
  expect(beginnings.filter(text => !findLackingSlashes(text)).at(-1)).toBe(roll);
});

test.each([
  ['2d6', 'all'],
  [':str: + 1', 'all'],
  ['//d6// + 2d4', 'all'],
  ['2d6 //d6', 'all'],
  ['//d6\nHit!', 'all'],
  ['//d20+:dex-mod:', 'begun'],
  ['//d6// and //2 + 3/', 'begun'],
  ['//d6// at https://a.b/1', undefined],
  ['//', undefined],
])('%j lacks %s', (text, lacking) => {
  expect(findLackingSlashes(text)).toBe(lacking);
});
