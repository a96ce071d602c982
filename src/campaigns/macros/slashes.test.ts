import { expect, test } from 'vitest';
import { checkLacksSlashes } from './slashes';

test('only what is no roll misses its slashes, at no letter of a right one', () => {
  const roll = 'See https://a.b: //2d6 + :str:// and //d20//';
  const beginnings = Array.from(roll, (_, i) => roll.slice(0, i + 1));
  expect(beginnings.filter(checkLacksSlashes)).toEqual([]);
  expect(['2d6', ':str: + 1', '//d6// + 2d4', '2d6 //d6'].filter(text => !checkLacksSlashes(text))).toEqual(
    [],
  );
});
