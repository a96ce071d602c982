/*
 * Checks how a sender code is read as a voice and turned back into the same code, how names and
 * colours follow from it, and when a row of the chat begins a new group. All the functions are
 * pure, so the tests need no database.
 */
import { describe, expect, it } from 'vitest';
import { getSenderCharacter, toChatSender } from './chatSender';
import { getNPCName, getNpcCharacterCode, isCharacter, isNarrator, isNPC } from './codes';
import { getNamedCharColor } from './colors';
import { isSameDay, shouldShowHeader } from './grouping';

const campaign = { characters: { hero: { name: 'Ann' } } };

// Only the exact narrator code counts: other case, missing asterisks or an added `!` make it a
// character's id. With the NPC prefix in front, even the narrator's code is a name.
it.each([
  [undefined, 'ME'],
  ['*NARRATOR*', '*NARRATOR*'],
  ['*#*', '*#*'],
  ['*#**NARRATOR*', '*#*'],
  ['hero', 'CHARACTER'],
  ['gone', 'CHARACTER'],
  ['NARRATOR', 'CHARACTER'],
  ['*narrator*', 'CHARACTER'],
  ['*NARRATOR*!', 'CHARACTER'],
])('the code %s is of type %s and comes back unchanged', (code, type) => {
  const chatSender = toChatSender({ character: code }, campaign);
  expect(chatSender.type).toBe(type);
  expect(getSenderCharacter(chatSender)).toBe(code);
  // At most one of the three holds; for the user, who has no code, none does.
  expect([isNPC(code), isNarrator(code), isCharacter(code)]).toEqual(
    ['*#*', '*NARRATOR*', 'CHARACTER'].map(kind => kind === type),
  );
});

it('holds what the campaign knows of a character', () => {
  expect(toChatSender({ character: 'hero' }, campaign).sender).toEqual({ name: 'Ann', key: 'hero' });
  expect(toChatSender({ character: 'gone' }, undefined).sender).toEqual({ key: 'gone' });
  // No message gives no voice at all, unlike a message without a code, which speaks as the user.
  expect(toChatSender(undefined, campaign)).toEqual({});
  expect(getSenderCharacter({})).toBeUndefined();
});

it('names and colours an NPC by its code', () => {
  const code = getNpcCharacterCode(' Old Bo ');
  expect(getNPCName(code)).toBe(' Old Bo ');
  expect(getNamedCharColor(code)).toMatch(/^#[\da-f]{6}$/i);
  // The code is put in lower case before hashing, so two spellings of a name share a colour.
  expect(getNamedCharColor(code)).toBe(getNamedCharColor(code.toUpperCase()));
  expect(getNamedCharColor(code)).not.toBe(getNamedCharColor('*#*Tom'));
  expect([getNamedCharColor('*NARRATOR*'), getNamedCharColor('hero')]).toEqual(['#777777', undefined]);
});

describe('message groups', () => {
  // Built from local parts, as days are compared in the device's time zone; the cases then hold in
  // any zone.
  const sTime = new Date(2024, 4, 1, 12);
  const message = { sTime, player: 'a', character: 'hero' };

  // Each case gives the row, the row above it and whether a header is due. Two equal unreadable
  // times still need one, because NaN never equals NaN.
  it.each([
    ['the same voice', message, message, false],
    ['no row above', message, undefined, true],
    ['the next day', { ...message, sTime: new Date(2024, 4, 2, 0, 1) }, message, true],
    ['a row without a time', message, { ...message, sTime: undefined }, true],
    ['an unreadable time', { ...message, sTime: '?' }, { ...message, sTime: '?' }, true],
    ['dice', { ...message, dice: true }, message, true],
    ['another player', message, { ...message, player: 'b' }, true],
    ['another voice', message, { ...message, character: undefined }, true],
    ['no code in two ways', { ...message, character: null }, { ...message, character: undefined }, false],
    ['a system row', message, { ...message, system: 'MEMBER_ADDED' }, true],
    ['the unread separator', message, { ...message, system: 'NEW' }, false],
  ])('%s', (_, row, previous, shown) => {
    expect(shouldShowHeader(row, previous)).toBe(shown);
  });

  it('reads times in every form', () => {
    expect(isSameDay({ sTime: sTime.getTime() }, { sTime: sTime.toISOString() })).toBe(true);
  });
});
