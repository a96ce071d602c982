/*
 * Holds a small stored world and tables of what its people should and should not be able to do in
 * it. Documents and nodes each have tables for reads and writes, and documents have one for
 * queries as well. The tables lean on the same people and stored entries, so changing a
 * membership, a ban or a block can change the expected result of rows in several of them. Rows
 * that differ in a single detail mark where a permission ends.
 */
import type { Comparison, Data } from '../operations/cloud';

/** Who may do what with which documents and nodes: for the guard, and for the rules of a real project made from it. */

export const PEOPLE = ['gm', 'anna', 'ben', 'gone', 'zoe', 'mia'];

/**
 * The template of `c1` locks `strength` and `damage` but not `notes`, so the write rows can change
 * an entry of either kind. It also locks `luck`, which is absent here, to show that a player
 * cannot add a locked entry either.
 */
export const SHEET = {
  strength: { value: '12' },
  damage: { formula: ':strength:', value: 12 },
  notes: { value: 'x' },
};

/** Mia is banned, gone has left. */
export const STORED: Record<string, Data> = {
  'campaigns/c1': {
    owner: 'gm',
    membersArray: ['gm', 'anna', 'ben'],
    characters: { hero: { players: { anna: true } } },
  },
  'campaigns/ended': { owner: 'gm', membersArray: ['gm'], _deleted: true },
  'campaigns/shared': { owner: 'zoe', membersArray: ['zoe', 'gm', 'ben'], coGMs: { gm: true }, GM: null },
  'campaigns/c1/characters/hero': { name: 'Hero', sheet: SHEET, _changeUserId: 'gm' },
  'campaigns/c1/characters/hero/changes/x': {},
  'campaigns/ended/characters/hero': { sheet: {} },
  'campaigns/shared/characters/hero': { sheet: {} },
  'campaigns/c1/sheetTemplates/c1': { sheetTemplate: [], lockedIds: ['strength', 'damage', 'luck'] },
  'campaigns/c1/messages/m1': { to: ['gm', 'anna', 'gone', 'mia'] },
  'users/anna/campaigns/c1': { macros: {}, protected: { initialSeq: 1 } },
  'users/anna/contacts/ben': {},
  'users/gone/campaigns/c1': { protected: { removedAt: new Date() } },
  'invites/i1': { userId: 'gm' },
  'bans/mia': {},
  'jobs/j1': { kind: 'x' },
  'usernames/x': {},
  'users/mia/campaigns/c1': {},
  'lookingForPlayers/c1': { owner: 'gm', enabled: false, enabledAt: new Date() },
  'lookingForPlayers/draft': { owner: 'gm', enabled: false },
  'askingToJoin/r1': { userId: 'zoe', ownerId: 'gm' },
};

/**
 * Readers are ids from `PEOPLE`, separated by spaces; whoever is not named is to be refused, and
 * an empty text means nobody gets in. Mia is listed in `to` of `m1` but is banned, so she is left
 * out, while `gone` may still read that message after leaving the campaign. No campaign is stored
 * for `anna,zoe`: the two people come from the id itself. A missing `lookingForPlayers` document
 * is open to all, but the draft, which lacks `enabledAt`, only to its owner.
 */
export const READERS: [path: string, readers: string][] = [
  ['campaigns/c1', 'gm anna ben'],
  ['campaigns/c1/messages/m1', 'gm anna gone'],
  ['campaigns/c1/characters/hero', 'gm anna ben'],
  ['campaigns/c1/characters/hero/changes/x', 'gm anna ben'],
  ['campaigns/c1/sheetTemplates/c1', 'gm anna ben'],
  ['campaigns/anna,zoe/sheetTemplates/x', 'anna zoe'],
  ['campaigns/unknown', ''],
  ['invites/i1', 'gm'],
  ['lookingForPlayers/c1', 'gm anna ben gone zoe mia'],
  ['lookingForPlayers/draft', 'gm'],
  ['lookingForPlayers/unknown', 'gm anna ben gone zoe mia'],
  ['askingToJoin/r1', 'gm zoe'],
  ['users/anna/campaigns/c1', 'anna'],
  ['users/anna/contacts/ben', 'anna'],
  ['usernames/x', ''],
  ['jobs/j1', ''],
];

/**
 * Conditions that hold together, so one that ties the results to the caller is enough to open a
 * query. `to` containing `anna` opens the messages to Anna, `to` containing `ben` does not, and
 * neither does `ownerId` being other than `anna`. A query below `campaigns/c1` can also be opened
 * by the path, because Anna is a member there.
 */
type Where = [field: string, comparison: Comparison, value: unknown][];

/** Asked by Anna. */
export const QUERIES: [from: string, where: Where, isOpen: boolean, group?: boolean][] = [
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

/**
 * Anna's own membership, also used with Ben as the writer to show that nobody else may change it.
 */
const OWN = 'users/anna/campaigns/c1';
/**
 * Three kinds of access meet here: `gm` owns the campaign, Anna plays this character, and Ben is a
 * member without being its player.
 */
const HERO = 'campaigns/c1/characters/hero';
/**
 * Puts the writer's id into the changes, as writes to a character must name their author.
 * `by('anna', { name: 'x' })` gives `{ _changeUserId: 'anna', name: 'x' }`. One row lets `gm`
 * write under Anna's id and expects a refusal.
 */
const by = (_changeUserId: string, changes: Data) => ({ _changeUserId, ...changes });
/**
 * `many(3, {})` gives the keys `m0`, `m1` and `m2`, all holding the same object. The rows use it
 * on both sides of a limit: 100 macros are accepted, 101 are not.
 */
const many = (count: number, entry: unknown) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`m${i}`, entry]));

/** `changes` has dotted paths; each write also stamps its time. */
export const WRITES: [uid: string, path: string, changes: Data, isOpen: boolean][] = [
  ['anna', OWN, { userStatus: 1, updatedAt: new Date() }, true],
  ['anna', OWN, { 'macros.x1': {} }, true],
  ['anna', OWN, { macros: many(100, {}) }, true],
  ['anna', OWN, { macros: many(101, {}) }, false],
  ['anna', OWN, { lastNPCs: ['Bo'], showRollResult: true, favoriteChars: { hero: true } }, true],
  ['anna', OWN, { showRollResult: 'yes' }, false],
  ['anna', OWN, { userStatus: 'x'.repeat(1000) }, false],
  ['anna', OWN, { muted: 'FOREVER' }, false],
  ['anna', OWN, { 'protected.initialSeq': 0 }, false],
  ['ben', OWN, { userStatus: 1 }, false],
  ['mia', 'users/mia/campaigns/c1', { userStatus: 1 }, false],
  ['anna', 'campaigns/c1/messages/m1', { text: 'x' }, false],
  ['gm', 'campaigns/c1', { name: 'x' }, false],

  ['gm', HERO, by('gm', { 'sheet.notes': { value: 'y' } }), true],
  ['anna', HERO, by('anna', { 'sheet.notes': { value: 'y' } }), true],
  ['ben', HERO, by('ben', { 'sheet.notes': { value: 'y' } }), false],
  ['zoe', HERO, by('zoe', { 'sheet.notes': { value: 'y' } }), false],
  ['gm', HERO, by('anna', { 'sheet.notes': { value: 'y' } }), false],
  ['gm', HERO, by('gm', { 'sheet.strength': { value: '18' } }), true],
  ['anna', HERO, by('anna', { 'sheet.strength': { value: '18' } }), false],
  ['anna', HERO, by('anna', { 'sheet.luck': { value: '1' } }), false],
  ['anna', HERO, by('anna', { name: 'x' }), false],
  ['anna', HERO, by('anna', { inventory: { rope: { id: 'rope' } }, inventoryOrder: ['rope'] }), true],
  ['anna', HERO, by('anna', { sheet: [] }), false],
  ['gm', HERO, by('gm', { sheet: null }), false],
  ['anna', HERO, by('anna', { inventory: null }), false],
  ['gm', 'campaigns/ended/characters/hero', by('gm', { 'sheet.notes': { value: 'y' } }), false],
  ['gm', 'campaigns/shared/characters/hero', by('gm', { 'sheet.notes': { value: 'y' } }), true],
  ['ben', 'campaigns/shared/characters/hero', by('ben', { 'sheet.notes': { value: 'y' } }), false],
];

/**
 * Readers are written as in `READERS`. The block in `NODES` keeps Zoe from Anna's status and
 * closes the private chat `anna,zoe` to both, whereas `anna,ben` stays open. `gone` may read the
 * node under his own id in `membersData`, but not the whole list. Access to `users/anna` does not
 * reach up to `users`, and the empty path, the root, is closed to everybody.
 */
export const NODE_READERS: [path: string, readers: string][] = [
  ['users/anna', 'gm anna ben gone zoe mia'],
  ['users', ''],
  ['usersPrivate/anna', 'anna'],
  ['usersPrivate/anna/protected/banned', 'anna'],
  // Who has blocked Anna, or was blocked by her, does not see her.
  ['usersStatus/anna', 'gm anna ben gone mia'],
  ['usersNotif/anna/notif', 'anna'],
  ['campaigns/c1/membersData', 'gm anna ben'],
  ['campaigns/c1/membersData/anna/lt', 'gm anna ben'],
  ['campaigns/c1/membersData/gone', 'gm anna ben gone'],
  ['campaigns/anna,ben/membersData', 'anna ben'],
  ['campaigns/anna,zoe/membersData', ''],
  ['patronsObj', 'gm anna ben gone zoe mia'],
  ['zund/alignment/lc', 'gm anna ben gone zoe mia'],
  ['', ''],
];

/** Beside these only what the cloud's own rules need. */
export const NODES: Record<string, unknown> = { 'usersBlocks/zoe/anna': true };

/**
 * The value is what the node would hold afterwards, with null for a removal. Permission to write a
 * child does not extend to its parent: Anna may remove one token, but not all of
 * `usersPrivate/anna`. Shapes count as well as people: `{ o: true }` with an extra `name` is
 * refused, and so is a text where a number belongs. `gone` may still write his own `seq` after
 * leaving, because his membership document remains, while Zoe has none in `c1`.
 */
export const NODE_WRITES: [uid: string, path: string, value: unknown, isOpen: boolean][] = [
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
  ['anna', 'deviceUsers/d1/anna', 1, true],
  ['anna', 'deviceUsers/d1/anna', 'x', false],
  ['anna', 'deviceUsers/d1/ben', 1, false],
  ['anna', 'deviceUsers/d1/ben', null, false],
  ['anna', 'deviceUsers/d1', { anna: 1 }, false],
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
