import { expect, test } from 'vitest';
import { queryObj } from '../db/queryObj';
import { queryRunArray } from './evaluate';

const docs = [
  { key: 'a', n: 2, at: new Date(1000), tag: 'x' },
  { key: 'b', n: 1, at: new Date(2000), tag: null },
  { key: 'c', n: 2, at: new Date(3000), tags: ['x', 'y'], nested: { deep: true } },
  { key: 'd', n: 3, tag: ['x'] },
];
const all = () => queryObj('docs');

test.each([
  ['a value that is not null', all().where('tag', '!=', null), 'ad'],
  ['null is a value', all().where('tag', '==', null), 'b'],
  ['lists equal nothing', all().where('tag', '==', ['x']), ''],
  ['none of what is no list', all().where('tag', 'not-in', 'x'), 'abd'],
  ['a text holds nothing', all().where('tag', 'array-contains', 'x'), 'd'],
  ['dates and milliseconds', all().where('at', '>=', 2000), 'bc'],
  ['a nested field', all().where('nested.deep', '==', true), 'c'],
  ['values of another kind', all().where('n', '<', 'x'), ''],
  ['ties keep their order', all().orderBy('n', 'desc'), 'dacb'],
  ['documents without the field drop out', all().orderBy('at').limit(9), 'abc'],
  ['a limit comes before the end cursor', all().orderBy('n').startAfter(1).limit(2).endBefore(3), 'ac'],
  ['the last two', all().orderBy('n').limitToLast(2), 'cd'],
  ['beyond the end', all().orderBy('n').startAfter(3), ''],
  ['before the start', all().orderBy('n').endAt(0), ''],
])('%s', (_, query, expected) => {
  expect(queryRunArray(docs, query).map(({ key }) => key)).toEqual([...expected]);
});
