/*
 * Checks what a screen reader is given while a chat is open: messages of others and changes to
 * them, the user's own dice, unsent messages and who types. A test renders once to set what is
 * already known, then renders again with other rows and compares the text that is left without its
 * signs. Lines stay until 5 seconds pass on a fake clock, so an expected text can hold lines of
 * earlier drawings, joined without a space. Warnings about unsent messages are looked for under
 * the body, outside the rendered container.
 */
import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { MESSAGE_STATUS, type MessageStatus, ZUND_BOT_USER_ID } from '../../core/constants';
import { setUserId, store } from '../../core/store';
import { MINUTE, SECOND } from '../../core/time';
import { i18n } from '../../i18n';
import { processRoll } from '../../messaging/dice/rollMarkup';
import { BASE_RESERVED_SEQ } from '../../messaging/queue/sending';
import type { ListRow } from './logic/rows';
import { NewMessagesAloud } from './NewMessagesAloud';
import { TypingAloud } from './TypingAloud';

beforeAll(async () => {
  await i18n.init();
  setUserId('me');
});
afterAll(() => setUserId(null));
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const draw = (rows: ListRow[], isUpToDate = true, showRollResult = false) => (
  <Provider store={store}>
    <NewMessagesAloud {...{ rows, isUpToDate, showRollResult }} />
  </Provider>
);
/**
 * The overrides come last, so that `character: undefined` takes the name away. The key comes from
 * seq: the same seq in a later drawing is the same message, changed.
 */
const write = (seq: number, row: Partial<ListRow> = {}) =>
  ({ key: `m${seq}`, seq, text: `line ${seq}`, player: 'ann', character: '*#*Bo', ...row }) as ListRow;

/** Signs come with their font, at any time, and are never read. */
const getHeard = (container: HTMLElement) => {
  // A copy, since React still needs the signs that are removed here.
  const heard = container.cloneNode(true) as HTMLElement;
  heard.querySelectorAll('[aria-hidden="true"]').forEach(sign => sign.remove());
  return heard.textContent;
};

test('what others write while the chat is open is told, and nothing else', () => {
  const { container, rerender } = render(draw([], false));
  const hear = (...shown: Parameters<typeof draw>) => {
    rerender(draw(...shown));
    return getHeard(container);
  };
  const known = [write(4), write(5)];
  expect(hear(known)).toBe('');
  // Older ones, which scrolling brings, the user's own, a deleted one, and the list's own separator.
  const silent = [write(3), ...known, write(6, { player: 'me' }), write(7, { change: 2 })];
  expect(hear([...silent, write(7.5, { system: 'NEW' })])).toBe('');
  expect(hear([...silent, write(8)])).toBe('Bo: line 8');
  expect(hear([...silent, write(8), write(9, { media: 'a.jpg' })])).toBe('Bo: line 8Bo: Picture');
  // Somebody whose name is still on its way.
  expect(hear([...known, write(8, { character: undefined })])).toBe('');
  expect(hear([...known, write(8, { system: 'JOINED_VIA_LINK' })])).toBe('');
  // Back from far up: what came meanwhile is there to read.
  expect(hear(known, false)).toBe('');
  // The drawing before was not up to date, so 8 and 10 are taken as known, like the rows at the
  // start.
  expect(hear([...known, write(8), write(10)])).toBe('');
});

test('of many that come at once the newest are read, after a word on how many there are', () => {
  const rows = [write(1)];
  const { container, rerender } = render(draw(rows));
  const hear = (...more: ListRow[]) => {
    rows.push(...more);
    rerender(draw([...rows]));
    return getHeard(container);
  };
  // One after the other nothing is left out.
  expect([2, 3, 4, 5].map(seq => hear(write(seq))).at(-1)).toBe('Bo: line 3Bo: line 4Bo: line 5');
  // What one wrote offline is numbered after them.
  const own = [12, 13, 14, 15, 16].map(seq => write(seq, { player: 'me' }));
  // Six are from others and five from the user: only the six are counted, and the newest three of
  // them are read, although the user's own rows stand last.
  expect(hear(...[6, 7, 8, 9, 10, 11].map(seq => write(seq)), ...own)).toBe(
    '6 new messages!Bo: line 9Bo: line 10Bo: line 11',
  );
  act(() => void vi.advanceTimersByTime(5 * SECOND));
  expect(hear()).toBe('');
  expect(hear(write(17))).toBe('Bo: line 17');
  // The list holds no more of them.
  expect(hear(...Array.from({ length: 100 }, (_, i) => write(18 + i)))).toMatch(/^99\+ new messages!Bo: /);
});

test('messages that wait or were refused, which are numbered far behind, silence nobody', () => {
  const waiting = Array.from({ length: 5 }, (_, i) =>
    write(BASE_RESERVED_SEQ + 1 + i, { player: 'me', status: MESSAGE_STATUS.ERROR }),
  );
  // The new row 5 comes in before five rows with higher numbers, so it is not at the end of the
  // list.
  const { container, rerender } = render(draw([write(4), ...waiting]));
  rerender(draw([write(4), write(5), ...waiting]));
  expect(getHeard(container)).toBe('Bo: line 5');
});

test('what others change of the newest messages is told', () => {
  const at = (second: number) => ({ changedAt: new Date(second * SECOND) });
  const rows = [1, 2, 3, 4, 5, 6].map(seq => write(seq, at(seq)));
  const { container, rerender } = render(draw(rows));
  const hear = (...changed: ListRow[]) => {
    // A row that is not passed goes back to its first form, so an edit must be passed again to
    // stay.
    rerender(draw(rows.map(row => changed.find(({ key }) => key === row.key) ?? row)));
    return getHeard(container);
  };
  const edited = write(5, { text: 'Two knocks', change: 1, ...at(7) });
  expect(hear(edited)).toBe('Edited. Bo: Two knocks');
  act(() => void vi.advanceTimersByTime(5 * SECOND));
  expect(hear(edited)).toBe('');
  // The edit of 5 was told before, so only the deletion is news; its words replace the text of the
  // message.
  expect(hear(edited, write(6, { change: 2, ...at(8) }))).toBe('Bo: This message was deleted');
  // One's own, and one from long ago.
  expect(hear(write(6, { player: 'me', change: 1, ...at(9) }), write(1, { change: 1, ...at(9) }))).toBe('');
  // A change of the user's own message is told here, unlike the edit above: the campaign owner
  // deleted it.
  expect(hear(write(6, { player: 'me', change: 3, ...at(9) }))).toBe('Message deleted by the campaign owner');
  // However many have come since, a moment ago.
  rows.push(...[7, 8, 9].map(seq => write(seq, at(seq + 3))));
  expect(hear()).toBe('Bo: line 7Bo: line 8Bo: line 9');
  // Row 6 changed last, at second 13, but is heard first: the lines keep the order of the list.
  expect(hear(write(6, { text: 'It is open', change: 1, ...at(13) }))).toBe(
    'Edited. Bo: It is openBo: line 7Bo: line 8Bo: line 9',
  );
  // A line that is still there comes anew, to be read as a whole.
  const [before, after] = ['line 8', 'line 9'].map(text => screen.getByText(text));
  hear(write(9, { text: 'Hurry', change: 1, ...at(14) }));
  expect([before, after].map(line => line?.isConnected)).toEqual([true, false]);
});

test('of what one writes the dice are told, and what was said is gone a moment later', () => {
  const { container, rerender } = render(draw([write(4)]));
  const text = 'I jump <diceIcon /> d20 → <diceRes>17</diceRes> over *it*';
  const roll = (status: MessageStatus) =>
    write(5, { player: 'me', text, origText: 'I jump // d20 // over *it*', status });
  rerender(draw([write(4), roll(MESSAGE_STATUS.PENDING)]));
  expect(getHeard(container)).toBe('');
  rerender(draw([write(4), roll(MESSAGE_STATUS.SYNC)]));
  expect(getHeard(container)).toBe('🎲\u00a017');
  act(() => void vi.advanceTimersByTime(5 * SECOND));
  expect(getHeard(container)).toBe('');
  // Also when they came with an edit.
  const edited = { ...roll(MESSAGE_STATUS.SYNC), change: 1, changedAt: new Date(9 * SECOND) } as ListRow;
  rerender(draw([write(4), edited]));
  expect(getHeard(container)).toBe('🎲\u00a017');
  // Of several the words between them tell which is which.
  const swing = processRoll('Swing! // 0d6+10 //\nhurts // 0d6+1 // badly');
  const several = write(6, { player: 'me', text: swing, origText: 'Swing!', status: MESSAGE_STATUS.SYNC });
  act(() => void vi.advanceTimersByTime(5 * SECOND));
  rerender(draw([write(4), several]));
  // With no dice to throw, 0d6+10 is always 10 and 0d6+1 is always 1. `Swing!` before the first
  // roll and `badly` after the last are left out.
  expect(getHeard(container)).toBe('🎲\u00a010\nhurts 🎲\u00a01');
});

test('who writes hears once that it waits, or that it was refused, but not of the moment that each message takes', () => {
  const { rerender } = render(draw([]));
  // Under the fake clock this is the time of the call, so a row made later is newer.
  const own = (place: number, status: MessageStatus) =>
    write(BASE_RESERVED_SEQ + place, { player: 'me', status, changedAt: new Date() });
  const hear = (...rows: ListRow[]) => {
    rerender(draw(rows));
    // Read before the clock moves on: each call then takes 5 seconds, and the pauses below add up
    // from these.
    const said = Array.from(document.querySelectorAll('body > [aria-live] > p'), line => line.textContent);
    act(() => void vi.advanceTimersByTime(5 * SECOND));
    return said;
  };
  const setOnline = (isOnline: boolean) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
    act(() => void window.dispatchEvent(new Event('online')));
  };
  const { PENDING, ERROR } = MESSAGE_STATUS;
  setOnline(true);
  // Dated before the chat was opened, so it is not told in any of the drawings.
  const before = { ...own(1, PENDING), changedAt: new Date(0) };
  const slow = own(2, PENDING);
  // While connected, a slow message is told only in the third drawing, after two steps of 5
  // seconds.
  expect([hear(before, slow), hear(before, slow), hear(before, slow)]).toEqual([
    [],
    [],
    ['Waiting to be sent'],
  ]);
  // With `slow` gone no new message is left waiting, which also ends the pause of a minute: the
  // next one that waits can be told at once.
  expect(hear(before)).toEqual([]);

  setOnline(false);
  expect(hear(before)).toEqual([]);
  const waiting = [own(2, PENDING)];
  expect(hear(before, ...waiting)).toEqual(['Waiting to be sent']);
  waiting.push(own(3, PENDING));
  expect(hear(before, ...waiting)).toEqual([]);
  act(() => void vi.advanceTimersByTime(MINUTE));
  // By now 70 seconds have passed since the last warning, but a newer row is needed too: the same
  // ones are not told twice.
  waiting.push(own(4, PENDING));
  expect(hear(before, ...waiting)).toEqual(['Waiting to be sent']);
  setOnline(true);
  expect(hear(own(5, ERROR))).toEqual(['Error sending message']);
  const refused = own(5, ERROR);
  // Makes row 6 newer than `refused`. When row 6 is gone in the last drawing, the newest date goes
  // back, and that is no news.
  act(() => void vi.advanceTimersByTime(SECOND));
  expect(hear(refused, own(6, ERROR))).toEqual(['Error sending message']);
  expect(hear(refused)).toEqual([]);
});

test('who sees the details of rolls hears them too', () => {
  const { container, rerender } = render(draw([write(4)]));
  const text = processRoll('Wind //0d6 + 7//, //0d6>1//, //0d//');
  rerender(draw([write(4), write(5, { text })], true, true));
  expect(getHeard(container)?.replaceAll('\u00a0', ' ')).toBe(
    'Bo: Wind 🎲 0d6 + 7: [] + 7 = 7, 🎲 0d6>1: [] > 1 = 0 successes, 🎲 0d: (Invalid dice roll)',
  );
});

test('who types is named once, until it has been silent for a while', () => {
  const type = (...people: string[]) => (
    <Provider store={store}>
      <TypingAloud people={people} />
    </Provider>
  );
  const { container, rerender } = render(type(ZUND_BOT_USER_ID));
  expect(getHeard(container)).toBe('Zund is typing');
  const hear = (...people: string[]) => {
    rerender(type(...people));
    return getHeard(container);
  };
  // Stops, starts and stops again with no time between: the second start is not told.
  expect([hear(), hear(ZUND_BOT_USER_ID), hear()]).toEqual(['', '', '']);
  act(() => void vi.advanceTimersByTime(MINUTE));
  expect(hear(ZUND_BOT_USER_ID)).toBe('Zund is typing');
});
