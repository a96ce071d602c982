/*
 * Checks what writes, batches and references do on the device, in several modes. Each database is
 * opened under a newly generated name, so no rows pass from one test or table row to the next. The
 * tests write through references or batches and read the rows back with their sync status; the
 * last one compares references alone and stores nothing.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { createDb } from '../../db/createDb';
import { generateId } from '../../db/generateId';
import { FieldValue, MODE, type Mode } from '../../db/vocabulary';

const open = (dbMode: Mode) => createDb({ name: `refs ${generateId()}`, dbMode });
const NOW = new Date(1_800_000_000_000);
afterEach(() => vi.useRealTimers());

test('writes stamp their documents; callers set the flags, never the times', async () => {
  // Only `Date` is faked. Timers stay real, because the awaited database work could hang if they
  // stood still.
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] });
  const db = open(MODE.OFFLINE_ONLY);
  const prepare = vi.fn((data: object) => ({ ...data, prepared: true }));
  const notes = db.collection('notes', prepare);
  const updated = { _updatedAt: NOW, updatedAt: NOW };
  const created = { _createdAt: NOW, createdAt: NOW, ...updated, _deleted: false, prepared: true };
  // The caller's `_archived` is kept, but the `_createdAt` of 1970 gives way to the time of the
  // write.
  expect(await notes.create('n', { _archived: true, _createdAt: new Date(0) })).toMatchObject({
    ...created,
    _archived: true,
  });
  expect(prepare).toHaveBeenCalledTimes(1);
  expect(await notes.archive('n')).toMatchObject({ _archived: true, _archivedAt: NOW });
  // Unarchiving takes `_archivedAt` away rather than leaving an old time beside a false flag.
  // Further data may come along, and a union into a field that does not exist yet starts a list.
  const unarchived = await notes.unarchive('n', { list: FieldValue.arrayUnion('x') });
  expect(unarchived).toMatchObject({ _archived: false, list: ['x'] });
  expect(unarchived).not.toHaveProperty('_archivedAt');
  // A `set` on a new key stamps the update times with now but leaves `_createdAt` at the epoch,
  // unlike `create` above. The row also carries no `prepared` field.
  expect(await notes.clone().set('m')).toEqual({
    key: 'm',
    _syncStatus: 'created',
    _deleted: false,
    _archived: false,
    _createdAt: new Date(0),
    ...updated,
  });
});

// Each row gives the mode, the status after each of three writes, and the status after a delete.
// With sync the deleted row stays readable by its path, marked as deleted; without it no status is
// left. The collection hides it in both modes.
test.each([
  [MODE.OFFLINE_ONLY, ['created', 'created', 'created'], undefined],
  [MODE.OFFLINE_SYNC, ['created', 'updated', 'updated'], 'deleted'],
] as const)('%s keeps to the rows', async (mode, statuses, afterDelete) => {
  const db = open(mode);
  const doc = db.doc('campaigns/c1/notes/n');
  const written = [await doc.set({ a: 1, b: 1 }), await doc.set({ a: 2 }), await doc.update({ b: 3 })];
  expect(written.map(row => row?._syncStatus)).toEqual(statuses);
  expect(written[2]).toMatchObject({ a: 2, b: 3 });
  expect(await doc.delete()).toMatchObject({ a: 2 });
  expect((await doc.get())?._syncStatus).toBe(afterDelete);
  expect(await db.collection('campaigns/c1/notes').get()).toEqual([]);
  await expect(db.doc('campaigns/c1/notes/x').update({})).rejects.toThrow(
    'No doc to update campaigns/c1/notes/x',
  );

  const batch = db.batch();
  // The delete of a document that does not exist neither counts as an error nor stops the commit.
  // The refused wildcard `add` below throws at once and is not counted, so the batch still holds
  // three operations.
  batch.set('notes/1', { a: 1 });
  batch.add(db.collection('notes'), { a: 2 });
  batch.delete('notes/none');
  const wildcard = 'campaigns/{id}/notes';
  const refusal = `[TESSARO DB] Error while trying to perform write action in collection with wildcard path (${wildcard})`;
  expect(() => batch.add(wildcard)).toThrow(refusal);
  await expect(db.collection(wildcard).set('n', {})).rejects.toThrow(refusal);
  expect(batch.toString()).toBe('BATCH, 3 operations');
  await batch.commit();
  const notes = await db.getModel('notes').getCollectionNotArchivedData();
  expect(new Set(notes.map(({ a }) => a))).toEqual(new Set([1, 2]));
  // An update, unlike the delete above, needs an existing row. The error comes at the commit, not
  // when the operation is put into the batch.
  batch.update('notes/none', {});
  await expect(batch.commit()).rejects.toThrow('No doc to update notes/none');
});

test('one write may leave the mode of its database', async () => {
  const db = open(MODE.OFFLINE_READ);
  const local = { dbMode: MODE.OFFLINE_ONLY };
  await db.doc('notes/n').set({ a: 1 }, local);
  const batch = db.collection('notes').batch();
  batch.update('n', { b: 2 });
  // A batch takes its mode at the commit, so it covers all operations collected before.
  await batch.commit(local);
  expect(await db.doc('notes/n').get()).toMatchObject({ a: 1, b: 2, _syncStatus: 'created' });
});

test('references are values: they compare by path, and builders start new queries', () => {
  const db = open(MODE.OFFLINE_ONLY);
  const characters = db.doc('campaigns/c1').collection('characters');
  expect([characters.path, characters.id, characters.toString()]).toEqual([
    'campaigns/c1/characters',
    'characters',
    'campaigns/c1/characters',
  ]);
  // Slashes at either end do not belong to the path and make no difference to equality.
  expect(characters.isEqual(db.collection('/campaigns/c1/characters/'))).toBe(true);
  const query = characters.where('a', '==', 1);
  expect(query.orderBy('b').toJSON().orderBy).toHaveLength(1);
  // Ordering the query above gave back a new one; had it changed `query` itself, an order would
  // show here.
  expect(query.toJSON().orderBy).toBeUndefined();
  expect(characters.limit(1).toJSON()).toEqual({ from: characters.path, limit: 1 });
  expect(query.clone().isEqual(query)).toBe(true);
  expect(db.collectionGroup('messages').toJSON()).toEqual({ from: 'messages', isCollectionGroup: true });
  expect(db.doc('alone')).toMatchObject({ colPath: '', id: 'alone' });
  // Without an id, each call makes a new one, so two such references never mean the same document.
  expect(characters.doc().id).not.toBe(characters.doc().id);
});
