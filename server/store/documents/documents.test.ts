/*
 * Checks the document store on one temporary database that all tests here share. Values and paths
 * must turn into bytes that sort in the expected order, since filters and indexes compare those
 * bytes. On top of that, random queries run both through the store and through a plain scan of the
 * same documents, and the two answers must agree. The last test covers failed batches and commit
 * times.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { createClock } from '../clock';
import { type Database, openDatabase } from '../database';
import { createCondition, type Filter, OPERATORS, type Operator, toField } from './filter';
import { createDocumentStore, type DocumentStore } from './index';
import { encodePath, encodeValue } from './order';
import { valueFromPlain } from './plain';
import { type Cursor, completeOrder, matches, orderKey, type Query, type StoredDocument } from './query';
import type { Value } from './value';

const folder = mkdtempSync(join(tmpdir(), 'zund-'));
let database: Database;
let store: DocumentStore;
beforeAll(() => {
  database = openDatabase(folder);
  store = createDocumentStore(database, createClock(database));
});
afterAll(() => {
  database.close();
  rmSync(folder, { recursive: true });
});

/**
 * A write as `commit` takes it. Tests spread it to turn it into a delete or to add a condition
 * such as `exists`.
 */
const put = (path: string, data: object) => ({
  kind: 'update' as const,
  path,
  fields: valueFromPlain(data).mapValue?.fields ?? {},
  transforms: [],
});
/**
 * Dots in the name split it into a path, so 'a.b' means b inside a.
 */
const where = (name: string, operator: Operator, value: unknown): Filter =>
  createCondition(toField(name.split('.')), operator, valueFromPlain(value));

test('values sort as the real service sorts them', () => {
  const sorted: Value[] = [
    { nullValue: 'NULL_VALUE' },
    { booleanValue: false },
    { booleanValue: true },
    { doubleValue: 'NaN' },
    { doubleValue: '-Infinity' },
    { integerValue: '-9223372036854775808' },
    { integerValue: '-9007199254740993' },
    { integerValue: '-9007199254740992' },
    { doubleValue: -1.5 },
    { integerValue: '0' },
    { doubleValue: 0.1 },
    { integerValue: '9007199254740992' },
    { integerValue: '9007199254740993' },
    { doubleValue: 1e300 },
    { timestampValue: '1969-12-31T23:59:59.999Z' },
    { timestampValue: '2027-01-01T00:00:00Z' },
    { timestampValue: '2027-01-01T00:00:00.000001Z' },
    { stringValue: '' },
    { stringValue: 'a' },
    { stringValue: 'a\0' },
    { stringValue: 'a\0b' },
    { stringValue: 'ab' },
    { stringValue: 'é' },
    { stringValue: '\uffee' },
    { stringValue: '😀' },
    { bytesValue: '' },
    { bytesValue: '/w==' },
    { referenceValue: 'projects/p/databases/d/documents/a/b' },
    { geoPointValue: { latitude: -1, longitude: 5 } },
    { geoPointValue: { latitude: 1, longitude: -5 } },
    { arrayValue: {} },
    { arrayValue: { values: [{ integerValue: '1' }] } },
    { arrayValue: { values: [{ integerValue: '1' }, { nullValue: 'NULL_VALUE' }] } },
    { arrayValue: { values: [{ integerValue: '2' }] } },
    { mapValue: {} },
    { mapValue: { fields: { a: { integerValue: '1' } } } },
    { mapValue: { fields: { b: { integerValue: '0' }, a: { integerValue: '1' } } } },
    { mapValue: { fields: { a: { integerValue: '2' } } } },
  ];
  const keys = sorted.map(encodeValue);
  // `sort` works in place, so a copy is sorted and compared with the order written above.
  expect([...keys].sort(Buffer.compare)).toEqual(keys);
  // A whole number and a double of equal value need the same bytes: an EQUAL condition covers just
  // the stretch around one key, and would miss the other spelling.
  for (const pair of [
    ['0', '-0'],
    ['3', 3],
  ] as const) {
    expect(encodeValue({ integerValue: pair[0] })).toEqual(encodeValue({ doubleValue: pair[1] }));
  }
  // Numbered ids come before names, and a document's descendants before its next sibling. As plain
  // text 'a/b-' would come before 'a/b/c/d', because "-" is below "/".
  const paths = ['a/__id-5__', 'a/__id7__', 'a/b', 'a/b/c/d', 'a/b-', 'a-/a'].map(encodePath);
  expect([...paths].sort(Buffer.compare)).toEqual(paths);
});

describe('queries find through an index what a look at every document finds', () => {
  const documents: StoredDocument[] = [];
  // The fixed seed gives the same documents and queries on each run, so a failure can be repeated.
  // Results go from 0 to `below` - 1. One draw more or less changes all that follow.
  const random = (() => {
    let seed = 7;
    return (below: number) => {
      seed = (seed * 48271) % 2147483647;
      return seed % below;
    };
  })();
  const pick = <T>(list: readonly T[]): T => list[random(list.length)] as T;
  const values = [null, false, true, Number.NaN, -1, 0, 1, 1.5, 2, 'a', 'b', new Date(0)];

  beforeAll(() => {
    for (let i = 0; i < 300; i++) {
      const data: Record<string, unknown> = { tags: Array.from({ length: random(3) }, () => pick(values)) };
      // About one document in eight lacks a given field, which no condition on that field may
      // match.
      for (const name of ['a', 'b', 'c']) if (random(8)) data[name] = pick(values);
      // 300 turns share 250 ids, so some writes may meet a document that is there already. The
      // room 'r1-' sorts close to 'r1' and must not slip into its results.
      store.commit([put(`${pick(['rooms/r1', 'rooms/r1-', 'rooms/r2'])}/things/t${i % 250}`, data)]);
    }
    store.commit([{ ...put('rooms/r1/things/t1', {}), kind: 'delete' }, put('rooms/r1/others/o', { a: 1 })]);
    // Taken from the store after all writes, so the scan sees what is really kept. An id without a
    // document adds an empty list, which `flat` drops.
    for (const id of store.changedSince(0)) documents.push(...[store.load(id)?.document ?? []].flat());
  });

  // The slow answer to compare with: test each document, sort, then cut. Offset 2 with limit 5
  // gives `slice(2, 7)`; without a limit it runs to the end.
  const scan = (query: Query) => {
    const found = documents.filter(document => matches(query, document));
    found.sort((x, y) =>
      Buffer.compare(orderKey(query.order, x) as Buffer, orderKey(query.order, y) as Buffer),
    );
    return found.slice(query.offset, query.limit === undefined ? undefined : query.offset + query.limit);
  };

  // Groups nest at most two deep, so one call gives up to four conditions.
  const makeFilter = (depth = 0): Filter => {
    if (depth < 2 && !random(3))
      return { [pick(['all', 'any'])]: [makeFilter(depth + 1), makeFilter(depth + 1)] } as Filter;
    const operator = pick(['EQUAL', ...OPERATORS] as const);
    // List operators need a list. The pattern also hits ARRAY_CONTAINS, through the "IN" in
    // "CONTAINS", so that one is excluded by name.
    const value =
      /IN|ANY/.test(operator) && operator !== 'ARRAY_CONTAINS' ? [pick(values), pick(values)] : pick(values);
    return where(operator.startsWith('ARRAY') ? 'tags' : pick(['a', 'b', 'c']), operator, value);
  };

  test('for a thousand questions made by chance', () => {
    for (let i = 0; i < 1000; i++) {
      const group = !random(2);
      const filter = random(5) ? { all: [makeFilter(), makeFilter()].slice(random(2)) } : undefined;
      const order = completeOrder(
        ['a', 'b'].slice(random(3)).map(name => ({ field: toField([name]), descending: !random(2) })),
        filter,
      );
      // A cursor gives values for all parts of the order but the last. An order of one part leaves
      // it with none.
      const cursor = (): Cursor | undefined =>
        random(3)
          ? undefined
          : { values: order.slice(0, -1).map(() => valueFromPlain(pick(values))), before: !random(2) };
      const query: Query = {
        parent: group ? pick(['', 'rooms/r1']) : 'rooms/r1',
        collection: 'things',
        group,
        filter,
        order,
        start: cursor(),
        end: cursor(),
        offset: random(4) ? 0 : 2,
        limit: random(2) ? undefined : random(10),
      };
      const expected = scan(query).map(({ path }) => path);
      expect(
        store.run(query).map(({ path }) => path),
        JSON.stringify(query),
      ).toEqual(expected);
      expect(store.list(query), JSON.stringify(query)).toHaveLength(expected.length);
    }
  });
});

test('a batch that fails leaves nothing, and the clock rises even when the machine sets its own back', () => {
  const first = store.commit([put('a/1', { n: 1 })]).time;
  const heard: number[] = [];
  const stop = store.watch(({ time }) => heard.push(time));
  // The first write is fine by itself; the second demands a document that does not exist and must
  // take the first down with it.
  expect(() => store.commit([put('a/2', {}), { ...put('a/none', {}), exists: true }])).toThrow(
    'No document to update',
  );
  expect(store.get('a/2')).toBeUndefined();
  const slow = createDocumentStore(
    database,
    createClock(database, () => 5),
  );
  // The clock reads 5, so the time is the stored one plus 1. Had the failed batch left its time
  // behind, this would be `first + 2` or more.
  expect(slow.commit([put('a/1', { n: 2 })]).time).toBe(first + 1);
  stop();
});
