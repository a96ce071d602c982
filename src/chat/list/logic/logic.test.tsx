/*
 * Plays whole conversations against the list logic, with real stores and a server but a fake view.
 * Messages are written in bulk or sent by players; the test then calls what a view would call, and
 * waits with `seen` until the drawn rows and read positions are as expected. One world serves all
 * the tests, from before the first until after the last, so each test brings in players and a chat
 * of its own. A list is closed before its players stop.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openMessages } from '../../../../server/operations/messages/numbering';
import type { LocalMessage } from '../../../data/app/records';
import { openWorld, type Player, seen, type World } from '../../../messaging/tests/world';

/**
 * What the fake view answers as its screenful. Both 12 and 300 unread messages exceed it, but only
 * the 12 that come live are followed to their end.
 */
const SCREENFUL = 10;

let world: World;
beforeAll(async () => {
  // The document reports focus whatever the environment says, so that reading does not depend on
  // it.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  world = await openWorld();
});
afterAll(async () => {
  vi.restoreAllMocks();
  await world.close();
});

/** Stored as if sent one after the other; answers the last number. */
const write = async (id: string, from: Player, to: Player[], count: number) => {
  let last = 0;
  await world.host.cloud.transaction(async transaction => {
    const messages = await openMessages(transaction, id);
    for (let i = 0; i < count; i++) {
      const key = `m${Math.random().toString(36).slice(2)}`;
      // `add` answers the number it gave. A player left out of `to` does not get the message, but
      // its number is used up all the same, which leaves gaps for that player.
      last = messages.add(key, { player: from.uid, to: to.map(({ uid }) => uid), text: 'Word' });
    }
  });
  return last;
};

/** The list of the player who joined last, without a screen. */
const openList = async ({ uid }: Player, campaignId: string, isNewContact = false) => {
  // Imported at call time and not at the top, so that these are the modules in force once the
  // players have joined. The owner of the list therefore has to join last.
  const { checkIsLoading, createMessagesLogic } = await import('.');
  const { oldestFirst } = await import('./directions');
  const { CHAT_HAVE_FOCUS, getConsumingNewMessagesKey, getSyncData, setSyncData } = await import(
    '../../../core/syncData'
  );
  // A list starts with `chatFocused` false and takes it from this value, so it is set before the
  // list opens.
  setSyncData(CHAT_HAVE_FOCUS, true);
  const view = {
    resetToSeqBeforeRender: vi.fn(),
    scrollToBottom: vi.fn(),
    scrollToIndex: vi.fn(),
    getScreenful: () => SCREENFUL,
  };
  const logic = createMessagesLogic({
    inputs: { campaignId, currentUserId: uid, isNewContact },
    adapter: oldestFirst,
    // The logic counts on `onDrawn` after a drawing: callbacks given to `draw` wait in a queue
    // that only this empties. The microtask lets `draw` return first, as a component that renders
    // later would.
    onDraw: () => queueMicrotask(() => logic.onDrawn()),
  });
  logic.setView(view);
  const close = logic.open();
  // While the list loads, changes are only put aside, so a test goes on when the first page is
  // drawn.
  await seen(() => checkIsLoading(logic.getDrawn().phase)).toBe(false);
  return {
    ...{ ...logic.calls, logic, view, close },
    setFocus: (hasFocus: boolean) => setSyncData(CHAT_HAVE_FOCUS, hasFocus),
    getSeqs: () => logic.getDrawn().visibleMessages.map(({ seq }) => seq),
    getKeys: () => logic.getDrawn().visibleMessages.map(({ key }) => key),
    isConsuming: () => getSyncData(getConsumingNewMessagesKey(campaignId)),
  };
};

const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

test('reads on from where it was left, and counts as read only what was reached', async () => {
  const [anna, ben] = [await world.join('anna'), await world.join('ben')];
  const id = await world.gather(anna, ben);
  const last = await write(id, anna, [anna, ben], 180);
  await seen(async () => (await ben.read(id)).length).toBe(180);
  // With 70 unread and 50 newer messages in the first window, the window ends 20 short of the
  // newest one. That makes the list open detached.
  const left = last - 70;
  await ben.app.reading.setChatSeq(id, ben.uid, left);

  const list = await openList(ben, id);
  expect(list.view.resetToSeqBeforeRender).toHaveBeenLastCalledWith(left, expect.anything());
  // 50 messages up to and including the last read one, then 50 newer. The separator comes between
  // them at index 50; its number is no integer, hence the filter.
  expect(list.getSeqs().filter(Number.isInteger)).toEqual(range(left - 49, left + 50));
  expect(list.getKeys()[50]).toBe('NEW');
  expect(list.logic.getDrawn()).toMatchObject({ phase: 'detached', atBottom: false });

  await list.onLoadMoreOlder();
  // The window began at left - 49 and grows by 49: a page of 50 that includes the oldest row
  // already shown.
  expect(list.getSeqs()[0]).toBe(left - 98);
  // At the end of the window, which is not that of the chat.
  list.atBottomStateChange(true);
  expect(await ben.app.reading.getChatSeq(id, ben.uid)).toBe(left);
  list.atBottomStateChange(false);
  await list.onLoadMoreNewer();
  // Only 20 messages were left, so one page reaches the end of the chat and the list begins to
  // follow.
  expect(list.getSeqs().at(-1)).toBe(last);
  expect(list.logic.getDrawn().phase).toBe('following');
  // Loading the newest messages does not mark them as read: the view has last said that it is not
  // at the bottom.
  expect(await ben.countUnread()).toBeGreaterThan(0);
  list.atBottomStateChange(true);
  await seen(() => ben.app.reading.getChatSeq(id, ben.uid)).toBe(last);
  await seen(() => ben.countUnread()).toBe(0);
  await seen(list.isConsuming).toBe(true);

  // A message of the user's own leads to the end, whatever is shown.
  list.atBottomStateChange(false);
  await ben.send(id, 'Here');
  // Exactly one scroll: a message counts as just sent only while it is pending and not yet in the
  // window, so its later changes do not scroll again.
  await seen(() => list.view.scrollToBottom.mock.calls.length).toBe(1);
  await seen(() => list.logic.getDrawn().visibleMessages.at(-1)).toMatchObject({ text: 'Here', status: 1 });
  list.scrollToSeq(5);
  await seen(() => list.getSeqs().includes(5)).toBe(true);
  await seen(() => list.logic.getDrawn()).toMatchObject({ phase: 'detached' });
  // The window is detached here, so the message is not merged into it: the list goes back to the
  // present instead.
  await ben.send(id, 'Again');
  await seen(() => list.logic.getDrawn().visibleMessages.at(-1)).toMatchObject({ text: 'Again', status: 1 });
  list.close();
  expect(list.isConsuming()).toBe(false);

  // Of messages that come fast too, this device holds at once that they were read: the page may be loaded again.
  const { createSeqWriter } = await import('./reading');
  const writeSeq = createSeqWriter({ campaignId: id, currentUserId: ben.uid });
  for (const seq of [last + 10, last + 11]) await writeSeq(seq);
  // Read without `seen`: once the second write has settled, this device must already hold its
  // number.
  expect(await ben.app.reading.getChatSeq(id, ben.uid)).toBe(last + 11);
  await Promise.all([anna.stop(), ben.stop()]);
});

test('follows what comes, but after a break stays at the last message that was read', async () => {
  const [cleo, dora] = [await world.join('cleo'), await world.join('dora')];
  const id = await world.gather(cleo, dora);
  await cleo.send(id, 'Hello');
  await seen(() => dora.read(id)).toEqual(['Hello']);
  const list = await openList(dora, id);
  // A chat that fits the screen is read as soon as it shows.
  list.atBottomStateChange(true);
  await seen(() => dora.countUnread()).toBe(0);
  // Who looked elsewhere for a moment has missed nothing.
  list.setFocus(false);
  list.setFocus(true);
  await cleo.send(id, 'Are you there?');
  await seen(() => list.logic.getDrawn().visibleMessages.at(-1)?.text).toBe('Are you there?');
  // A message that comes while the list follows at the bottom with focus clears `unreadCountSeq`,
  // so no separator is drawn.
  expect(list.getKeys()).not.toContain('NEW');
  await seen(() => dora.countUnread()).toBe(0);
  // Who looks on is not left behind by more than fits the screen.
  const read = await write(id, cleo, [cleo, dora], SCREENFUL + 2);
  await seen(() => list.getSeqs().at(-1)).toBe(read);
  // Even if all 12 come together and exceed the 10 that fit, they are fresh and the list has
  // focus, so it keeps following.
  expect(list.logic.getDrawn()).toMatchObject({ phase: 'following', atBottom: true });
  await seen(() => dora.countUnread()).toBe(0);

  await dora.loseNetwork();
  const last = await write(id, cleo, [cleo, dora], 300);
  await dora.findNetwork();
  await seen(() => list.getSeqs().filter(Number.isInteger).length).toBeGreaterThan(300);
  expect(list.view.resetToSeqBeforeRender).toHaveBeenLastCalledWith(read, expect.anything());
  // The separator stands directly behind the last row that was read, and the 300 new ones follow
  // it.
  expect(list.getKeys().indexOf('NEW')).toBe(list.getSeqs().indexOf(read) + 1);
  // The fake view has not reported this: the logic itself leaves the bottom when too much has
  // come.
  expect(list.logic.getDrawn().atBottom).toBe(false);
  expect(list.isConsuming()).toBe(false);
  // All 300 still count as unread, since showing them from the last read row marks none.
  await seen(() => dora.countUnread()).toBe(300);
  list.atBottomStateChange(true);
  await seen(() => dora.app.reading.getChatSeq(id, dora.uid)).toBe(last);
  await seen(() => dora.countUnread()).toBe(0);
  // Where it was left stays to be seen until the next message.
  expect(list.getKeys()).toContain('NEW');
  await cleo.send(id, 'So much!');
  await seen(() => list.logic.getDrawn().visibleMessages.at(-1)?.text).toBe('So much!');
  expect(list.getKeys()).not.toContain('NEW');
  list.close();
  // What was read last is marked before the chat list counts again.
  await seen(list.isConsuming).toBe(false);
  expect(await dora.countUnread()).toBe(0);
  await Promise.all([cleo.stop(), dora.stop()]);
});

test('a new private chat goes on as it is when its first message has made it', async () => {
  const [gil, hedy] = [await world.join('gil'), await world.join('hedy')];
  // Sorting makes the id the same whichever of the two joined first.
  const id = [gil.uid, hedy.uid].sort().join(',');
  const list = await openList(hedy, id, true);
  expect(list.getKeys()).toEqual(['NEW_CONTACT']);
  await hedy.send(id, 'Hi');
  await seen(() => hedy.app.data.fsUserCampaigns(hedy.uid).doc(id).get()).toBeTruthy();
  // The open list gets new inputs and keeps its window; it is not created anew.
  list.logic.setInputs({ campaignId: id, currentUserId: hedy.uid, isNewContact: false });
  await seen(() => gil.read(id)).toEqual(['Hi']);
  await gil.send(id, 'Hello');
  await seen(() => list.logic.getDrawn().visibleMessages.at(-1)).toMatchObject({ text: 'Hello', status: 1 });
  await list.onLoadMoreOlder();
  expect(list.getKeys()).not.toContain('NEW_CONTACT');
  // Rows without a text are dropped, so this compares the messages alone, in their order.
  expect(
    list.logic
      .getDrawn()
      .visibleMessages.map(({ text }) => text)
      .filter(Boolean),
  ).toEqual(['Hi', 'Hello']);
  list.close();
  await Promise.all([gil.stop(), hedy.stop()]);
});

test('without a network it opens with what is there, and older pages come when it is back', async () => {
  const [emil, fay] = [await world.join('emil'), await world.join('fay')];
  const id = await world.gather(emil, fay);
  await write(id, emil, [emil, fay], 20);
  // Fay was away: so many numbers are not hers, and fill whole pages.
  await write(id, emil, [emil], 130);
  const last = await write(id, emil, [emil, fay], 5);
  await seen(async () => (await fay.read(id)).length).toBe(25);
  await fay.app.reading.setChatSeq(id, fay.uid, last);

  await fay.loseNetwork();
  const list = await openList(fay, id);
  // Her device has all 25 messages, but 130 numbers that are not hers lie between the first 20 and
  // these 5. The window must not pass over that gap unasked.
  expect(list.getSeqs()).toEqual(range(last - 4, last));
  await seen(() => list.logic.getDrawn().loadingOlder).toBe(true);
  await fay.findNetwork();
  await seen(() => list.logic.getDrawn().loadingOlder).toBe(false);
  while (list.getKeys()[0] !== `${id}_NO_MORE_MESSAGES`) {
    const before = list.getSeqs()[0];
    await list.onLoadMoreOlder();
    // Each page has to lead further back, even one that holds none of her messages. This also ends
    // the loop if loading gets stuck.
    expect(list.getSeqs()[0]).toBeLessThan(before ?? 0);
  }
  // All 25 are there and none twice.
  expect(list.logic.getDrawn().visibleMessages.filter(({ text }) => text === 'Word')).toHaveLength(25);
  list.close();
  await Promise.all([emil.stop(), fay.stop()]);
});

test('a message that was refused goes when its writer deletes it, also when others have written since', async () => {
  const [gus, hana] = [await world.join('gus'), await world.join('hana')];
  const id = await world.gather(gus, hana);
  // Stored straight on her device. Its high number keeps it at the newest end although 'Hello' is
  // sent later, while its `changedAt` lies a minute back, before that of 'Hello'.
  const refused: LocalMessage = {
    ...{ key: 'refused', campaignId: id, seq: 1_000_000_001, player: hana.uid, text: 'Lost' },
    status: 2,
    changedAt: new Date(Date.now() - 60_000),
  };
  await hana.app.data.fsMessages.set('refused', refused);
  await gus.send(id, 'Hello');
  await seen(() => hana.read(id)).toContain('Hello');

  const list = await openList(hana, id);
  expect(list.getKeys().at(-1)).toBe('refused');
  const { getFailedMessageOptions } = await import('../../../messaging/queue/failedMessages');
  // Takes the last option as the one that deletes. If there were none, nothing would run and the
  // wait below would fail.
  await getFailedMessageOptions({}).at(-1)?.run(refused);
  await seen(list.getKeys).not.toContain('refused');
  list.close();
  await Promise.all([gus.stop(), hana.stop()]);
});
