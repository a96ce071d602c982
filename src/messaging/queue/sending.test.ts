/*
 * Runs the way of a message from what the user writes to a waiting row, and on to retrying, taking
 * back or explaining a refusal. The databases are filled once and emptied only at the end, so rows
 * of earlier tests stay and ids must not clash. No queue runs here: the tests set the statuses
 * SYNC and ERROR by hand, in place of the server's answers. Most checks read the stored row back;
 * those of an open chat listen through `followUnderway`.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setUserId } from '../../core/store';
import { deviceDb, fsMessages, MESSAGE_STATUS, syncDb } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import { CHANGE } from '../../data/db/vocabulary';
import { deleteMessage, editMessageText } from './changes';
import { getFailedMessageOptions, getFailureText } from './failedMessages';
import { sendMessageImage, sendMessageText } from './sending';
import { followUnderway } from './underway';

const { PENDING, SYNC, ERROR } = MESSAGE_STATUS;

beforeAll(async () => {
  setUserId('me');
  await deviceDb.db.set('campaigns', 'c', {
    macros: { m1: { name: 'Big Hit', value: '//d20 + :str-mod://' } },
    protected: { tutorial: 'WELCOME' },
  });
  const { localDb } = syncDb;
  // The user's own macros lie in another record than the campaign's, and one text may draw on
  // both.
  await localDb.set('users/me/campaigns', 'c', { macros: { m2: { name: 'hi', value: 'Hello' } } });
  // The template ties the `str` of a text to the id `s`, under which the character's sheet keeps
  // its value.
  await localDb.set('campaigns/c/sheetTemplates', 'c', {
    sheetTemplate: [{ id: 's', type: 'number', label: 'Strength', ref: 'str', haveModifier: true }],
  });
  await localDb.set('campaigns/c/characters', 'hero', { sheet: { s: { value: 16, modifier: 3 } } });
});
afterAll(async () => {
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
  setUserId(null);
});

const get = async (id: string) => (await fsMessages.doc(id).get()) as LocalMessage;
/**
 * Runs one of the options of a refused message, 0 to try again and 1 to take back, and gives the
 * row as it is afterwards.
 */
const choose = async (id: string, choice: number) => {
  const before = await get(id);
  await getFailedMessageOptions(before)[choice]?.run(before);
  return get(id);
};

test('a message waits with the text escaped here and as written for the server, in the order of the calls', async () => {
  // An old message that was edited offline waits too: what is new stands behind it.
  await fsMessages.set('old', { campaignId: 'c', seq: 4, player: 'me', text: 'Four', status: SYNC });
  // The edit makes this row PENDING but leaves its seq at 4. The next number is the larger of 4
  // and 1,000,000,000, plus one, so the new messages begin at 1,000,000,001.
  await editMessageText('c', 'old', 'Four!');
  // All three start at once. Without the turns they could read the same last number, and the text
  // with macros to look up could fall behind the others.
  const ids = await Promise.all([
    sendMessageText('c', ' #big-hit# & "more" ', 'hero'),
    sendMessageText('c', ':str: #hi#'),
    sendMessageImage('c', 'data:image/png;base64,AA==', '*NARRATOR*'),
  ]);
  const common = { campaignId: 'c', status: PENDING, player: 'me', tutorial: 'WELCOME', read: 0 };
  // The spaces at both ends are gone, but `&` and the quotes stay as written: only the row's own
  // `text` is escaped.
  const rolled = '//d20 + 3// & "more"';
  expect(await Promise.all(ids.map(get))).toMatchObject([
    {
      ...{ ...common, seq: 1_000_000_001, type: 2, text: '//d20 + 3// &amp; &quot;more&quot;' },
      serverData: { text: rolled, character: 'hero', tutorial: 'WELCOME' },
    },
    { ...common, seq: 1_000_000_002, type: 1, text: ':str: Hello' },
    {
      ...{ ...common, seq: 1_000_000_003, text: '', media: 'data:image/png;base64,AA==', mediaType: 0 },
      serverData: { media: 'data:image/png;base64,AA==', mediaType: 0, character: '*NARRATOR*' },
    },
  ]);
});

test('what a character carries is known also in a campaign without a sheet', async () => {
  const inventory = { r: { name: 'Rope', quantity: 3 } };
  await syncDb.localDb.set('campaigns/new/characters', 'porter', { inventory });
  // The campaign has no template, so the quantity 3 comes from the inventory alone, and `:str:`,
  // which nothing explains, stays in the text.
  const id = await sendMessageText('new', '//d20 + :inv-rope-qty:// :str:', 'porter');
  expect(await get(id)).toMatchObject({ text: '//d20 + 3// :str:' });
});

test('an open chat hears of a message before it is stored, and again if that fails', async () => {
  const heard: unknown[] = [];
  const release = followUnderway('c', changes => {
    heard.push(...changes.map(({ type, data }) => [type, data.key, data.text, data.status]));
  });
  // Not awaited yet, so that the listener can be seen to hear of the message while it is on its
  // way.
  const sent = sendMessageText('c', 'a & b', null, 'early');
  await expect.poll(() => heard).toEqual([[CHANGE.ADDED, 'early', 'a &amp; b', PENDING]]);
  await sent;
  // Goes to another campaign, so the follower of `c` must hear nothing of it.
  await sendMessageText('new', 'elsewhere');
  const storing = vi.spyOn(deviceDb.localDb, 'batch').mockRejectedValue(new Error('The disk is full'));
  await expect(sendMessageText('c', 'c', null, 'lost')).rejects.toThrow();
  storing.mockRestore();
  // Leaves out the first entry, that of `early`. Nothing else stands before `lost`, which shows
  // that a message stored well is not told of twice.
  expect(heard.slice(1)).toEqual([
    [CHANGE.ADDED, 'lost', 'c', PENDING],
    [CHANGE.REMOVED, 'lost', 'c', PENDING],
  ]);
  // Followers are kept for the whole module; without this, the later tests would go on filling
  // `heard`.
  release();
});

test("a message waits also where the user's record of the chat has not come yet", async () => {
  for (const chatId of ['new', 'ann,me']) {
    expect(await get(await sendMessageText(chatId, 'First!'))).toMatchObject({
      ...{ campaignId: chatId, status: PENDING, serverData: { text: 'First!' } },
    });
  }
});

test('a refused change can be tried again, or taken back to what was there before', async () => {
  const original = { campaignId: 'c', seq: 5, player: 'me', text: 'Tom &amp; Ann', status: SYNC };
  await fsMessages.set('m', original);
  await editMessageText('c', 'm', 'Tom & Eve', 'hero');
  expect(await get('m')).toMatchObject({
    ...{ status: PENDING, change: 1, text: 'Tom &amp; Eve', character: 'hero' },
    serverData: { text: 'Tom & Eve', character: 'hero' },
  });
  await fsMessages.update('m', { status: ERROR });
  // Trying again only sets the row waiting once more: the edited text and the `change` of 1 are
  // kept.
  expect(await choose('m', 0)).toMatchObject({ status: PENDING, change: 1, text: 'Tom &amp; Eve' });
  await fsMessages.update('m', { status: ERROR });
  const restored = await choose('m', 1);
  expect(restored).toMatchObject(original);
  // `toMatchObject` overlooks additional fields, so what the edit had added must be checked by
  // itself.
  expect([restored.character, restored.change, restored.serverData, restored.previous].every(v => !v)).toBe(
    true,
  );

  await deleteMessage('m', 3);
  await fsMessages.update('m', { status: ERROR });
  expect(await choose('m', 1)).toMatchObject(original);

  // Of a picture only the voice changes.
  await fsMessages.set('p', { ...original, text: '', media: 'a/b/jpg', mediaType: 0, character: 'hero' });
  await editMessageText('c', 'p', 'ignored', undefined, await get('p'));
  // The new text is dropped, and the missing voice becomes an explicit null, which takes the place
  // of `hero`.
  expect((await get('p')).serverData).toEqual({ character: null });
  expect(await editMessageText('c', 'unknown', 'x')).toBeUndefined();

  // A refused new message has `serverData` but no earlier state to return to. Editing and deleting
  // give undefined, and taking it back removes the row.
  await fsMessages.set('new', { ...original, status: ERROR, serverData: { text: 'x' } });
  expect([await editMessageText('c', 'new', 'y'), await deleteMessage('new', 2)]).toEqual([
    undefined,
    undefined,
  ]);
  await getFailedMessageOptions({})[1]?.run(await get('new'));
  expect(await get('new')).toBeUndefined();
});

test('an answer that comes late does nothing to a message that has gone out meanwhile', async () => {
  const sent = { campaignId: 'c', seq: 6, player: 'me', text: 'x', status: SYNC };
  for (const { run } of getFailedMessageOptions({})) {
    await fsMessages.set('late', { ...sent, status: ERROR, serverData: { text: 'x' } });
    // The row as the user saw it, still refused. The options must go by what is stored when they
    // run, not by this copy.
    const shown = await get('late');
    // As when another tab has tried it again.
    await fsMessages.set('late', sent);
    await run(shown);
    expect(await get('late')).toMatchObject(sent);
  }
  // Where it was taken away in another tab, it still stands in this one's open chat.
  await fsMessages.delete('late');
  const removed: unknown[] = [];
  const stop = followUnderway('c', changes => removed.push(...changes.map(({ type }) => type)));
  await getFailedMessageOptions({})[1]?.run({ key: 'late', ...sent });
  stop();
  expect(removed).toEqual([CHANGE.REMOVED]);
});

test('who no longer plays the character of a refused message is told so', async () => {
  await deviceDb.db.set('campaigns', 'd', {
    owner: 'ann',
    membersArray: ['ann', 'me'],
    characters: { mine: { players: { me: true } }, lost: { players: {} } },
  });
  // The spread comes last, so that a case can name a campaign of its own, such as `gone`, which
  // has no record.
  const explain = (message: object) => getFailureText({ campaignId: 'd', ...message } as LocalMessage);
  expect(await explain({ character: 'lost' })).toBe('client:chat.message.voiceLost');
  // Where the user may not write at all, the voice is not the reason.
  for (const other of [{ character: 'mine' }, {}, { character: 'lost', campaignId: 'gone' }]) {
    expect(await explain(other)).toBe('client:chat.message.errorSendingMessage');
  }
});
