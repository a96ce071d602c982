/*
 * Pins down how collection paths become generic paths, row ids and table names, how wildcard
 * labels are read and refused, and how document fields turn into column values. The path cases
 * call the helpers directly and keep no rows. The last test follows `setDocFields`, which changes
 * both the row and the data that it is given, so both are checked after one call.
 */
import { expect, test } from 'vitest';
import { formatValue, setDocFields } from './columns';
import type { MappedField } from './localTables';
import {
  getDocIdWithPath,
  getGenericPath,
  getPathParams,
  getTableIndex,
  getTableName,
  getWildcardParams,
  getWildcardPathRegex,
  isWildcardPath,
  sanitizePath,
  validateWildcardRemoteRead,
  validateWildcardWrite,
} from './paths';

test('collections of one shape share a generic path, their rows carry the parents', () => {
  expect(sanitizePath('//messages/')).toBe('/messages');
  expect(getGenericPath('/messages/')).toBe('messages');
  expect(getGenericPath('messages/m1')).toBe('messages/{p1}');
  // Plain ids, stars and labels all stand at odd places, so each is replaced by its number and the
  // three paths meet in one form.
  for (const path of ['a/1/b/2/c', 'a/*/b/*/c', 'a/{x}/b/{*}/c'])
    expect(getGenericPath(path)).toBe('a/{p1}/b/{p2}/c');
  expect(getPathParams('a/1/b/2/c')).toEqual(['1', '2']);
  expect(getDocIdWithPath('a/1/b/2/c', 'x')).toBe('1_2_x');
  expect(getDocIdWithPath('messages', 'x')).toBe('x');
  // The number is padded to two digits but never cut, so 125 keeps all three.
  expect([7, 25, 125].map(getTableName)).toEqual(['data07', 'data25', 'data125']);
  expect(getTableIndex('data07')).toBe(7);
});

test('wildcard paths are recognised, matched and refused', () => {
  // Columns are numbered by document place, whether or not it has a label. The plain "2" takes up
  // param_1 and leaves a gap.
  expect(getWildcardParams('a/{aId}/b/2/c/{*}/d')).toEqual({ param_0: 'aId', param_2: '*' });
  // A brace alone is not enough: an opening one must come before a closing one.
  expect(['a', 'a/{b', 'a/}b{/c', undefined].map(isWildcardPath)).toEqual([false, false, false, false]);
  // The label stands at a collection place, so no parameter is read. The result is an empty
  // record, not undefined.
  expect(getWildcardParams('{a}')).toEqual({});
  // The label matches any text, the dot in "c.1" included, while the collection names around it
  // must match literally.
  const regex = getWildcardPathRegex('campaigns/{id}/characters');
  expect(['campaigns/c.1/characters', 'campaigns/c1/members'].map(path => regex.test(path))).toEqual([
    true,
    false,
  ]);
  expect(() => validateWildcardWrite('a/{b}/c')).toThrow(
    '[TESSARO DB] Error while trying to perform write action in collection with wildcard path (a/{b}/c)',
  );
  expect(() => validateWildcardRemoteRead('a/{b}/c')).toThrow(
    '[TESSARO DB] Error while trying to read remote collection with wildcard path (a/{b}/c)',
  );
  expect(() => validateWildcardWrite('a/b/c')).not.toThrow();
});

test('values take the form of their column', () => {
  expect(formatValue('abc', 'number')).toBeNull();
  // Only null and undefined skip the conversion, so 0 becomes false and not null.
  expect(formatValue(0, 'boolean')).toBe(false);
  // Null is returned before `JSON.stringify` could make the text "null" of it.
  expect(formatValue(null, 'json')).toBeNull();
  expect(formatValue('2024-01-01T00:00:00.000Z', 'date')).toBe(Date.UTC(2024, 0, 1));
  expect(formatValue('no date', 'date')).toBeNull();
});

test('mapped fields move from the data into the row', () => {
  const fields: MappedField[] = [
    { name: 'protected.blocked', column: 'one', type: 'string' },
    { name: 'missing', column: 'two', type: 'string' },
    { name: '_createdAt', column: 'created_at', type: 'date' },
  ];
  const row = {};
  const data = { protected: { blocked: 1, other: 2 }, more: true };
  // The nested 1 becomes the text "1" and leaves its sibling behind. Both other fields are absent,
  // but only "missing" is set to null: `_createdAt` is one of the default fields, whose column is
  // left alone.
  setDocFields(row, data, fields);
  expect(row).toEqual({ one: '1', two: null });
  expect(data).toEqual({ protected: { other: 2 }, more: true });
});
