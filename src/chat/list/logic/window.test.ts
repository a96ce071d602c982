/*
 * Feeds pages of made-up rows to showMessages and checks what it returns: the order of the rows,
 * the place and count of the unread separator, and the phase that follows. No database is
 * involved, since the list is a plain object whose drawing only copies the changes into `drawn`.
 * The last test calls uniqMessages directly to see which copy of a message is kept.
 */
import { expect, test } from 'vitest';
import { shouldShowHeader } from '../../../messaging/senders/grouping';
import { newestFirst, oldestFirst } from './directions';
import type { MessagesList } from './list';
import type { ListRow } from './rows';
import { showMessages, uniqMessages } from './window';

const [PENDING, SYNC] = [0, 1] as const;

const row = (seq: number, more: Partial<ListRow> = {}): ListRow => ({
  ...{ key: `m${seq}`, campaignId: 'c', seq, status: SYNC, player: 'anna', changedAt: new Date(seq) },
  ...more,
});
const rows = (...numbers: number[]) => numbers.map(seq => row(seq));

const openList = (given: Partial<MessagesList> = {}) => {
  // Starts in 'settling', from where a single showMessages call can lead on to 'following'.
  const list = {
    ...{ inputs: { campaignId: 'c', currentUserId: 'ben' }, adapter: oldestFirst, messages: [], arrived: [] },
    drawn: { phase: 'settling' },
    draw: (changes: object) => void Object.assign(list.drawn, changes),
    ...given,
  } as MessagesList;
  return list;
};
const keysOf = (shown: ListRow[]) => shown.map(({ key }) => key);

test.each([
  ['oldest first', oldestFirst, ['m1', 'm2', 'm3', 'm4', 'm5']],
  ['newest first', newestFirst, ['m5', 'm4', 'm3', 'm2', 'm1']],
])('pages join the window once and in order: %s', (_, adapter, expected) => {
  const list = openList({ adapter, messages: rows(3), lastMessage: row(5) as never });
  // The older page starts with 3, which the window already holds, as pages read with '<=' do; it
  // must still appear once.
  const shown = showMessages(list, { older: rows(3, 2, 1), newer: rows(4, 5) });
  expect(keysOf(shown)).toEqual(expected);
  expect(list.drawn.phase).toBe('following');
});

// With 2 read, the separator stands after m2 and counts m3 and m4. With 1 read, ben's own m3 moves
// it further, so that only m4 counts. Where the newest is 9 but the window ends at 4, the count is
// unknown and the text is false.
test.each([
  ['after what was read', { unreadCountSeq: 2 }, ['m1', 'm2', 'NEW', 'm3', 'm4'], 2],
  [
    'after an own message',
    { unreadCountSeq: 1 },
    ['m1', 'm2', 'm3', 'NEW', 'm4'],
    1,
    { 3: { player: 'ben' } },
  ],
  [
    'none before system messages',
    { unreadCountSeq: 2 },
    ['m1', 'm2', 'm3', 'm4'],
    undefined,
    {
      3: { system: 'MEMBER_LEFT' },
      4: { system: 'MEMBER_ADDED' },
    },
  ],
  ['none when all is read', { unreadCountSeq: 4 }, ['m1', 'm2', 'm3', 'm4'], undefined],
  ['none without a position', {}, ['m1', 'm2', 'm3', 'm4'], undefined],
  [
    'without a count where more may follow',
    { unreadCountSeq: 2, lastMessage: row(9) },
    ['m1', 'm2', 'NEW', 'm3', 'm4'],
    false,
  ],
] as [string, object, string[], unknown, Record<number, Partial<ListRow>>?][])(
  'the separator: %s',
  (_, given, expected, text, changes = {}) => {
    const newer = [1, 2, 3, 4].map(seq => row(seq, changes[seq]));
    for (const adapter of [oldestFirst, newestFirst]) {
      // `given` is spread last, so that a case can replace the newest message, as the one with 9
      // does.
      const shown = showMessages(openList({ lastMessage: row(4) as never, adapter, ...given }), { newer });
      // Turned round for the newest-first list, so both directions are held to one expectation.
      expect(keysOf(adapter === oldestFirst ? shown : shown.toReversed())).toEqual(expected);
      expect(shown.find(({ key }) => key === 'NEW')?.text).toBe(text);
    }
  },
);

test('the first unread message after a line about the campaign names its speaker', () => {
  // One time for both rows: the separator is set 1 ms before its base, so no long pause can be the
  // reason for the name.
  const sTime = new Date(2024, 4, 1, 12);
  const newer = [row(1, { system: 'MEMBER_ADDED', sTime }), row(2, { sTime })];
  const shown = showMessages(openList({ lastMessage: row(2) as never, unreadCountSeq: 1 }), { newer });
  expect(keysOf(shown)).toEqual(['m1', 'NEW', 'm2']);
  // The separator is built from m1, a system row, and therefore carries no player that m2 could be
  // grouped with.
  expect(shouldShowHeader(row(2, { sTime }), shown[1])).toBe(true);
});

test('of two copies the later one counts, and the first of the server before one that waits', () => {
  // Every copy has the same key and number, so uniqMessages has to settle on one of them; they
  // differ in time, status and text.
  const at = (time: number, more: Partial<ListRow>) => row(1, { changedAt: new Date(time), ...more });
  const choose = (...copies: ListRow[]) => uniqMessages(copies)[0]?.text;
  expect(choose(at(1, { text: 'old' }), at(2, { text: 'new' }))).toBe('new');
  // The same pair the other way round: the time decides, not the place in the array.
  expect(choose(at(2, { text: 'new' }), at(1, { text: 'old' }))).toBe('new');
  // This device's clock is ahead.
  expect(choose(at(9, { text: 'sent', status: PENDING }), at(1, { text: 'stored' }))).toBe('stored');
  // A page that was read before an edit.
  expect(choose(at(9, { text: 'edited', status: PENDING, serverAt: 1 }), at(1, { text: 'stored' }))).toBe(
    'edited',
  );
});
