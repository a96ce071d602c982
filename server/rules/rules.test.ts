/*
 * Runs the access tables through one guard whose lookups are two plain objects, so nothing is
 * stored and no server is needed. Most tests loop over a table and compare whole rows, path
 * included, so that a failure names the row it came from. Changes to documents go through `write`,
 * which builds the before and after state from `stored`; changes to nodes are put to the guard
 * directly.
 */
import cloneDeep from 'lodash/cloneDeep';
import set from 'lodash/set';
import { expect, test } from 'vitest';
import type { Data } from '../operations/cloud';
import {
  NODE_READERS,
  NODE_WRITES,
  NODES,
  PEOPLE,
  QUERIES,
  READERS,
  SHEET,
  STORED,
  WRITES,
} from './accessCases';
import type { DocumentWrite } from './guard';
import { createGuard } from './index';

const sheet = SHEET;
/**
 * A copy, because a test below adds a document to it and the imported table must stay as it is.
 * The guard looks paths up at each call, so it sees what is added later.
 */
const stored = { ...STORED };
const guard = createGuard({ document: path => stored[path], node: path => NODES[path] ?? null });
const as = (uid: string) => ({ uid });

test('documents are read by those whom they concern', () => {
  for (const [path, readers] of READERS) {
    // Filtering keeps the order of PEOPLE, so a row must name its readers in that order, with one
    // space between them, or as an empty string for nobody.
    const who = PEOPLE.filter(uid => guard.readDocument(as(uid), path, stored[path]));
    expect([path, who.join(' ')]).toEqual([path, readers]);
    expect(guard.readDocument(undefined, path, stored[path])).toBe(false);
  }
});

test('a query is open only when nothing else can be in its result', () => {
  for (const [from, where, isOpen, group = false] of QUERIES) {
    expect([from, where, guard.queryDocuments(as('anna'), { from, where, group })]).toEqual([
      from,
      where,
      isOpen,
    ]);
    expect(guard.queryDocuments(undefined, { from, where, group })).toBe(false);
  }
});

/**
 * `changed` is laid over the stored document at the top level only, and its keys count as the
 * fields named. `more` comes last and so can replace any of this.
 */
const write = (uid: string, path: string, changed: Data, more: Partial<DocumentWrite> = {}) => {
  const before = stored[path];
  const fields = [...Object.keys(changed), '_savedAt'];
  return guard.writeDocument(as(uid), {
    path,
    before,
    after: { ...before, ...changed },
    fields,
    stamped: ['_savedAt'],
    ...more,
  });
};

test('documents are changed by those who may, in what the table names', () => {
  for (const [uid, path, changes, isOpen] of WRITES) {
    // `set` changes nested objects in place. Without the deep copy it would also alter what is
    // stored, and before and after would no longer differ.
    const after = cloneDeep(stored[path] ?? {});
    for (const [field, value] of Object.entries(changes)) set(after, field, value);
    const fields = [...Object.keys(changes), '_savedAt'];
    expect([uid, path, changes, write(uid, path, after, { fields })]).toEqual([uid, path, changes, isOpen]);
  }
});

test('a write names no more than it may, and its time', () => {
  const path = 'users/anna/campaigns/c1';
  expect(write('anna', path, { macros: { m1: { name: 'hit', value: 'x'.repeat(1025) } } })).toBe(false);
  // A dot in a field's name must not lead past the table.
  expect(write('anna', path, { 'macros.x1': 'x' })).toBe(false);
  expect(write('anna', path, { userStatus: 1 }, { stamped: [] })).toBe(false);
  expect(write('anna', path, {}, { after: undefined })).toBe(false);
  expect(write('anna', 'users/anna/campaigns/new', { userStatus: 1 })).toBe(false);
  // What is locked may not be named, not even as it is.
  const fields = ['sheet.strength', '_changeUserId', '_savedAt'];
  // The sheet itself is unchanged here, so comparing entries finds nothing. It is the name that
  // refuses the write: "sheet.strength." starts with the prefix of the locked entry.
  expect(write('anna', 'campaigns/c1/characters/hero', { _changeUserId: 'anna' }, { fields })).toBe(false);
});

test('sheets hold what the app writes there, and no more than it would', () => {
  // The author field must hold the caller's id, or each of these writes would be refused for that
  // alone.
  const edit = (changed: Data) =>
    write('gm', 'campaigns/c1/characters/hero', { ...changed, _changeUserId: 'gm' });
  // Names `sheet` as a whole, so locked entries are judged by comparison; spreading the old sheet
  // keeps them equal.
  const entry = (notes: unknown) => edit({ sheet: { ...sheet, notes } });
  const thing = { id: 'rope', name: 'Rope', value: '', modifier: null, quantity: 1, description: 'Long' };
  const accepted = [
    entry({ value: 3, modifier: '+1', formula: '//d20//', modFormula: null, default: true }),
    entry({ value: 'x'.repeat(4096) }),
    entry(null),
    edit({ inventory: { rope: thing }, inventoryOrder: ['rope'] }),
  ];
  expect(accepted).toEqual(accepted.map(() => true));
  // Each text fits by itself, as shown above, but 25 of 4096 make 102,400 characters, which is too
  // much for the document as a whole.
  const texts = Object.fromEntries(
    Array.from({ length: 25 }, (_, i) => [`n${i}`, { value: 'x'.repeat(4096) }]),
  );
  // Unknown fields such as `type` pass only if already stored. `__x__` fails the pattern for keys,
  // while `constructor` matches it and is refused because every object has one. An inventory item
  // may not be null, though a sheet entry may.
  const refused = [
    entry({ type: '__DELETE__' }),
    entry('text'),
    entry({ value: { deep: 1 } }),
    entry({ value: 'x'.repeat(20_000) }),
    edit({ sheet: [] }),
    edit({ sheet: { ...sheet, __x__: { value: 1 } } }),
    edit({ sheet: { ...sheet, constructor: { value: 1 } } }),
    edit({ sheet: { ...sheet, ...texts } }),
    edit({ inventory: { rope: { ...thing, type: '__DELETE__' } } }),
    edit({ inventory: { rope: null } }),
    edit({ inventoryOrder: [{}] }),
  ];
  expect(refused).toEqual(refused.map(() => false));
  // What lies there already harms nobody who edits the rest.
  stored['campaigns/c1/characters/old'] = { sheet: { odd: { type: 'x' }, notes: {} } };
  // `odd` equals its stored self and is passed unchecked, while `notes` has changed and must fit
  // the shape.
  const old = { sheet: { odd: { type: 'x' }, notes: { value: 'new' } }, _changeUserId: 'gm' };
  expect(write('gm', 'campaigns/c1/characters/old', old)).toBe(true);
});

test('an account that nobody can sign in to again is a stranger', () => {
  const stranger = { uid: 'anna', stranger: true };
  expect([guard.readNode(as('anna'), 'users/ben'), guard.readNode(stranger, 'users/ben')]).toEqual([
    ...[true, false],
  ]);
  expect(guard.readDocument(stranger, 'lookingForPlayers/c1', {})).toBe(false);
  expect(guard.queryDocuments(stranger, { from: 'lookingForPlayers', group: false, where: [] })).toBe(false);
  // Even a node of one's own, which the same uid could otherwise write, is closed.
  expect(guard.writeNode(stranger, 'usersPrivate/anna/locale', 'en')).toBe(false);
});

test('nodes are read and written by those whom they concern', () => {
  for (const [path, expected] of NODE_READERS) {
    const who = PEOPLE.filter(uid => guard.readNode(as(uid), path));
    expect([path, who.join(' ')]).toEqual([path, expected]);
    expect(guard.readNode(undefined, path)).toBe(false);
  }
  for (const [uid, path, value, isOpen] of NODE_WRITES) {
    expect([uid, path, value, guard.writeNode(as(uid), path, value)]).toEqual([uid, path, value, isOpen]);
  }
});
