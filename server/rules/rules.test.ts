import { expect, test } from 'vitest';
import type { Comparison, Data } from '../operations/cloud';
import type { DocumentWrite } from './guard';
import { createGuard } from './index';

const sheet = {
  strength: { value: '12' },
  damage: { formula: ':strength:', value: 12 },
  notes: { value: 'x' },
};
const stored: Record<string, Data> = {
  'campaigns/c1': {
    owner: 'gm',
    membersArray: ['gm', 'anna', 'ben'],
    characters: { hero: { players: { anna: true } } },
  },
  'campaigns/c1/characters/hero': { name: 'Hero', sheet, _changeUserId: 'gm' },
  'campaigns/c1/sheetTemplates/c1': { sheetTemplate: [], lockedIds: ['strength', 'damage', 'luck'] },
  'campaigns/c1/messages/m1': { to: ['gm', 'anna', 'gone'] },
  'users/anna/campaigns/c1': { macros: {}, protected: { initialSeq: 1 } },
  'users/gone/campaigns/c1': { protected: { removedAt: new Date() } },
  'invites/i1': { userId: 'gm' },
  'bans/mia': {},
  'jobs/j1': { kind: 'x' },
  'users/mia/campaigns/c1': {},
  'lookingForPlayers/c1': { owner: 'gm', enabled: false, enabledAt: new Date() },
  'lookingForPlayers/draft': { owner: 'gm', enabled: false },
  'askingToJoin/r1': { userId: 'zoe', ownerId: 'gm' },
};
const guard = createGuard({ document: path => stored[path], node: () => null });
const as = (uid: string) => ({ uid });

test('documents are read by those whom they concern', () => {
  const cases: [path: string, readers: string][] = [
    ['campaigns/c1', 'gm anna ben'],
    ['campaigns/c1/messages/m1', 'gm anna gone'],
    ['campaigns/c1/characters/hero', 'gm anna ben'],
    ['campaigns/c1/characters/hero/changes/x', 'gm anna ben'],
    ['campaigns/c1/sheetTemplates/c1', 'gm anna ben'],
    ['campaigns/unknown', ''],
    ['invites/i1', 'gm'],
    ['lookingForPlayers/c1', 'gm anna ben gone zoe'],
    ['lookingForPlayers/draft', 'gm'],
    ['lookingForPlayers/unknown', 'gm anna ben gone zoe'],
    ['askingToJoin/r1', 'gm zoe'],
    ['users/anna/campaigns/c1', 'anna'],
    ['users/anna/contacts/ben', 'anna'],
    ['usernames/x', ''],
    ['jobs/j1', ''],
  ];
  for (const [path, readers] of cases) {
    const who = ['gm', 'anna', 'ben', 'gone', 'zoe'].filter(uid =>
      guard.readDocument(as(uid), path, stored[path]),
    );
    expect([path, who.join(' ')]).toEqual([path, readers]);
    expect(guard.readDocument(undefined, path, stored[path])).toBe(false);
  }
});

test('a query is open only when nothing else can be in its result', () => {
  const cases: [from: string, where: [string, Comparison, unknown][], isOpen: boolean, group?: boolean][] = [
    [
      'campaigns',
      [
        ['membersArray', 'array-contains', 'anna'],
        ['_deleted', '==', false],
      ],
      true,
    ],
    ['campaigns', [['_deleted', '==', false]], false],
    ['campaigns', [['membersArray', 'array-contains', 'ben']], false],
    [
      'messages',
      [
        ['to', 'array-contains', 'anna'],
        ['updatedAt', '>', new Date()],
      ],
      true,
      true,
    ],
    ['messages', [['to', 'array-contains', 'ben']], false, true],
    ['messages', [], false, true],
    ['characters', [], false, true],
    ['campaigns/c1/messages', [['to', 'array-contains', 'anna']], true],
    ['campaigns/c1/messages', [], false],
    ['campaigns/c1/characters', [], true],
    ['campaigns/c2/characters', [], false],
    [
      'askingToJoin',
      [
        ['userId', '==', 'anna'],
        ['done', '==', false],
      ],
      true,
    ],
    [
      'askingToJoin',
      [
        ['ownerId', '==', 'anna'],
        ['status', '==', 'ASKED'],
      ],
      true,
    ],
    ['askingToJoin', [['ownerId', '!=', 'anna']], false],
    ['lookingForPlayers', [['owner', '==', 'anna']], true],
    ['lookingForPlayers', [['enabled', '==', false]], false],
    ['users/anna/activity', [['unread', '==', true]], true],
    ['users/ben/activity', [], false],
    ['usernames', [], false],
  ];
  for (const [from, where, isOpen, group = false] of cases) {
    expect([from, where, guard.queryDocuments(as('anna'), { from, where, group })]).toEqual([
      from,
      where,
      isOpen,
    ]);
    expect(guard.queryDocuments(undefined, { from, where, group })).toBe(false);
  }
});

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

test('a user changes the own side of a membership, and nothing that the server keeps', () => {
  const path = 'users/anna/campaigns/c1';
  expect(write('anna', path, { userStatus: 1, updatedAt: new Date() })).toBe(true);
  expect(write('anna', path, { macros: {} }, { fields: ['macros.x1', '_savedAt'] })).toBe(true);
  const macros = (size: number) => Object.fromEntries(Array.from({ length: size }, (_, i) => [`m${i}`, {}]));
  expect(write('anna', path, { macros: macros(100) })).toBe(true);
  expect(write('anna', path, { macros: macros(101) })).toBe(false);
  expect(write('ben', path, { userStatus: 1 })).toBe(false);
  expect(write('mia', 'users/mia/campaigns/c1', { userStatus: 1 })).toBe(false);
  expect(write('anna', path, { userStatus: 'x'.repeat(1000) })).toBe(false);
  expect(write('anna', path, { macros: { m1: { name: 'hit', value: 'x'.repeat(1025) } } })).toBe(false);
  // A dot in a field's name must not lead past the table.
  expect(write('anna', path, { 'macros.x1': 'x' })).toBe(false);
  expect(write('anna', path, { userStatus: 1 }, { stamped: [] })).toBe(false);
  expect(write('anna', path, { muted: 'FOREVER' })).toBe(false);
  expect(write('anna', path, {}, { fields: ['protected.initialSeq', '_savedAt'] })).toBe(false);
  expect(write('anna', path, {}, { after: undefined })).toBe(false);
  expect(write('anna', 'users/anna/campaigns/new', { userStatus: 1 })).toBe(false);
  expect(write('anna', 'campaigns/c1/messages/m1', { text: 'x' })).toBe(false);
  expect(write('gm', 'campaigns/c1', { name: 'x' })).toBe(false);
});

test('a character is changed by its players and the game master, who alone edits what is locked', () => {
  const edit = (uid: string, changed: object, author = uid) =>
    write(uid, 'campaigns/c1/characters/hero', { sheet: { ...sheet, ...changed }, _changeUserId: author });
  const notes = { notes: { value: 'y' } };
  expect([edit('gm', notes), edit('ben', notes), edit('gm', notes, 'anna')]).toEqual([true, false, false]);

  const name = (uid: string, id: string, entry: object) =>
    write(
      uid,
      'campaigns/c1/characters/hero',
      { sheet: { ...sheet, [id]: entry }, _changeUserId: uid },
      { fields: [`sheet.${id}`, '_changeUserId', '_savedAt'] },
    );
  expect([name('anna', 'notes', { value: 'y' }), name('ben', 'notes', { value: 'y' })]).toEqual([
    true,
    false,
  ]);
  expect([name('anna', 'strength', { value: '18' }), name('gm', 'strength', { value: '18' })]).toEqual([
    ...[false, true],
  ]);
  // Not even as it is.
  expect(name('anna', 'strength', sheet.strength)).toBe(false);
  expect(edit('anna', { luck: { value: '1' } })).toBe(false);
  expect(write('anna', 'campaigns/c1/characters/hero', { name: 'x', _changeUserId: 'anna' })).toBe(false);
});

test('sheets hold what the app writes there, and no more than it would', () => {
  const edit = (changed: Data) =>
    write('gm', 'campaigns/c1/characters/hero', { ...changed, _changeUserId: 'gm' });
  const entry = (notes: unknown) => edit({ sheet: { ...sheet, notes } });
  const thing = { id: 'rope', name: 'Rope', value: '', modifier: null, quantity: 1, description: 'Long' };
  const accepted = [
    entry({ value: 3, modifier: '+1', formula: '//d20//', modFormula: null, default: true }),
    entry({ value: 'x'.repeat(4096) }),
    entry(null),
    edit({ inventory: { rope: thing }, inventoryOrder: ['rope'] }),
  ];
  expect(accepted).toEqual(accepted.map(() => true));
  const texts = Object.fromEntries(
    Array.from({ length: 100 }, (_, i) => [`n${i}`, { value: 'x'.repeat(4096) }]),
  );
  const refused = [
    entry({ type: '__DELETE__' }),
    entry('text'),
    entry({ value: { deep: 1 } }),
    entry({ value: 'x'.repeat(20_000) }),
    edit({ sheet: [] }),
    edit({ sheet: { ...sheet, __x__: { value: 1 } } }),
    edit({ sheet: { ...sheet, ...texts } }),
    edit({ inventory: { rope: { ...thing, type: '__DELETE__' } } }),
    edit({ inventoryOrder: [{}] }),
  ];
  expect(refused).toEqual(refused.map(() => false));
  // What lies there already harms nobody who edits the rest.
  stored['campaigns/c1/characters/old'] = { sheet: { odd: { type: 'x' }, notes: {} } };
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
  expect(guard.writeNode(stranger, 'usersPrivate/anna/locale', 'en')).toBe(false);
});

test('nodes are read and written by those whom they concern', () => {
  const readers: [path: string, readers: string][] = [
    ['users/anna', 'anna ben zoe'],
    ['users', ''],
    ['usersPrivate/anna', 'anna'],
    ['usersPrivate/anna/protected/banned', 'anna'],
    ['usersStatus/anna', 'anna ben zoe'],
    ['usersNotif/anna/notif', 'anna'],
    ['campaigns/c1/membersData', 'anna ben'],
    ['campaigns/c1/membersData/anna/lt', 'anna ben'],
    ['campaigns/anna,zoe/membersData', 'anna zoe'],
    ['patronsObj', 'anna ben zoe'],
    ['zund/alignment/lc', 'anna ben zoe'],
    ['', ''],
  ];
  for (const [path, expected] of readers) {
    const who = ['anna', 'ben', 'zoe'].filter(uid => guard.readNode(as(uid), path));
    expect([path, who.join(' ')]).toEqual([path, expected]);
    expect(guard.readNode(undefined, path)).toBe(false);
  }

  const writes: [uid: string, path: string, value: unknown, isOpen: boolean][] = [
    ['anna', 'usersStatus/anna', { o: true, lo: 1 }, true],
    ['anna', 'usersStatus/anna/o', false, true],
    ['anna', 'usersStatus/anna', { o: 'yes' }, false],
    ['anna', 'usersStatus/anna', { o: true, name: 'x' }, false],
    ['ben', 'usersStatus/anna', { o: false }, false],
    ['anna', 'usersPrivate/anna/tokens/t1', true, true],
    ['anna', 'usersPrivate/anna/tokens/t1', null, true],
    ['anna', 'usersPrivate/anna/locale', 'en', true],
    ['anna', 'usersPrivate/anna/locale', 'x'.repeat(1000), false],
    ['anna', 'usersPrivate/anna/username', 'x', false],
    ['anna', 'usersPrivate/anna/protected/translator', true, false],
    ['anna', 'usersPrivate/anna', null, false],
    ['anna', 'usersNotif/anna/campaigns/c1/u', 0, true],
    ['anna', 'usersNotif/anna/notif/b', 0, false],
    ['anna', 'users/anna/name', 'x', false],
    ['anna', 'usersDevices/anna/d1', { t: 'token', at: 1, p: 'web', v: '1', b: '1' }, true],
    ['anna', 'campaigns/c1/membersData/anna/seq', 5, true],
    ['anna', 'campaigns/c1/membersData/ben/seq', 5, false],
    ['gone', 'campaigns/c1/membersData/gone/seq', 5, true],
    ['zoe', 'campaigns/c1/membersData/zoe/seq', 5, false],
    // Banned: leaves, and writes nothing else.
    ['mia', 'usersStatus/mia/o', false, true],
    ['mia', 'usersPrivate/mia/tokens/t1', null, true],
    ['mia', 'usersPrivate/mia/tokens/t1', true, false],
    ['mia', 'usersPrivate/mia/locale', 'en', false],
  ];
  for (const [uid, path, value, isOpen] of writes) {
    expect([uid, path, value, guard.writeNode(as(uid), path, value)]).toEqual([uid, path, value, isOpen]);
  }
});
