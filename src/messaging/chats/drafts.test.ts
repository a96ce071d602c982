/*
 * Plays through how drafts survive pages that close, messages on their way, several tabs and
 * edits. `openBrowser` stands for a browser whose pages share one storage, while the chat records
 * live in the device's database beside it. Pages type, hide and are opened anew, and the tests
 * compare what `readDraft` returns with what the record holds. The databases are shared by all
 * tests, so each test keeps to a chat id of its own.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { setUserId } from '../../core/store';
import { deviceDb, fsMessages, syncDb } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import { createMemoryStorage } from '../../platform/storage.web';
import { CHAT_DATA_STATUS } from './chatData';
import { clearChatDataStatus, updateChatData, updateChatDataStatus } from './chatDataRecord';
import { createDrafts } from './drafts';
import { fsChatData } from './references';

beforeAll(async () => {
  // The user's id is part of the keys of left inputs, so it must stand before a page leaves any.
  setUserId('me');
  for (const id of ['a', 'b', 'c', 'd', 'e']) await syncDb.localDb.set('users/me/campaigns', id, {});
});
afterAll(async () => {
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
  setUserId(null);
});

const GM = { type: CHAT_SENDER_TYPES.GM, sender: CHAT_SENDER_TYPES.GM };
const ME = { type: CHAT_SENDER_TYPES.ME, sender: CHAT_SENDER_TYPES.ME };

/** One page after the other in the same browser. */
const openBrowser = () => {
  // The storage's content, common to the pages that one call of `openBrowser` opens.
  let values = new Map<string, string>();
  return (send?: Parameters<typeof createDrafts>[2], tab?: string) => {
    let report = () => {};
    // Keeps the listener of `createDrafts`, so that `hide` can set it off at a chosen moment.
    const onPageHide = (listener: () => void) => {
      report = listener;
      return () => undefined;
    };
    const drafts = createDrafts(createMemoryStorage(values), onPageHide, send, tab);
    /** What it does after the first moment no longer counts. */
    const hide = async () => {
      report();
      // Ten turns of the microtask queue are the time a page still has; no timer fires in between.
      for (let i = 0; i < 10; i++) await Promise.resolve();
      // Later pages get this copy, so what the hidden page still writes into the old map does not
      // reach them.
      values = new Map(values);
    };
    return { ...drafts, hide };
  };
};
const readTexts = async (campaignId: string) =>
  (await fsMessages.where('campaignId', OP.EQUAL, campaignId).get()).map(({ text }) => text);
const readRecord = (chatId: string) => fsChatData.doc(chatId).get();

test('a text is found again, whether the page had time to save it or not', async () => {
  const open = openBrowser();
  const first = open();
  expect(await first.readDraft('a')).toBe('');
  first.saveDraft('a', 'Hel');
  // Nothing is written on the leading edge of the throttle, and the write takes the text of its
  // own moment: the flush stores 'Hello', and 'Hel' never reaches the record.
  first.saveDraft('a', 'Hello');
  first.flushDraft('a');
  // `flushDraft` gives no promise to wait for, hence the polling.
  await expect.poll(() => readRecord('a')).toMatchObject({ message: 'Hello' });
  expect(await open().readDraft('a')).toBe('Hello');

  first.saveDraft('a', 'Hello there');
  await first.hide();
  const next = open();
  expect(await next.readDraft('a')).toBe('Hello there');
  // Needs no flush: an emptied input skips the throttle.
  next.saveDraft('a', '');
  await expect.poll(() => readRecord('a')).toMatchObject({ message: '' });
  expect(await open().readDraft('a')).toBe('');
});

test('the voice and what an edit put aside are found again beside the text, and a later choice stands', async () => {
  const open = openBrowser();
  const first = open();
  first.saveChatFields('d', { sender: GM });
  first.saveChatFields('d', { putAside: 'Half an answer' });
  first.saveDraft('d', 'Night falls');
  await first.hide();
  // Puts other values into the record, so that those expected below can come only from what the
  // page left behind.
  await updateChatData('d', { sender: ME, putAside: null, message: '' });
  const next = open();
  expect(await next.readDraft('d')).toBe('Night falls');
  expect(await readRecord('d')).toMatchObject({ sender: GM, putAside: 'Half an answer' });

  // `readDraft` has removed the entry with the GM voice, so the next page cannot bring it back
  // over this choice.
  next.saveChatFields('d', { sender: ME });
  await next.hide();
  await expect.poll(() => readRecord('d')).toMatchObject({ sender: ME });
  expect(await open().readDraft('d')).toBe('Night falls');
  expect(await readRecord('d')).toMatchObject({ sender: ME });
});

test('a text that was sent is either a message or a draft, whenever the page goes', async () => {
  const open = openBrowser();
  const first = open();
  // Not awaited: 'One' is still on its way while the input is emptied and 'Two' is typed.
  const sending = first.sendDraft('b', 'One');
  first.saveDraft('b', '');
  first.saveDraft('b', 'Two');
  await first.hide();
  // Another page finds it before and after the message has been stored.
  await sending;
  expect(await readTexts('b')).toEqual(['One']);
  // The page left 'Two' as text and 'One' as sending. The message of 'One' is stored by now, so
  // `getText` drops it and 'Two' remains.
  expect(await open().readDraft('b')).toBe('Two');

  // This send never settles, so no message is stored and 'Three' has to come back as a draft,
  // although the input was emptied.
  const third = open(() => new Promise(() => undefined));
  void third.sendDraft('b', 'Three');
  third.saveDraft('b', '');
  await third.hide();
  expect(await open().readDraft('b')).toBe('Three');
});

test('each tab finds its own text again, and what another has taken over is not doubled', async () => {
  const open = openBrowser();
  // The undefined keeps the default `send`. Without tab ids of their own, the pages would all pass
  // for the same tab.
  const openTab = (tab: string) => open(undefined, tab);
  const [left, right] = [openTab('left'), openTab('right')];
  // Opens a fresh page under the tab's id, so the answer comes from record and storage, not from
  // the memory of `left` or `right`.
  const read = (tab: string) => openTab(tab).readDraft('e');
  const type = async (tab: typeof left, text: string) => {
    tab.saveDraft('e', text);
    tab.flushDraft('e');
    // The next tab must find this text in the record, or there would be nothing to set aside.
    await expect.poll(() => readRecord('e')).toMatchObject({ message: text });
  };
  expect([await left.readDraft('e'), await right.readDraft('e')]).toEqual(['', '']);
  await type(left, 'The door creaks');
  // The right tab has seen only '', so the left one's text moves to `unseen.left` and 'I listen'
  // becomes the message. A tab without an entry there reads the message.
  await type(right, 'I listen');
  expect([await read('left'), await read('right'), await read('new')]).toEqual([
    'The door creaks',
    'I listen',
    'I listen',
  ]);
  await type(left, 'The door creaks open');
  expect([await read('left'), await read('right')]).toEqual(['The door creaks open', 'I listen']);

  // The new tab goes on where the left one was, and sends it.
  const next = openTab('new');
  expect(await next.readDraft('e')).toBe('The door creaks open');
  // The new tab has read the text it replaces, so that text is not set aside. Once emptied, the
  // message is '', which the left tab reads too, while `unseen.right` still holds 'I listen'.
  await type(next, 'The door creaks open.');
  await type(next, '');
  expect([await read('left'), await read('right')]).toEqual(['', 'I listen']);

  // The browser closes with both, before either could save.
  left.saveDraft('e', 'It is dark');
  right.saveDraft('e', 'I light a torch');
  await Promise.all([left.hide(), right.hide()]);
  // The first read takes over the entries of every tab, each stored under its writer's id, so the
  // second still finds its own.
  expect([await read('left'), await read('right')]).toEqual(['It is dark', 'I light a torch']);
});

test('an edit is kept beside the draft and ends without a trace', async () => {
  const { saveDraft, flushDraft } = openBrowser()();
  // Without a record there is no edit to end, and none is created for it.
  await clearChatDataStatus('c', 'm', '');
  expect(await readRecord('c')).toBeUndefined();
  saveDraft('c', 'new');
  flushDraft('c');
  // The flushed draft has already asked for its turn on this chat, so text and edit end up in one
  // record.
  await updateChatDataStatus('c', CHAT_DATA_STATUS.EDITING, 'm');
  expect(await readRecord('c')).toMatchObject({
    message: 'new',
    status: { type: 1, messageId: 'm', messageMediaType: null },
  });
  // The end of an earlier one comes late.
  await clearChatDataStatus('c', 'earlier', '');
  expect(await readRecord('c')).toMatchObject({ message: 'new', status: { messageId: 'm' } });
  // Now the id fits: one write ends the edit and replaces 'new' with 'newer'.
  await clearChatDataStatus('c', 'm', 'newer');
  expect(await readRecord('c')).toMatchObject({ message: 'newer', status: null });
});
