/*
 * Checks filterCharacters against a table of searches, expected keys and user records. The keys
 * are compared in order, so a row also fails if the filter rearranges the characters.
 */
import { expect, test } from 'vitest';
import type { UserCampaign } from '../../data/app/records';
import type { ActiveCharacter } from '../../messaging/characters/activeCharacters';
import { filterCharacters } from './filterCharacters';

/**
 * One character with a player, one with an empty set of players and one with neither name nor
 * players.
 */
const CHARACTERS: ActiveCharacter[] = [
  { key: 'elfie', name: 'Elfie', players: { ann: true } },
  { key: 'wolf', name: 'Wolf', players: {} },
  { key: 'nameless' },
];

// “LF” finds Elfie and Wolf whatever the case, but not the nameless one. That row has no record,
// which tries the default for the wishes.
test.each<[string, string[], Partial<UserCampaign>?]>([
  ['', ['elfie', 'wolf', 'nameless'], {}],
  ['LF', ['elfie', 'wolf']],
  ['', ['elfie'], { charactersFilters: { assigned: true } }],
  ['l', ['wolf'], { charactersFilters: { npc: true } }],
  ['', [], { charactersFilters: { npc: true, assigned: true } }],
  ['', ['wolf'], { charactersFilters: { favorites: true }, favoriteChars: { wolf: true } }],
])('“%s” finds %j with %j', (search, found, record) => {
  const wishes = record as UserCampaign | undefined;
  expect(filterCharacters(CHARACTERS, search, wishes).map(({ key }) => key)).toEqual(found);
});
