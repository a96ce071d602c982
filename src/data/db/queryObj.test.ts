/*
 * Guards the promises that callers of `queryObj` build on: equal queries share one text and hash,
 * builders never alter the query they start from, and copies keep client objects by identity. The
 * tests compare texts and hashes rather than inner state, and use `toJSON` where the order or
 * number of filters matters.
 */
import { expect, test } from 'vitest';
import { queryObj } from './queryObj';
import type { Op } from './vocabulary';

test('the order of filters does not count, the order of orderings does', () => {
  // Two filters share the field "a", so the operator has to decide between them: "==" sorts before
  // ">".
  const filters: [string, Op, unknown][] = [
    ['b', '==', 1],
    ['a', '>', new Date(0)],
    ['a', '==', 'x'],
  ];
  const build = (list: typeof filters) =>
    list.reduce((query, filter) => query.where(...filter), queryObj('messages'));
  const [one, two] = [build(filters), build(filters.toReversed())];
  expect(one.toString()).toBe(two.toString());
  expect(one.hashCode()).toBe(two.hashCode());
  expect(one.isEqual(two)).toBe(true);
  // Only the text is sorted; `toJSON` keeps the order of adding, so "b" is still first.
  expect(one.toJSON().where?.[0]?.field).toBe('b');
  expect(queryObj('m').orderBy('a').orderBy('b').isEqual(queryObj('m').orderBy('b').orderBy('a'))).toBe(
    false,
  );
});

test('the text leaves out what is not set, and names documents by their paths', () => {
  // The second `startAfter` replaces the first. False and the limit 0 drop out of the text as
  // unset parts, but the 0 inside the cursor list stays, since only whole parts are filtered.
  const query = queryObj('messages', { isCollectionGroup: false })
    .orderBy('seq')
    .startAfter(1)
    .startAfter({ path: 'messages/m' }, 0)
    .limit(0);
  expect(query.toString()).toBe(
    '{"from":"messages","orderBy":[{"field":"seq","direction":"asc"}],"startAfter":["messages/m",0]}',
  );
  expect(
    queryObj('m')
      .endAt({ ref: { path: 'm/1' } })
      .toString(),
  ).toBe('{"from":"m","endAt":["m/1"]}');
  expect(queryObj('m', { isCollectionGroup: true }).isEqual(queryObj('m'))).toBe(false);
});

test('a builder leaves the query as it was that it is called on', () => {
  const open = queryObj('messages').where('status', '==', 0);
  // Asking for the hash here also stores it in `open`, so the later comparison covers the stored
  // value too.
  const before = [open.toString(), open.hashCode()];
  const own = open.where('player', '<', 'me').limit(0);
  expect([open.toString(), open.hashCode()]).toEqual(before);
  expect([open, own].map(query => query.toJSON().where?.length)).toEqual([1, 2]);
  expect([open, own].map(query => query.haveInequality())).toEqual([false, true]);
  expect(own.hashCode()).not.toBe(open.hashCode());
  expect([queryObj('messages'), open].map(query => query.isEmpty())).toEqual([true, false]);
  // A limit of 0 counts as no limit, while a cursor paginates without limiting.
  expect([own, own.limit(1), own.startAt(1)].map(query => [query.isPaginated(), query.isLimited()])).toEqual([
    [false, false],
    [true, true],
    [true, false],
  ]);
});

test('references among the values stay what they are', () => {
  // An instance of a class that points back to itself stands in for a client's reference. It
  // passes through two copies, one in `clone` and one in `toJSON`, and must come out as the same
  // object.
  class Reference {
    path = 'a/1';
    client = this;
  }
  const reference = new Reference();
  expect(queryObj('a').startAt(reference).clone().toJSON().startAt?.[0]).toBe(reference);
});
