/*
 * Exercises the path of a message from cipher text or server document to the row kept on this
 * device, and the rules for when one copy may replace another. Most tests push documents through
 * `setCampaignMessages` or `setMessages` and read the row back with `get`, so they pin the stored
 * outcome and not the calls between. The user and the campaign records are set up once and shared;
 * only the messages are emptied before each test. Times are small whole seconds, so that a higher
 * number is a later copy.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { setUserId } from '../../core/store';
import { wait } from '../../core/wait';
import { deviceDb, fsChats, fsMessages, MESSAGE_READ, MESSAGE_STATUS, setChat, syncDb } from '../../data/app';
import { DIRECTION } from '../../data/db/vocabulary';
import { createNodeMirror } from '../../data/refs/nodeMirror';
import { dbCampaignsMembersDataSeq } from '../chats/references';
import { createFlusher } from '../loaders/flusher';
import { inMessagesTurn } from '../turns';
import { decryptMessage } from './decrypt';
import { getMissingSeqs } from './missing';
import { processMessage } from './process';
import { markAllAsRead, markReceivedMessagesAsRead } from './readPositions';
import { setCampaignMessages, setMessages } from './store';

const { PENDING, SYNC } = MESSAGE_STATUS;
const { UNREAD, READ } = MESSAGE_READ;
const at = (second: number) => new Date(second * 1000);

// These records decide later which chats count as the user's: 'c' has a plain one, 'me,old' one
// with a status, and 'me,ann' none at all.
beforeAll(async () => {
  setUserId('me');
  const { localDb } = syncDb;
  await localDb.set('users/me/campaigns', 'c', {});
  await localDb.set('users/me/campaigns', 'me,old', { userStatus: 3 });
});
beforeEach(() => deviceDb.db.delAllPermanently('messages'));
afterAll(async () => {
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
  setUserId(null);
});

const get = (id: string) => fsMessages.doc(id).get();
/**
 * The given fields come last and win, even when undefined: `text: undefined` takes the text away
 * instead of leaving the key there.
 */
const message = (key: string, fields: object = {}) => ({
  ...{ key, player: 'ann', text: key, seq: 1, sTime: at(1), updatedAt: at(1), to: ['me', 'ann'] },
  ...fields,
});

test('a text is deciphered for its own message only', () => {
  const cipher = 'U2FsdGVkX1+Q/azSVXj3h9fjullXnq8gsb5iDmD5Kpo=';
  expect(decryptMessage('a,b', 'm1', cipher, 'secret')).toBe('Grüße 🎲');
  expect(decryptMessage('a,b', 'm1', 'U2FsdGVkX1+ffGYFMaCqmAqL7l3voAilJKzrDTAEkIU=', 'secret')).toBe('');
  // The message id is part of the passphrase, so 'm2' derives another key and vector from the same
  // salt, and the result fails to decipher.
  expect(() => decryptMessage('a,b', 'm2', cipher, 'secret')).toThrow();
  // For a row the failure must not throw: the text then begins with a warning sign, and the rest
  // of a page can still be stored.
  expect(processMessage('a,b', message('m1', { enc: true, text: undefined })).text).toMatch(/^⚠️ ./u);
});

// In the first case the count starts at 11, so 10 and 9 are expected; 7 leaves out 8, the second 7
// is passed over as a duplicate, and 4 leaves out 6 and 5. An empty list yields nothing, since no
// later number shows how far a gap would reach.
test.each([
  [[10, 9, 7, 7, 4], DIRECTION.DESCENDING, 10, true, [8, 6, 5]],
  [[9, 8], DIRECTION.DESCENDING, 10, true, [10]],
  [[9, 8], DIRECTION.DESCENDING, 10, false, []],
  [[3, 5, 6], DIRECTION.ASCENDING, 3, true, [4]],
  [[], DIRECTION.ASCENDING, 3, true, []],
])('of %j, %s from %i, lack %j', (seqs, direction, seq, inclusive, missing) => {
  const records = seqs.map(number => ({ seq: number }));
  expect(getMissingSeqs(records, direction, seq, inclusive)).toEqual(missing);
  expect(getMissingSeqs(records, direction, seq, inclusive, true)).toEqual(missing.slice(0, 1));
});

test('a row says what the document is to this user, and keeps nothing of its administration', async () => {
  const document = message('m', {
    ...{ _savedAt: at(3), _deleted: false, changedAt: at(2), build: '1', character: null, dice: undefined },
  });
  // `toEqual` passes over undefined but not null, so `character: null` must really be dropped.
  // `serverAt` is in milliseconds: 1000 stands for second 1, not for `changedAt` or `_savedAt`.
  expect(processMessage('c', document, 1)).toEqual({
    ...{ campaignId: 'c', player: 'ann', text: 'm', seq: 1, sTime: at(1) },
    ...{ type: 1, status: SYNC, read: READ, adminRemoved: false, changedAt: at(2), serverAt: 1000 },
  });
  // The same seq 1 and third argument 1 gave READ above; this report about the user stays UNREAD.
  const report = { system: true, type: 'MEMBER_LEFT', player: 'me' };
  expect(processMessage('c', message('m', report), 1)).toMatchObject({
    ...{ type: 0, system: 'MEMBER_LEFT', read: UNREAD },
  });
  expect(processMessage('c', message('m', { seq: 2, character: 'hero' }), 1)).toMatchObject({
    ...{ type: 2, read: UNREAD },
  });
});

test('messages are kept of chats that the user has', async () => {
  await setChat('c', { type: 0, status: 1, lastActivityAt: at(1) });
  const chats = ['c', 'strange', 'me,ann', 'me,old', 'ann,bob'];
  await setMessages(chats.map((campaignId, i) => message(`m${i}`, { campaignId, sTime: at(5) })));
  // 'm0' belongs to 'c' and 'm2' to 'me,ann', a private chat with the user that needs no record. A
  // strange campaign, the chat with status 3 and one between two others are dropped.
  expect((await fsMessages.localIds()).sort()).toEqual(['m0', 'm2']);
  // What the user wrote there meanwhile takes the server's copy.
  const own = { campaignId: 'strange', player: 'me' };
  await setMessages(message('own', { ...own, status: PENDING, updatedAt: undefined }));
  await setMessages(message('own', own));
  expect(await get('own')).toMatchObject({ status: SYNC });
  expect(await fsChats.doc('c').get()).toMatchObject({ lastActivityAt: at(5) });
});

test('an older copy undoes neither later changes nor those that wait', async () => {
  const copy = (second: number, text: string) => message('m', { updatedAt: at(second), text });
  await setCampaignMessages('c', copy(2, 'second'));
  await setCampaignMessages('c', copy(1, 'first'));
  expect(await get('m')).toMatchObject({ text: 'second' });

  await fsMessages.update('m', { status: PENDING, change: 1, text: 'mine', serverData: { text: 'mine' } });
  // Neither copy ends the wait: the first is no newer than the row, the second is newer but has
  // the old text and no `changedAt`.
  await setCampaignMessages('c', copy(2, 'second'));
  // The same once more, because the message itself was sent twice.
  await setCampaignMessages('c', copy(3, 'second'));
  expect(await get('m')).toMatchObject({ text: 'mine', status: PENDING });
  await setCampaignMessages('c', { ...copy(4, 'mine'), changedAt: at(4) });
  const row = await get('m');
  expect(row).toMatchObject({ text: 'mine', status: SYNC });
  expect(row).not.toHaveProperty('serverData');
});

test('a deletion that waits outlasts an edit that comes from elsewhere', async () => {
  const edited = { change: 1, changedAt: at(4) };
  await setCampaignMessages('c', message('m'));
  const deletion = { status: PENDING, change: 2 as const, changedAt: at(3), serverData: { deleteType: 2 } };
  await fsMessages.update('m', { ...deletion, previous: { change: null } });
  await setCampaignMessages('c', message('m', { ...edited, text: 'edited', updatedAt: at(4) }));
  // The deletion keeps its own fields while the text beneath it follows the server, and `previous`
  // moves from null to 1, the server's present state.
  expect(await get('m')).toMatchObject({ ...deletion, text: 'edited', previous: { change: 1 } });
  await setCampaignMessages('c', message('m', { change: 3, changedAt: at(5), updatedAt: at(5) }));
  const row = await get('m');
  expect(row).toMatchObject({ status: SYNC, change: 3 });
  expect(row).not.toHaveProperty('serverData');
});

test('a message sent in another chat under the same id never takes the place of the first', async () => {
  const forged = message('m', { text: 'forged', sTime: at(2), updatedAt: at(2) });
  await setCampaignMessages('c', message('m'));
  await setCampaignMessages('me,ann', forged);
  expect(await get('m')).toMatchObject({ text: 'm', campaignId: 'c' });
  // Without this the row of the first half would still be there, and the opposite order of arrival
  // would go untested: the earlier message must win also when it comes second.
  await fsMessages.delete('m');
  await setCampaignMessages('me,ann', forged);
  await setCampaignMessages('c', message('m'));
  expect(await get('m')).toMatchObject({ text: 'm', campaignId: 'c' });
});

test('what was read stays read', async () => {
  await setCampaignMessages('c', [message('m1'), message('m2', { seq: 2 })]);
  // An unknown position marks nothing; otherwise 'm2' would be read below. Position 1 then covers
  // 'm1' alone.
  await markReceivedMessagesAsRead('c', undefined);
  await markReceivedMessagesAsRead('c', 1);
  await setCampaignMessages('c', message('m1', { updatedAt: at(2), text: 'edited' }));
  expect([await get('m1'), await get('m2')]).toMatchObject([
    { read: READ, text: 'edited' },
    { read: UNREAD },
  ]);
});

test('an edit that is being stored while all is marked as read stays read', async () => {
  await setCampaignMessages('c', message('m1'));
  // The server knows the position already, so nobody asks for it here.
  const position = createNodeMirror(syncDb.localDb);
  const { path } = dbCampaignsMembersDataSeq('c', 'me');
  await position.store(path, 1);
  let marked: Promise<void> | undefined;
  // The row is read as unread and written back whole after the marking has begun. Were the marking
  // not to wait for this turn, it would finish first and the write would undo it.
  await inMessagesTurn('c', async () => {
    const row = await get('m1');
    marked = markAllAsRead();
    // Awaiting `marked` alone would never end if it waits for this very turn, hence the limit of
    // 100 ms.
    await Promise.race([marked, wait(100)]);
    await fsMessages.set('m1', { ...row, text: 'edited' });
  });
  await marked;
  expect(await get('m1')).toMatchObject({ read: READ, text: 'edited' });
  // `beforeEach` empties only the messages, so the position would otherwise stay at 1 for later
  // tests.
  await position.store(path, null);
});

test('what could not be stored comes again with the next, and a burst is stored together', async () => {
  const store = vi
    .fn<(items: string[]) => Promise<void>>(async () => undefined)
    .mockRejectedValueOnce(new Error('full'));
  const onError = vi.fn();
  const flusher = createFlusher({ store, onError, interval: () => 30, retryWait: () => 10 });
  flusher.add([['a', 'a1']]);
  flusher.add([['b', 'b1']]);
  flusher.add([['a', 'a2']]);
  // 'a1' fails and is not sent again, because 'a2' has the same key; it goes ahead of 'b1'
  // although it was added after it.
  await expect.poll(() => store.mock.calls).toEqual([[['a1']], [['a2', 'b1']]]);
  expect(onError).toHaveBeenCalledOnce();
  flusher.stop();
});
