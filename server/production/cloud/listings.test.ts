import { expect, test } from 'vitest';
import { HOUR } from '../../../src/core/time';
import type { Found } from '../../operations/cloud';
import { createListingSearch } from './listings';

test('a listing that was removed for good is not found for ever', async () => {
  const list = (id: string): Found => ({
    ...{ id, path: `lookingForPlayers/${id}` },
    data: { name: id, enabled: true, _deleted: false, _savedAt: new Date(1) },
  });
  let stored = ['attic', 'cellar'].map(list);
  let now = Date.now();
  const search = createListingSearch({ query: async () => stored }, () => now);
  const find = async () => (await search({ skip: 0, limit: 9 })).map(({ id }) => id).sort();
  expect(await find()).toEqual(['attic', 'cellar']);
  stored = [list('attic')];
  now += HOUR + 1;
  expect(await find()).toEqual(['attic']);
});
