/*
 * Checks the random and time-ordered id makers, and the ids of private chats, which are built from
 * two user ids and taken apart again.
 */
import { describe, expect, it } from 'vitest';
import { setServerOffset } from './clock';
import { generateFirestoreId, generateId, generateNumber, generateShortId, generateULID } from './ids';
import { checkPrivateChat, contactIdFromPrivateChatId, getPrivateChatId } from './privateChat';

describe('generated ids', () => {
  it.each([
    ['generateId', generateId, 24],
    ['generateShortId', generateShortId, 10],
    ['generateFirestoreId', generateFirestoreId, 20],
  ])('%s gives new letters and digits each time', (_name, generate, length) => {
    const ids = Array.from({ length: 2000 }, () => generate());
    expect(new Set(ids).size).toBe(ids.length);
    for (const id of ids) expect(id).toMatch(new RegExp(`^[A-Za-z0-9]{${length}}$`));
    // With at least 20,000 characters drawn, all 62 of the alphabet turn up unless one can't be
    // reached.
    expect(new Set(ids.join('')).size).toBe(62);
  });

  it('a ULID made later sorts later', () => {
    const first = generateULID();
    // Moves the clock ahead, since within one millisecond the random tails would decide the order.
    // The offset is shared state and is set back afterwards.
    setServerOffset(5);
    const second = generateULID();
    setServerOffset(0);
    // Ten digits of 5 bits hold the time; a 48-bit time leaves 3 bits for the first, hence 0 to 7.
    expect(first).toMatch(/^[0-7][0-9A-HJKMNP-TV-Z]{25}$/);
    expect(second > first).toBe(true);
  });

  it('generateNumber reaches both bounds and passes neither', () => {
    const numbers = new Set(Array.from({ length: 2000 }, () => generateNumber(0, 8)));
    expect(numbers).toEqual(new Set([0, 1, 2, 3, 4, 5, 6, 7, 8]));
    expect(Number.isInteger(generateNumber(0, 8, true))).toBe(false);
  });
});

describe('private-chat ids', () => {
  // The pair is sorted with capitals first, so both sides get the same id; equal or absent users
  // give none.
  it.each([
    ['b7', 'A2', 'A2,b7'],
    ['A2', 'b7', 'A2,b7'],
    ['a', 'a', null],
    ['a', '', null],
    [undefined, 'a', null],
  ])('of %s and %s: %s', (one, other, id) => {
    expect(getPrivateChatId(one, other)).toBe(id);
  });

  // A user who isn't in the pair gets its first member, not null.
  it.each([
    ['a', 'a,b', 'b'],
    ['b', 'a,b', 'a'],
    ['c', 'a,b', 'a'],
    ['a', 'a,b,c', null],
    ['a', 'campaign', null],
    ['', 'a,b', null],
  ])('%s finds in %s the contact %s', (own, chatId, contact) => {
    expect(contactIdFromPrivateChatId(own, chatId)).toBe(contact);
  });

  it('tells a private chat from a campaign', () => {
    expect(['a,b', 'campaign', '', undefined].map(checkPrivateChat)).toEqual([true, false, false, false]);
  });
});
