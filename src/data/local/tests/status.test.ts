/*
 * Checks the sync status that rows carry through writes, deletion and replacement. A plain delete
 * only marks the row, so it disappears from lists, counts and queries but stays readable by its id
 * until it is deleted permanently or written anew.
 */
import { expect, test } from 'vitest';
import { queryObj } from '../../db/queryObj';
import { createTestDb, keysOf } from './kit';

test('a row tells whether it was made, changed or synchronised here', async () => {
  const db = createTestDb();
  // The steps are awaited one after another, each building on the last. A change to a row that was
  // never synchronised leaves it "created"; only after "synced" does a change make it "updated". A
  // status that is passed in wins over both.
  const steps = [
    await db.set('messages', 'm', { seq: 1 }),
    await db.update('messages', 'm', { seq: 2 }),
    await db.update('messages', 'm', { seq: 3 }, 'synced'),
    await db.update('messages', 'm', { seq: 4 }),
    await db.set('messages', 'm', { seq: 5 }, 'created'),
  ];
  expect(steps.map(({ _syncStatus }) => _syncStatus)).toEqual([
    'created',
    'created',
    'synced',
    'updated',
    'created',
  ]);
  await db.sync();
  expect(await db.get('messages', 'm')).toMatchObject({ _syncStatus: 'synced' });
});

test('only a look at the row itself finds what is marked deleted', async () => {
  const db = createTestDb();
  await db.bulkSet('messages', [{ key: 'a' }, { key: 'b' }]);
  expect(await db.del('messages', 'a')).toMatchObject({ key: 'a', _syncStatus: 'deleted' });
  expect(await db.getFromDb('messages', 'a')).toMatchObject({ key: 'a', _syncStatus: 'deleted' });
  expect(keysOf(await db.getAll('messages'))).toEqual(['b']);
  expect(await db.getAllIds('messages')).toEqual(['b']);
  expect(await db.countAll('messages')).toBe(1);
  expect(keysOf(await db.query(queryObj('messages')))).toEqual(['b']);
  expect(keysOf(await db.queryNative('messages'))).toEqual(['b']);
  // The marked row leaves a gap at its position, so results still line up with the ids asked for.
  expect(keysOf(await db.bulkGet('messages', ['a', 'b']))).toEqual([undefined, 'b']);

  expect(await db.get('messages', 'a')).toMatchObject({ _syncStatus: 'deleted' });
  await db.delPermanently('messages', 'a');
  expect(await db.get('messages', 'a')).toBeUndefined();
  expect(await db.del('messages', 'a')).toBeUndefined();
});

test('every way of writing replaces a row marked deleted by a new one', async () => {
  const db = createTestDb();
  const path = 'messages';
  const writes = {
    set: () => db.set(path, 'set', { seq: 2 }, 'synced'),
    bulk: () => db.bulkSet(path, [{ key: 'bulk', seq: 2 }], 'synced'),
    batch: () => db.batch([{ ref: { colPath: path, id: 'batch' }, type: 'SET', data: { seq: 2 } }], 'synced'),
  };
  for (const [key, write] of Object.entries(writes)) {
    // The early `_createdAt` serves as a trace of the old row: if a write merged into it, 9 would
    // survive where 0 is expected.
    await db.set(path, key, { seq: 1, _createdAt: new Date(9) });
    await db.del(path, key);
    await write();
    expect(await db.get(path, key), key).toMatchObject({
      seq: 2,
      _createdAt: new Date(0),
      _syncStatus: 'synced',
    });
  }
  await db.delAll(path);
  // For an update a marked row counts as missing, so it rejects and does not bring the row back.
  await expect(db.update(path, 'set', { seq: 3 })).rejects.toThrow('No doc to update');
});
