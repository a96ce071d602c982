import { afterAll, beforeAll, expect, test } from 'vitest';
import { setUserId } from '../../../core/store';
import { deviceDb, fsMessages } from '../../../data/app';
import { CHANGE } from '../../../data/db/vocabulary';
import { BASE_RESERVED_SEQ } from '../../../messaging/queue/sending';
import { onNewMessages } from './changes';
import { oldestFirst } from './directions';
import type { MessagesList } from './list';
import { resetToSeq } from './pages';
import type { ListRow } from './rows';

const row = (seq: number): ListRow => ({
  ...{ key: `m${seq}`, campaignId: 'c', seq, status: 1, player: 'anna', changedAt: new Date(seq) },
});
const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

beforeAll(async () => {
  setUserId('ben');
  const batch = fsMessages.batch();
  for (const seq of [...range(1, 120), ...range(200, 210)]) batch.set(`m${seq}`, row(seq) as never);
  await batch.commit();
});
afterAll(async () => {
  await deviceDb.reset();
  setUserId(null);
});

/** Opens at a number while a message comes; `newest` is the last one that the server has numbered. */
const openWhile = async (readSeq: number, coming: number, newest: number) => {
  const list = {
    ...{ inputs: { campaignId: 'c', currentUserId: 'ben' }, adapter: oldestFirst, messages: [] },
    ...{ mounted: true, reloads: 0, lastSeq: readSeq, lastMessage: row(newest), drawn: {} },
    draw: (changes: object, whenDrawn?: () => void) => {
      Object.assign(list.drawn, changes);
      whenDrawn?.();
    },
  } as unknown as MessagesList;
  const opened = resetToSeq(list, readSeq);
  await onNewMessages(list, [{ type: CHANGE.ADDED, data: row(coming) as never }]);
  // A view that shows it alone stands at the newest end: all would count as read.
  expect(list.drawn.visibleMessages).toEqual([]);
  await opened;
  return list;
};

test.each([
  ['joins the page that it follows', 118, 121, 121, range(69, 121)],
  ['hides nothing that the page has no room for', 20, 121, 121, range(1, 70)],
  ['hides nothing that is not loaded yet', 118, 211, 211, range(69, 120)],
  ['hides nothing while it waits to be sent', 118, BASE_RESERVED_SEQ + 1, 210, range(69, 120)],
])('a message that comes while the chat opens %s', async (_, readSeq, coming, newest, expected) => {
  const list = await openWhile(readSeq, coming, newest);
  expect(list.messages.map(({ seq }) => seq)).toEqual(expected);
  expect(list.isDetached).toBe(expected.at(-1) !== newest);
});
