/*
 * Runs queries against four fixed documents and compares the keys that come back, in order. The
 * first table goes through `queryObj`, whose conditions are decided by SQLite where a column
 * exists and in memory otherwise; the second passes native conditions straight to the table. The
 * database is shared by the whole suite, so a test that writes to `messages` has to remove its
 * rows again. The last tests cover refusals: unknown columns, and deletions that depend on a field
 * without a column.
 */
import { beforeAll, expect, test } from 'vitest';
import { queryObj } from '../../db/queryObj';
import { type Condition, Q } from '../conditions';
import { createTestDb, keysOf } from './kit';

const db = createTestDb({ indexes: { messages: [['campaignId', 'seq']] } });

// `other` has no column, `seq` has one; d lacks both.
const DOCS = [
  {
    key: 'a',
    campaignId: 'c1',
    seq: 3,
    other: 3,
    read: 0,
    members: ['x', 'y'],
    sentAt: new Date(3000),
    text: 'Zoé',
  },
  {
    key: 'b',
    campaignId: 'c1',
    seq: 1,
    other: 1,
    read: 1,
    members: ['y'],
    sentAt: new Date(1000),
    text: 'zoe',
  },
  {
    key: 'c',
    campaignId: 'c2',
    seq: 2,
    other: 2,
    read: 0,
    members: [],
    sentAt: new Date(2000),
    text: '100%',
  },
  { key: 'd', campaignId: 'c1' },
];
beforeAll(() => db.bulkSet('messages', DOCS));

const all = () => queryObj('messages');

// Each letter of the expected string is one key, in result order. For the limit with a condition
// in memory: `other` below 3 leaves b and c, and c comes first with `seq` 2. Had SQLite applied
// the limit itself, it would have taken a, with `seq` 3, and the condition would then have left
// nothing.
test.each([
  ['equal', all().where('campaignId', '==', 'c1'), 'abd'],
  ['nothing stored', all().where('seq', '==', null), 'd'],
  ['an empty column differs from every value', all().where('seq', '!=', 1), 'acd'],
  ['a missing field of the text meets no condition', all().where('other', '!=', 1), 'ac'],
  ['one of', all().where('seq', 'in', [1, 3, 9]), 'ab'],
  ['one of nothing', all().where('seq', 'in', []), ''],
  ['one of what is no list', all().where('seq', 'in', 1), ''],
  ['none of', all().where('seq', 'not-in', [1, 9]), 'ac'],
  ['a range', all().where('seq', '>', 1).where('seq', '<=', 3), 'ac'],
  ['a range in memory', all().where('other', '>=', 2).where('other', '<', 3), 'c'],
  ['a date', all().where('sentAt', '<', new Date(2500)), 'bc'],
  ['a date given in milliseconds', all().where('sentAt', '==', 3000), 'a'],
  ['a list that holds a value', all().where('members', 'array-contains', 'y'), 'ab'],
  ['a list that holds one of some', all().where('members', 'array-contains-any', ['x', 'q']), 'a'],
  ['empty columns come first', all().orderBy('seq'), 'dbca'],
  ['or last', all().orderBy('seq', 'desc'), 'acbd'],
  ['missing fields of the text drop out', all().orderBy('other', 'desc'), 'acb'],
  ['one ordering in memory takes all of them there', all().orderBy('campaignId').orderBy('other'), 'bac'],
  ['a limit', all().where('campaignId', '==', 'c1').orderBy('seq', 'desc').limit(2), 'ab'],
  [
    'a limit counts only what meets the conditions in memory',
    all().where('other', '<', 3).orderBy('seq', 'desc').limit(1),
    'c',
  ],
  ['the last of a limit', all().orderBy('seq').limitToLast(2), 'ca'],
  ['cursors', all().orderBy('seq').startAfter(1).endAt(3), 'ca'],
  ['cursors downwards', all().orderBy('seq', 'desc').startAt(2), 'cb'],
  ['cursors in memory', all().orderBy('other', 'desc').startAfter(3).endBefore(1), 'c'],
])('%s', async (_, query, expected) => {
  const keys = [...expected];
  // Documents, ids and count are separate ways to ask, and have to agree also when part of the
  // query is decided in memory.
  expect(keysOf(await db.queryFromDb(query))).toEqual(keys);
  expect(await db.queryIds(query)).toEqual(keys);
  expect(await db.queryCountFromDb(query)).toBe(keys.length);
});

const { where, eq, notEq, oneOf, like, or, and, sortBy, take, sanitizeLikeString } = Q;

// In "groups", b matches by `seq` 1, and c by the inner pair: its `seq` 2 is not 3 and its
// campaign is c2. In the long list only index 0 yields a real key, so one match must be found
// among 40,000 values.
test.each<[string, Condition[], string]>([
  ['a field name stands for its column', [where('campaignId', eq('c2'))], 'c'],
  ['so does the column', [where('idx_string_0', eq('c2'))], 'c'],
  [
    'groups',
    [or(where('idx_number_0', eq(1)), and(where('idx_number_0', notEq(3)), where('idx_string_0', eq('c2'))))],
    'bc',
  ],
  ['an empty group', [or()], ''],
  ['a pattern', [where('text', like(`%${sanitizeLikeString('zo')}%`))], 'ab'],
  ['a pattern with other capitals', [where('text', like(`%${sanitizeLikeString('ZOÉ')}%`))], 'a'],
  ['letters of another alphabet', [where('text', like(`%${sanitizeLikeString('Зоя')}%`))], ''],
  ['a percent sign of the user', [where('text', like(`%${sanitizeLikeString('0%')}`))], 'c'],
  ['sorted and cut', [sortBy('idx_number_0', 'desc'), take(2)], 'ac'],
  [
    'a long list',
    [where('doc', oneOf(Array.from({ length: 40_000 }, (_, i) => (i ? `id ${i}` : 'a'))))],
    'a',
  ],
])('native conditions: %s', async (_, conditions, expected) => {
  expect(keysOf(await db.queryNative('messages', conditions))).toEqual([...expected]);
  // The count respects a `take` as well: "sorted and cut" counts 2 and not 4.
  expect(await db.queryNativeCount('messages', conditions)).toBe(expected.length);
});

test('a column that the table does not have is refused, whatever is written in its name', async () => {
  // This is no mapped field, so the name is passed on unchanged, and the query must reject instead
  // of returning rows.
  await expect(db.queryNative('messages', [where('x" or 1=1 --', eq(1))])).rejects.toThrow('No column');
});

test('deleting by a query refuses what only memory could decide', async () => {
  // `other` has no mapping, so `n` lives in the text and the condition on it is left for memory.
  await db.bulkSet('other', [
    { key: 'a', n: 1 },
    { key: 'b', n: 2 },
  ]);
  await expect(db.delQuery(queryObj('other').where('n', '==', 1))).rejects.toThrow(
    'Query have unresolved parts: {"from":"other"',
  );
  // The refusal has to come before anything is deleted, so both documents are still there.
  expect(await db.countAll('other')).toBe(2);
  await db.bulkSet('messages', [{ key: 'x', campaignId: 'c9' }]);
  // `campaignId` has a column, so SQLite can decide alone. Deleting permanently also restores the
  // shared documents to the four of the start.
  expect(await db.delQueryPermanently(queryObj('messages').where('campaignId', '==', 'c9'))).toEqual(['x']);
  expect(await db.getFromDb('messages', 'x')).toBeUndefined();
});
