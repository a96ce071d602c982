/*
 * Follows live reads through series of writes and checks what they report and when they stay
 * silent. Each test opens its own database, starts listeners that push into an array, and waits
 * with `until` for an exact number of entries before the next write. The first report has to be
 * awaited before writing, or it could already contain the write and the counts would shift. Where
 * silence is expected, the test either pauses and looks again, or makes a later write whose report
 * shows that nothing came between. Listeners are released at the end.
 */
import { expect, test } from 'vitest';
import type { Doc, DocChange } from '../../db/doc';
import { queryObj } from '../../db/queryObj';
import { Q } from '../conditions';
import { createTestDb, keysOf, pause, until } from './kit';

/** What a listener was told: keys, and the changes as "+a", "~a" or "-a". */
const record = () => {
  const told: string[] = [];
  const signs = { added: '+', modified: '~', removed: '-' };
  // Keys are joined without a separator, so they have to stay short to be readable: rows b and a
  // with both added give "ba +b +a". An empty first report is a single space.
  const onRows = (rows: Doc[], changes: DocChange[]) =>
    void told.push(
      `${keysOf(rows).join('')} ${changes.map(({ type, data }) => signs[type] + data.key).join(' ')}`,
    );
  return { told, onRows };
};

test('a live query reports rows and changes when something enters, changes or leaves', async () => {
  const db = createTestDb();
  await db.bulkSet('messages', [
    { key: 'a', campaignId: 'c1', seq: 1 },
    { key: 'b', campaignId: 'c1', seq: 2 },
  ]);
  const { told, onRows } = record();
  // Only the two highest `seq` values of c1 are in the result, so a new document pushes one out
  // and a leaving one lets the next back in.
  const newest = queryObj('messages').where('campaignId', '==', 'c1').orderBy('seq', 'desc').limit(2);
  const release = db.queryListener(newest, onRows);
  // Waits for an exact count, so it also fails after its time limit when a surplus report has
  // carried the count past it.
  const next = (count: number) => until(() => told.length === count, `report ${count}`);
  await next(1);
  await db.set('messages', 'c', { campaignId: 'c1', seq: 3 });
  await next(2);
  await db.update('messages', 'b', { text: 'new' });
  await next(3);
  // Moving c to another campaign takes it out of the result, and a, cut off by the limit until
  // now, returns: "ba -c +a".
  await db.update('messages', 'c', { campaignId: 'c2' });
  await next(4);
  // Neither this document of c2 nor the repeated text of b below may cause a report. The fifth one
  // must therefore come from deleting a, which the final comparison proves with "b -a".
  await db.set('messages', 'd', { campaignId: 'c2', seq: 9 });
  await db.update('messages', 'b', { text: 'new' });
  await db.del('messages', 'a');
  await next(5);
  release();
  // Would remove b from the result, but the listener has been released, so the list must still end
  // with the fifth report.
  await db.delAll('messages');
  await pause();
  expect(told).toEqual(['ba +b +a', 'cb -a +c', 'cb ~b', 'ba -c +a', 'b -a']);
});

test('a live query across parents can tell them apart', async () => {
  const db = createTestDb();
  const { told, onRows } = record();
  // `campaignId` is a placeholder in the path here and not a stored field; the condition has to be
  // met by the parent in each document's path.
  const ofOne = queryObj('campaigns/{campaignId}/notes').where('campaignId', '==', 'c1');
  const release = db.queryListener(ofOne, onRows);
  await until(() => told.length === 1);
  // Written before the matching note, so that a wrong report about c2 would take the place of "y
  // +y" in `told[1]`.
  await db.set('campaigns/c2/notes', 'x', {});
  await db.set('campaigns/c1/notes', 'y', {});
  await until(() => told.length === 2);
  expect(told[1]).toBe('y +y');
  release();
});

test('a live collection keeps the documents that stayed the same', async () => {
  const db = createTestDb();
  const reports: Doc[][] = [];
  const release = db.listenerAll('notes', rows => reports.push(rows));
  await until(() => reports.length === 1);
  await db.bulkSet('notes', [{ key: 'a' }, { key: 'b' }]);
  await until(() => reports.length === 2);
  await db.set('notes', 'b', { n: 1 });
  await until(() => reports.length === 3);
  expect(reports.map(keysOf)).toEqual([[], ['a', 'b'], ['a', 'b']]);
  // Compares identity and not content: a was untouched by the write to b, so it must be the same
  // object in both reports. Code that compares rows by reference can rely on that.
  expect(reports[2]![0]).toBe(reports[1]![0]);
  expect(reports[2]![1]).toMatchObject({ n: 1 });
  release();
});

test('a write of many rows is one report', async () => {
  const db = createTestDb();
  const { told, onRows } = record();
  // With a limit of one, 299 of the 300 rows written below never show up in the result, yet the
  // write still has to lead to exactly one further report.
  const release = db.queryListener(queryObj('messages').where('campaignId', '==', 'c1').limit(1), onRows);
  await until(() => told.length === 1);
  await db.bulkSet(
    'messages',
    Array.from({ length: 300 }, (_, i) => ({ key: `m${i}`, campaignId: 'c1' })),
  );
  await until(() => told.length === 2);
  // Gives a surplus report time to arrive before the length is checked.
  await pause();
  expect(told[1]).toBe('m0 +m0');
  expect(told).toHaveLength(2);
  release();
});

test('documents, lists of documents and counts', async () => {
  const db = createTestDb();
  const told: unknown[] = [];
  // Five listeners share one array, each tagging its entries. The list asks for b twice and must
  // get an answer per position; the empty list still reports once, with an empty array.
  const releases = [
    db.listener('notes', 'a', doc => told.push(['doc', doc?.n])),
    db.bulkListeners('notes', ['b', 'a', 'b'], docs => told.push(['list', docs.map(doc => doc?.n)])),
    db.bulkListeners('notes', [], docs => told.push(['none', docs])),
    db.listenerAllCount('notes', count => told.push(['count', count])),
    db.queryCountListener(queryObj('notes').where('n', '==', 2), count => told.push(['twos', count])),
  ];
  await until(() => told.length === 5);
  // `splice(0)` empties the array, so each following step counts from zero. The order among the
  // listeners is left open by `arrayContaining`.
  expect(told.splice(0)).toEqual(
    expect.arrayContaining([
      ['doc', undefined],
      ['list', [undefined, undefined, undefined]],
      ['none', []],
      ['count', 0],
      ['twos', 0],
    ]),
  );
  // Three reports and not five: the number of notes with `n` equal to 2 stays 0, and the empty
  // list has nothing to follow.
  await db.set('notes', 'a', { n: 1 });
  await until(() => told.length === 3);
  expect(told.splice(0)).toEqual(
    expect.arrayContaining([
      ['doc', 1],
      ['list', [undefined, 1, undefined]],
      ['count', 1],
    ]),
  );
  await db.set('notes', 'b', { n: 2 });
  await until(() => told.length === 3);
  expect(told.splice(0)).toEqual(
    expect.arrayContaining([
      ['list', [2, 1, 2]],
      ['count', 2],
      ['twos', 1],
    ]),
  );
  // The count of twos remains 1 because b is still there, so that listener keeps silent.
  await db.delPermanently('notes', 'a');
  await until(() => told.length === 3);
  expect(told).toEqual(
    expect.arrayContaining([
      ['doc', undefined],
      ['list', [2, undefined, 2]],
      ['count', 1],
    ]),
  );
  for (const release of releases) release();
});

test('a native listener hears of fields, not of a new sync status, and of its failures', async () => {
  const db = createTestDb();
  await db.set('messages', 'a', { seq: 1 });
  const told: string[] = [];
  const errors: unknown[] = [];
  // Names the column itself, which holds `seq`, the first indexed number of the mapping.
  const bySeq = [Q.sortBy('idx_number_0', 'desc')];
  const releases = [
    db.queryNativeListener('messages', bySeq, rows => told.push(keysOf(rows).join(''))),
    db.queryNativeCountListener('messages', undefined, count => told.push(String(count))),
    db.queryNativeListener(
      'messages',
      [Q.sortBy('nowhere')],
      () => told.push('never'),
      error => errors.push(error),
    ),
  ];
  // Released in the same statement that starts it, so not even its first report may arrive.
  db.queryNativeListener('messages', bySeq, () => told.push('never'))();
  await until(() => told.length === 2 && errors.length);
  // Writes the same `seq` and changes only the status, so the two entries collected before must
  // remain the only ones.
  await db.set('messages', 'a', { seq: 1 }, 'synced');
  await pause();
  expect(told.splice(0).toSorted()).toEqual(['1', 'a']);
  await db.set('messages', 'b', { seq: 2 });
  await until(() => told.length === 2);
  expect(told.toSorted()).toEqual(['2', 'ba']);
  for (const release of releases) release();
});

test('every write reaches who asked for all of them, until they leave', async () => {
  const db = createTestDb();
  let calls = 0;
  const release = db.onChange(() => calls++);
  await db.set('notes', 'a', {});
  await db.del('notes', 'a');
  // Checked without waiting: the callback has to have run by the time the write's promise
  // resolves.
  expect(calls).toBe(2);
  release();
  await db.set('notes', 'a', {});
  expect(calls).toBe(2);
});
