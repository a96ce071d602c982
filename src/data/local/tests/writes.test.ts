/*
 * Checks writes that touch several documents or overlap in time: bulk calls, batches, concurrent
 * updates, and reads that run alongside them. Some tests deliberately start operations without
 * awaiting them one by one, since their order and isolation are what is being checked.
 */
import { expect, test } from 'vitest';
import { FieldValue } from '../../db/vocabulary';
import type { BatchOperation } from '../types';
import { createTestDb, keysOf } from './kit';

const operation = (type: BatchOperation['type'], path: string, data?: object): BatchOperation => {
  // Splits at the last slash, because collection paths contain slashes too:
  // "campaigns/c1/characters/x" becomes collection "campaigns/c1/characters" and id "x".
  const at = path.lastIndexOf('/');
  return { ref: { colPath: path.slice(0, at), id: path.slice(at + 1) }, type, data: data && { ...data } };
};

test('bulk writes touch the documents they name, and completes with their ids where they delete', async () => {
  const db = createTestDb();
  // a is listed twice, and the later entry wins with `seq` 2.
  await db.bulkSet('messages', [
    { key: 'a', seq: 1 },
    { key: 'b', seq: 1 },
    { key: 'a', seq: 2 },
  ]);
  // Unlike a single update, a bulk update passes over a missing document without failing and
  // without creating it.
  await db.bulkUpdate('messages', [
    { key: 'b', text: 'new' },
    { key: 'missing', text: 'new' },
  ]);
  expect(await db.bulkGet('messages', ['b', 'missing', 'a', 'b'])).toMatchObject([
    { seq: 1, text: 'new' },
    undefined,
    { seq: 2 },
    { key: 'b' },
  ]);
  // Returns the ids as they were asked for, missing ones included. `delAll` names only what it
  // found: a is already marked, which leaves b.
  expect(await db.bulkDel('messages', ['a', 'missing'])).toEqual(['a', 'missing']);
  expect(await db.delAll('messages')).toEqual(['b']);
  expect(await db.countAll('messages')).toBe(0);
});

test('a batch applies its operations in their order, over all its collections, or none of them', async () => {
  const db = createTestDb();
  await db.set('messages', 'old', { seq: 1 });
  await expect(
    db.batch([
      operation('SET', 'messages/new', { seq: 1 }),
      operation('DELETE', 'messages/old'),
      operation('UPDATE', 'messages/missing', { seq: 2 }),
    ]),
  ).rejects.toThrow('No doc to update messages/missing');
  // The last operation failed, so the two before it are undone: new was not added and old is still
  // there.
  expect(keysOf(await db.getAll('messages'))).toEqual(['old']);

  // The update relies on the set just before it in the same batch. Deleting a missing document is
  // no error, and the final `true` makes deletions permanent, so old cannot be found even by its
  // id.
  await db.batch(
    [
      operation('SET', 'messages/new', { seq: 1 }),
      operation('UPDATE', 'messages/new', { read: 1 }),
      operation('SET', 'campaigns/c1/characters/x', { name: 'Ada' }),
      operation('DELETE', 'messages/old'),
      operation('DELETE', 'messages/missing'),
    ],
    undefined,
    true,
  );
  expect(await db.getAll('messages')).toMatchObject([{ key: 'new', seq: 1, read: 1 }]);
  expect(await db.getFromDb('messages', 'old')).toBeUndefined();
  expect(await db.get('campaigns/c1/characters', 'x')).toMatchObject({ name: 'Ada' });
});

test('updates of one document at the same moment all count', async () => {
  const db = createTestDb();
  await db.set('messages', 'm', { seq: 0, other: [] });
  // If two updates read the same starting value, one increment would be lost and the sum would
  // stay below 20.
  await Promise.all(
    Array.from({ length: 20 }, () => db.update('messages', 'm', { seq: FieldValue.increment(1) })),
  );
  expect(await db.get('messages', 'm')).toMatchObject({ seq: 20 });
});

test('writes that go together keep their order, and one that fails takes none of the others with it', async () => {
  const db = createTestDb();
  await db.set('messages', 'first', { seq: 1 }); // the next ones wait for nothing else
  const results = await Promise.allSettled([
    db.set('messages', 'a', { seq: 1 }),
    db.update('messages', 'a', { seq: FieldValue.increment(1) }),
    db.update('messages', 'missing', { seq: 1 }),
    db.update('messages', 'a', { seq: FieldValue.increment(1), text: 'last' }),
    db.bulkDelPermanently('messages', ['first']),
  ]);
  expect(results.map(({ status }) => status)).toEqual([
    'fulfilled',
    'fulfilled',
    'rejected',
    'fulfilled',
    'fulfilled',
  ]);
  // Each call resolves with the document as it was after its own step: 2 here, although the later
  // increment has brought it to 3 by the time the results are looked at.
  expect(results[1]).toMatchObject({ value: { key: 'a', seq: 2 } });
  expect(await db.getAll('messages')).toMatchObject([{ key: 'a', seq: 3, text: 'last' }]);
});

test('a kept result never outlives a write, also one that was under way while it was read', async () => {
  const db = createTestDb();
  await db.set('messages', 'm', { seq: 0 });
  for (let seq = 1; seq <= 20; seq++) {
    // Starts reads before the write and one more after it, all unfinished at once. What they
    // return is left open; the point is that none of them may leave an outdated result behind for
    // the two reads that follow.
    const reads = [db.get('messages', 'm'), db.getAll('messages'), db.countAll('messages')];
    const write = db.set('messages', 'm', { seq });
    const more = db.getAll('messages');
    await Promise.all([...reads, more, write]);
    expect(await db.get('messages', 'm')).toMatchObject({ seq });
    expect(await db.getAll('messages')).toMatchObject([{ seq }]);
  }
  const list = await db.getAll('messages');
  // Emptying the returned array must not empty the kept result, so callers may change the list
  // they get.
  list.length = 0;
  expect(await db.getAll('messages')).toHaveLength(1);
});
