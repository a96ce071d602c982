/*
 * Opens a list at a message number through resetToSeq, hands it one more message before the window
 * is ready, and checks which rows and which phase it ends with. The messages are stored once for
 * all the tests, while each test gets its own list, a plain object that draws at once. The message
 * has to be told while the phase still counts as loading, or nothing would have to wait.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setUserId } from '../../../core/store';
import { deviceDb, fsMessages } from '../../../data/app';
import type { LocalMessage } from '../../../data/app/records';
import type { DocChange } from '../../../data/db/doc';
import { CHANGE } from '../../../data/db/vocabulary';
import { remoteAdapter } from '../../../data/refs/remoteAdapter';
import { BASE_RESERVED_SEQ } from '../../../messaging/queue/sending';
import { onNewMessages } from './changes';
import { oldestFirst } from './directions';
import type { MessagesList } from './list';
import { resetToSeq } from './pages';
import { checkIsLoading } from './phase';
import type { ListRow } from './rows';

const row = (seq: number): ListRow => ({
  ...{ key: `m${seq}`, campaignId: 'c', seq, status: 1, player: 'anna', changedAt: new Date(seq) },
});
const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

beforeAll(async () => {
  setUserId('ben');
  const batch = fsMessages.batch();
  // Numbers 121 to 199 are left out, so what the device holds after 118 breaks off at 120,
  // although 200 to 210 are stored too.
  for (const seq of [...range(1, 120), ...range(200, 210)]) batch.set(`m${seq}`, row(seq) as never);
  await batch.commit();
});
afterAll(async () => {
  vi.restoreAllMocks();
  await deviceDb.reset();
  setUserId(null);
});

/** `newest` is the last one that the server has numbered. */
const makeList = (lastSeq: number, newest: number, view?: MessagesList['view']) => {
  const list = {
    ...{
      inputs: { campaignId: 'c', currentUserId: 'ben' },
      adapter: oldestFirst,
      messages: [],
      arrived: [],
      view,
    },
    ...{ mounted: true, reloads: 0, lastSeq, lastMessage: row(newest), drawn: { phase: 'opening' } },
    setChatSeqWithDebounce: () => Promise.resolve(),
    follow: (changes: DocChange<LocalMessage>[]) => void onNewMessages(list, changes),
    // Runs the callback in the same call, so a step that follows a drawing starts without a frame
    // in between.
    draw: (changes: object, whenDrawn?: () => void) => {
      Object.assign(list.drawn, changes);
      whenDrawn?.();
    },
  } as unknown as MessagesList;
  return list;
};
const tell = (list: MessagesList, seq: number) =>
  onNewMessages(list, [{ type: CHANGE.ADDED, data: row(seq) as never }]);

/** Opens at a number while a message comes. */
const openWhile = async (readSeq: number, coming: number, newest: number) => {
  const list = makeList(readSeq, newest);
  // Not awaited yet: resetToSeq has emptied the window and set the phase by its first await, and
  // the message must come in that gap.
  const opened = resetToSeq(list, readSeq);
  await tell(list, coming);
  // A view that shows it alone stands at the newest end: all would count as read.
  expect(list.drawn.visibleMessages).toEqual([]);
  await opened;
  // resetToSeq does not wait for its settling step, so the phase can still be a loading one when
  // it resolves.
  await expect.poll(() => checkIsLoading(list.drawn.phase)).toBe(false);
  return list;
};

// The windows follow from pages of 50: opening at 118 reads 69 to 118 and then 119 and 120, where
// the hole begins; opening at 20 reads 1 to 20 and 21 to 70.
test.each([
  ['joins the page that it follows', 118, 121, 121, range(69, 121)],
  ['hides nothing that the page has no room for', 20, 121, 121, range(1, 70)],
  ['hides nothing that is not loaded yet', 118, 211, 211, range(69, 120)],
  ['hides nothing when it is an old one that was changed', 118, 5, 120, range(69, 120)],
  ['hides nothing while it waits to be sent', 118, BASE_RESERVED_SEQ + 1, 210, range(69, 120)],
])('a message that comes while the chat opens %s', async (_, readSeq, coming, newest, expected) => {
  const list = await openWhile(readSeq, coming, newest);
  expect(list.messages.map(({ seq }) => seq)).toEqual(expected);
  expect(list.drawn.phase).toBe(expected.at(-1) === newest ? 'following' : 'detached');
});

test('a message that comes while a view settles at the end shows without a scroll', async () => {
  vi.spyOn(remoteAdapter, 'runPlainQuery').mockResolvedValue([]);
  const list = makeList(210, 211, {
    ...{ scrollToBottom: () => {}, scrollToIndex: () => {}, getScreenful: () => 10 },
    // resetToSeq awaits this hook while the window is still settling. `atBottom` has to be true
    // when it ends, because only then is a newer page asked for without a scroll.
    async resetToSeqAfterRender() {
      list.draw({ atBottom: true });
      // Stored before it is told, so that a page read from the device can find it.
      await fsMessages.set('m211', row(211) as never);
      await tell(list, 211);
    },
  });
  await resetToSeq(list, 210);
  // The newer page is loaded without being awaited, and takes at least its minimum time.
  await expect.poll(() => list.messages.at(-1)?.seq).toBe(211);
  expect(list.drawn.phase).toBe('following');
});
