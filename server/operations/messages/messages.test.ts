import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Data } from '../cloud';
import { testPicture } from '../pictures/testPicture';
import { newRecord } from '../records';
import { openTestPeople } from '../testPeople';
import { openMessages } from './numbering';
import { writeSystemMessage } from './systemMessage';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, run, join } = people;
const node = cloud.realtime.get;

const NOT_ALLOWED = expect.objectContaining({ message: 'zund/sendMessage/notAllowed' });
const MISSING = expect.objectContaining({ message: 'zund/sendMessage/missingFields' });
const PICTURE = testPicture();

const send = (uid: string, campaignId: string, messageId: string, message: object = { text: 'Hi' }) =>
  run(uid, 'sendMessage', { campaignId, messageId, message });
const getMessage = (campaignId: string, id: string) => cloud.get(`campaigns/${campaignId}/messages/${id}`);

beforeAll(async () => {
  await join('ada', 'bob', 'cyd', 'dan');
  await cloud.transaction(async transaction => {
    const characters = { hero: { name: 'Hero', players: { bob: true } } };
    const fields = { name: 'Attic', owner: 'ada', contact: false, characters };
    transaction.set('campaigns/c1', newRecord({ ...fields, membersArray: ['ada', 'bob', 'cyd'] }));
    transaction.set('campaigns/gone', newRecord({ ...fields, membersArray: ['ada'] }));
    transaction.update('campaigns/gone', { _deleted: true });
  });
});

test('messages of a chat are numbered without a gap, whoever writes them at once', async () => {
  await Promise.all(['m1', 'm2', 'm3'].map((id, i) => send(['ada', 'bob', 'cyd'][i] ?? '', 'c1', id)));
  await cloud.transaction(async transaction => {
    const messages = await openMessages(transaction, 'c1');
    const leave = { type: 'MEMBER_LEFT', player: 'cyd', to: ['ada', 'bob', 'cyd'] } as const;
    expect(writeSystemMessage({ id: () => 's1' }, messages, leave)).toBe(4);
    expect(writeSystemMessage({ id: () => 's2' }, messages, { ...leave, type: 'CUSTOM', text: '<b>' })).toBe(
      5,
    );
  });
  const stored = await cloud.query({ from: 'campaigns/c1/messages', orderBy: [['seq']] });
  expect(stored.map(({ data }) => data.seq)).toEqual([1, 2, 3, 4, 5]);
  const at = expect.any(Date);
  expect(await getMessage('c1', 's2')).toEqual({
    ...{ _deleted: false, _createdAt: at, _savedAt: at, updatedAt: at, sTime: at },
    ...{ system: true, type: 'CUSTOM', player: 'cyd', to: ['ada', 'bob', 'cyd'], text: '<b>', seq: 5 },
  });
});

test('a message that is sent again stays one, with its dice', async () => {
  const unread = () => node('usersNotif/ada/campaigns/c1/u');
  const before = Number(await unread());
  const roll = () => send('bob', 'c1', 'roll', { text: 'Hit <b> //10d1000//', build: '7' });
  await Promise.all([roll(), roll()]);
  const first = await getMessage('c1', 'roll');
  expect(first).toMatchObject({
    origText: 'Hit &lt;b&gt; //10d1000//',
    text: expect.stringMatching(/^Hit &lt;b&gt; <diceIcon \/>.*<diceRes>\d+<\/diceRes>$/),
    to: ['ada', 'bob', 'cyd'],
    build: '7',
  });
  await roll();
  const again = await getMessage('c1', 'roll');
  expect(again).toEqual({ ...first, updatedAt: expect.any(Date) });
  expect(again?.updatedAt).not.toEqual(first?.updatedAt);
  expect(await unread()).toBe(before + 1);
  await expect(send('ada', 'c1', 'roll')).rejects.toEqual(NOT_ALLOWED);
});

test.each<[string, string, string, object?]>([
  ['a stranger', 'dan', 'c1'],
  ['a member of a deleted campaign', 'ada', 'gone'],
  ['a member where there is no campaign', 'ada', 'nowhere'],
  ['a player as the narrator', 'bob', 'c1', { text: 'a', character: '*NARRATOR*' }],
  ["a player as another's character", 'cyd', 'c1', { text: 'a', character: 'hero' }],
  ['a third person in a private chat', 'cyd', 'ada,bob'],
  ['a person of a private chat under its other name', 'ada', 'bob,ada'],
  ['a person alone', 'ada', 'ada,ada'],
  ['a character in a private chat', 'bob', 'ada,bob', { text: 'a', character: 'hero' }],
])('%s is refused', async (_, uid, campaignId, message) => {
  await expect(send(uid, campaignId, 'refused', message)).rejects.toEqual(NOT_ALLOWED);
  expect(await getMessage(campaignId, 'refused')).toBeUndefined();
});

test('what comes from outside is checked before it is used', async () => {
  await expect(send('ada', 'c1', 'empty', { text: '  ' })).rejects.toEqual(MISSING);
  await expect(send('ada', 'c1', 'c1_7')).rejects.toMatchObject({ code: 'invalid-argument' });
  await expect(send('ada', 'c1', 'odd', { text: 'x', build: { toString: 1 } })).rejects.toMatchObject({
    code: 'invalid-argument',
  });
  await expect(send('ada', 'c1/messages/m1', 'a')).rejects.toMatchObject({ code: 'invalid-argument' });
  const drawing = `data:image/svg;base64,${Buffer.from('<svg onload="x()"/>').toString('base64')}`;
  await expect(send('ada', 'c1', 'svg', { media: drawing })).rejects.toMatchObject({
    code: 'invalid-argument',
  });
  await send('ada', 'c1', 'long', { text: 'a'.repeat(4000), character: '*#*Old Bo ', tutorial: 'END' });
  const { tutorial, character } = (await getMessage('c1', 'long')) as Data;
  expect([tutorial, character]).toEqual([undefined, '*#*Old Bo ']);
});

test('a picture lies behind its reference, also when it was sent twice at once', async () => {
  const save = vi.spyOn(cloud.files, 'save');
  const remove = vi.spyOn(cloud.files, 'remove');
  const show = () => send('ada', 'c1', 'picture', { media: PICTURE, mediaType: 0 });
  await Promise.all([show(), show()]);
  await show();
  const { media, mediaType, text } = (await getMessage('c1', 'picture')) as Data;
  expect([mediaType, text]).toEqual([0, undefined]);
  const [folder, , extension] = String(media).split('/');
  const paths = save.mock.calls.map(([path]) => path);
  const kept = `messages/${folder}/c1/picture.${extension}`;
  expect(paths.filter(path => path !== kept)).toEqual(remove.mock.calls.map(([path]) => path));
  expect(paths).toContain(kept);
});

test('the first message makes a private chat, for both', async () => {
  await run('dan', 'USER_UPDATE', { privateMessages: 'sameCampaigns' });
  await expect(send('ada', 'ada,dan', 'p1')).rejects.toEqual(NOT_ALLOWED);
  await send('dan', 'ada,dan', 'p2');
  await send('ada', 'ada,dan', 'p3');
  expect(await cloud.get('campaigns/ada,dan')).toMatchObject({
    ...{ contact: true, membersArray: ['ada', 'dan'], _deleted: false },
  });
  for (const uid of ['ada', 'dan']) {
    const record = { protected: { initialSeq: 1 }, _deleted: false };
    expect(await cloud.get(`users/${uid}/campaigns/ada,dan`)).toMatchObject(record);
  }
  // Who has deleted the chat gets it back.
  await cloud.transaction(async transaction =>
    transaction.update('users/ada/campaigns/ada,dan', { userStatus: 3 }),
  );
  await send('dan', 'ada,dan', 'p4');
  expect(await cloud.get('users/ada/campaigns/ada,dan')).toMatchObject({ userStatus: null });

  await run('ada', 'USER_BLOCK', { userId: 'dan', block: true });
  await expect(send('ada', 'ada,dan', 'p5')).rejects.toEqual(NOT_ALLOWED);
  await expect(send('dan', 'ada,dan', 'p5')).rejects.toEqual(NOT_ALLOWED);
});

test('pushes go to devices, unless they are switched off or muted', async () => {
  const push = vi.spyOn(cloud.post, 'push');
  await cloud.realtime.update({
    'usersDevices/ada/d1': { t: 't1', at: 1 },
    'usersNotif/ada/notif/c': true,
    'usersNotif/ada/notif/b': 4,
    'usersNotif/ada/campaigns/c1/u': 0,
    'usersDevices/cyd/d2': { t: 't2', at: 1 },
    'usersNotif/cyd/notif/p': false,
  });
  await send('bob', 'c1', 'n1', { text: 'I & you //1d1//', character: 'hero' });
  await send('bob', 'c1', 'n2', { media: PICTURE });
  const message = {
    ...{ tokens: ['t1'], title: 'Attic', group: 'c1' },
    data: { type: 'NEW_MESSAGE', handler: 'OPEN_CHAT', campaignId: 'c1' },
  };
  expect(push.mock.calls).toEqual([
    [{ ...message, body: 'Hero: I & you 1d1 → [1] → 1', channelId: 'zund-channel', count: 5 }],
    [{ ...message, body: 'bob: Picture', channelId: 'zund-channel-silence', count: 6 }],
  ]);
  push.mockClear();
  // Bob has signed in on the phone, from which Ada's logout never came.
  await cloud.realtime.update({ 'deviceUsers/d1': { ada: 1, bob: 2 } });
  await send('bob', 'c1', 'taken');
  expect(push).not.toHaveBeenCalled();
  await cloud.realtime.update({ 'deviceUsers/d1/ada': 3 });
  await send('bob', 'c1', 'back');
  expect(push).toHaveBeenCalledOnce();
  push.mockClear();
  await cloud.transaction(async transaction =>
    transaction.set('users/ada/campaigns/c1', newRecord({ muted: new Date(Date.now() + 60_000) })),
  );
  await send('bob', 'c1', 'n3');
  expect(push).not.toHaveBeenCalled();
  expect(await node('usersNotif/ada/campaigns/c1/u')).toBe(5);
});

test('the sender edits and deletes, also when the answer was lost', async () => {
  const edit = (uid: string, message: object, messageId = 'e1') =>
    run(uid, 'MESSAGE_UPDATE', { campaignId: 'c1', messageId, message });
  const remove = (uid: string, deleteType: number, messageId = 'e1') =>
    run(uid, 'MESSAGE_DELETE', { campaignId: 'c1', messageId, deleteType });
  await send('bob', 'c1', 'e1', { text: 'Helo', character: 'hero' });
  await expect(edit('ada', { text: 'No' })).rejects.toEqual(NOT_ALLOWED);
  await expect(edit('bob', { text: 'No', character: '*NARRATOR*' })).rejects.toEqual(NOT_ALLOWED);
  await edit('bob', { text: "Hello 'you' //d1000//", character: null });
  const edited = (await getMessage('c1', 'e1')) as Data;
  expect(edited).toMatchObject({
    change: 1,
    origText: 'Hello &#39;you&#39; //d1000//',
    changedAt: edited.updatedAt,
  });
  expect(edited).not.toHaveProperty('character');
  await edit('bob', { text: "Hello 'you' //d1000//", character: null });
  const again = (await getMessage('c1', 'e1')) as Data;
  expect(again).toMatchObject({ text: edited.text, change: 1, changedAt: again.updatedAt });
  // A device takes a copy in place of its own edit only when the message has changed since.
  expect(again.changedAt).not.toEqual(edited.changedAt);
  await expect(edit('bob', { text: 'Other dice //d1000//' })).rejects.toEqual(NOT_ALLOWED);

  await send('bob', 'c1', 'e2');
  await send('bob', 'c1', 'e3');
  await expect(remove('bob', 3, 'e2')).rejects.toEqual(NOT_ALLOWED);
  await remove('ada', 3, 'e2');
  await remove('ada', 3, 'e2');
  await remove('bob', 2, 'e3');
  await remove('bob', 2, 'e3');
  expect([(await getMessage('c1', 'e2'))?.change, (await getMessage('c1', 'e3'))?.change]).toEqual([3, 2]);
  await expect(edit('bob', { text: 'Back' }, 'e3')).rejects.toEqual(NOT_ALLOWED);
});

test('who has lost a voice can mend what they said in it, and say nothing new', async () => {
  const campaign = {
    ...{ name: 'Vault', owner: 'ada', contact: false, membersArray: ['ada', 'bob'], coGMs: { bob: true } },
    characters: { hero: { name: 'Hero', players: { bob: true } } },
  };
  await cloud.transaction(async transaction => transaction.set('campaigns/c2', newRecord(campaign)));
  const voices = { v1: 'hero', v2: '*NARRATOR*', v3: '*#*Bo' };
  for (const [id, character] of Object.entries(voices))
    await send('bob', 'c2', id, { text: 'Helo', character });
  await cloud.transaction(async transaction =>
    transaction.update('campaigns/c2', { coGMs: {}, 'characters.hero.deleted': true }),
  );
  const edit = (messageId: string, character: string) =>
    run('bob', 'MESSAGE_UPDATE', { campaignId: 'c2', messageId, message: { text: 'Hello', character } });
  for (const [id, character] of Object.entries(voices)) {
    await edit(id, character);
    expect(await getMessage('c2', id)).toMatchObject({ text: 'Hello', character });
    await expect(send('bob', 'c2', `${id}new`, { text: 'More', character })).rejects.toEqual(NOT_ALLOWED);
  }
  await expect(edit('v1', '*NARRATOR*')).rejects.toEqual(NOT_ALLOWED);
});
