import { expect, it } from 'vitest';
import { queryObj } from '../db/queryObj';
import { checkRefChanged, isCollectionRefOfPath, isDocRefOrPath } from './refs';
import { createSimpleSelector, getKey, getMapFromData } from './selectors';

const doc = (path: string) => ({ path, isEqual: (other?: { path?: string }) => other?.path === path });
const query = () => queryObj('notes').where('chat', '==', 'x');

it.each([
  ['equal paths', 'a/b', 'a/b', false],
  ['another path', 'a/b', 'a/c', true],
  ['a path and the reference of that path', 'a/b', doc('a/b'), true],
  ['equal references', doc('a/b'), doc('a/b'), false],
  ['equal queries', query(), query(), false],
  ['a query with a limit', query(), query().limit(1), true],
  ['nothing after something', query(), undefined, true],
])('%s', (_case, held, next, isChanged) => expect(checkRefChanged(held, next)).toBe(isChanged));

it('tells documents from collections by their paths', () => {
  expect(['notes/a', '/notes/a', 'notes/'].every(isDocRefOrPath)).toBe(true);
  expect(['notes', 'notes/a/parts'].every(isCollectionRefOfPath)).toBe(true);
});

it('gives references that mean the same one key', () => {
  const onlyComparable = (id: number) => ({ id, isEqual: (other: { id: number }) => other.id === id });
  expect(getKey(query())).toBe(query().hashCode());
  expect(getKey(doc('a/b'))).toBe('a/b');
  expect(getKey(onlyComparable(1))).toBe(getKey(onlyComparable(1)));
  expect(getKey(onlyComparable(1))).not.toBe(getKey(onlyComparable(2)));
  expect(getKey(undefined)).toBeNull();
});

it('computes a map once for a list', () => {
  const toMap = createSimpleSelector(getMapFromData);
  const list = [{ key: 'a' }, { key: 'b' }, { key: 'a' }];
  expect(toMap(list)).toBe(toMap(list));
  expect(toMap(list).get('a')).toBe(list[2]);
  expect(toMap(undefined).size).toBe(0);
});
