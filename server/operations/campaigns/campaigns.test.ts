import { readdirSync } from 'node:fs';
import mapValues from 'lodash/mapValues';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GroupedType } from '../../../src/core/groupedTypes';
import type { Campaign, CampaignField } from '../../../src/core/records';
import { HOUR } from '../../../src/core/time';
import { type Data, serverTime } from '../cloud';
import { testPicture } from '../pictures/testPicture';
import { newRecord } from '../records';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, run, join } = people;

const PICTURE = testPicture();
const DAY = 24 * HOUR;
const AT = expect.any(Date);
const refusal = (message: string) => expect.objectContaining({ message });
const NOT_ALLOWED = refusal('zund/notAllowed');

const getCampaign = async (id: string) => (await cloud.get(`campaigns/${id}`)) as Data;
const getRecord = async (uid: string, id: string) =>
  (await cloud.get(`users/${uid}/campaigns/${id}`)) as Data;
/** What the chat says, without the fields that every message has. */
const getReports = async (id: string) =>
  (await cloud.query({ from: `campaigns/${id}/messages`, orderBy: [['seq']] })).map(({ data }) => {
    const { type, player, to, text, targetPlayer } = data;
    const target = (targetPlayer as { id?: string } | undefined)?.id;
    return [type, player, ...(target ? [target] : []), ...(text === undefined ? [] : [text]), to];
  });
const create = async (owner: string, campaign: object = { name: 'Attic' }, copyFromCampaignId?: string) => {
  const known = new Set((await cloud.query({ from: 'campaigns' })).map(({ id }) => id));
  await run(owner, 'CAMPAIGN_CREATE', { campaign, copyFromCampaignId });
  return (await cloud.query({ from: 'campaigns' })).find(({ id }) => !known.has(id))?.id ?? '';
};
const add = (owner: string, campaignId: string, ...membersIds: string[]) =>
  run(owner, 'MEMBERS_ADD', { campaignId, membersIds });

beforeAll(() => join('ada', 'bob', 'cyd', 'dan', 'eve'));

test('a creation that is sent again changes what the first has made', async () => {
  const campaignId = 'Attic000000000000000';
  const characterId = 'Mira0000000000000000';
  const send = (uid: string, name: string) =>
    run(uid, 'CAMPAIGN_CREATE', { campaignId, campaign: { name, avatarUrl: PICTURE } });
  const sendCharacter = (name: string) =>
    run('eve', 'CHARACTER_CREATE', { campaignId, characterId, character: { name, avatarUrl: PICTURE } });
  expect(await Promise.all([send('eve', 'Attic'), send('eve', 'Garret')])).toEqual([
    { campaignId },
    { campaignId },
  ]);
  expect((await getCampaign(campaignId)).name).toBe('Garret');
  await send('eve', 'Loft');
  await expect(send('bob', 'Mine')).rejects.toEqual(NOT_ALLOWED);
  await Promise.all([sendCharacter('Mira'), sendCharacter('Mira')]);
  await sendCharacter('Mirabel');
  expect([
    people.files.below(`avatars/campaigns/${campaignId}`).length,
    people.files.below(`avatars/characters/${campaignId}`).length,
  ]).toEqual([1, 1]);

  const own = await cloud.query({ from: 'campaigns', where: [['owner', '==', 'eve']] });
  expect(own.map(({ id, data }) => [id, data.name])).toEqual([[campaignId, 'Loft']]);
  expect(own[0]?.data.characters).toEqual({ [characterId]: expect.objectContaining({ name: 'Mirabel' }) });
  expect(await getRecord('eve', campaignId)).toMatchObject({ protected: { initialSeq: 1 } });
});

test('a campaign is made, copied and changed, and the chat tells only of real changes', async () => {
  const info = { name: 'Attic', description: 'Dust', avatarUrl: PICTURE };
  const id = await create('ada', info);
  const { avatarUrl, ...stored } = await getCampaign(id);
  expect(stored).toEqual({
    ...{ _deleted: false, _createdAt: AT, _savedAt: AT, contact: false },
    ...{ name: 'Attic', description: 'Dust', owner: 'ada', membersArray: ['ada'] },
    protected: { code: expect.stringMatching(/^[A-Z0-9]{8}$/) },
  });
  expect(await getRecord('ada', id)).toMatchObject({ _deleted: false, protected: { initialSeq: 1 } });

  const update = (campaign: object) => run('ada', 'CAMPAIGN_UPDATE', { campaignId: id, campaign });
  await update({ ...info, avatarUrl });
  await update({ name: 'Cellar', description: 'Damp', avatarUrl: null });
  await update({ pinned: 'Friday <8>' });
  await update({ pinned: '' });
  await update({ dontAllowCopying: true });
  expect(await getCampaign(id)).toMatchObject({
    ...{ name: 'Cellar', description: 'Damp', avatarUrl: null, pinned: '', dontAllowCopying: true },
  });
  expect(await getReports(id)).toEqual([
    ['CAMPAIGN_CREATED', 'ada', ['ada']],
    ['CAMPAIGN_NAME_UPDATED', 'ada', 'Cellar', ['ada']],
    ['CAMPAIGN_AVATAR_UPDATED', 'ada', ['ada']],
    ['PINNED_MESSAGE_UPDATED', 'ada', 'Friday <8>', ['ada']],
    ['PINNED_MESSAGE_CLEARED', 'ada', ['ada']],
  ]);
  await expect(update({ name: ' ' })).rejects.toMatchObject({ code: 'invalid-argument' });
  await expect(update({ avatarUrl: 'https://example.org/spy.jpg' })).rejects.toMatchObject({
    code: 'invalid-argument',
  });

  const macros = { m1: { name: 'hit', value: '//d20//' } };
  await cloud.transaction(async t => {
    t.update(`campaigns/${id}`, { macros });
    t.set(`campaigns/${id}/sheetTemplates/${id}`, newRecord({ sheetTemplate: [{ id: 's1' }] }));
  });
  await add('ada', id, 'bob');
  await expect(create('bob', { name: 'Mine' }, id)).rejects.toEqual(NOT_ALLOWED);
  const copy = await create('ada', { name: 'Copy' }, id);
  expect(await getCampaign(copy)).toMatchObject({ macros, name: 'Copy', membersArray: ['ada'] });
  expect(await cloud.get(`campaigns/${copy}/sheetTemplates/${copy}`)).toMatchObject({
    sheetTemplate: [{ id: 's1' }],
  });
});

test('game masters keep up to 100 macros for everybody', async () => {
  const campaignId = await create('ada');
  const save = (uid: string, macroId: string, macro?: object) =>
    run(uid, 'CAMPAIGN_MACRO', { campaignId, macroId, macro });
  await save('ada', 'm1', { name: 'Hit', value: '//d20//' });
  await save('ada', 'm1', { name: 'Hit', value: '//d20 + 2//', owner: 'bob' });
  await save('ada', 'm2', { name: 'Miss', value: '0' });
  await save('ada', 'm2');
  await save('ada', 'm2');
  const hit = { name: 'Hit', value: '//d20 + 2//' };
  expect((await getCampaign(campaignId)).macros).toEqual({ m1: hit });
  for (const macro of [{ name: 'Hit' }, { name: ' ', value: 'x' }, { name: 'a', value: 'x'.repeat(1025) }]) {
    await expect(save('ada', 'm3', macro)).rejects.toMatchObject({ code: 'invalid-argument' });
  }
  await expect(save('bob', 'm3', hit)).rejects.toEqual(NOT_ALLOWED);

  const macros = Object.fromEntries(Array.from({ length: 100 }, (_, i) => [`m${i}`, hit]));
  await cloud.transaction(async t => t.update(`campaigns/${campaignId}`, { macros }));
  await save('ada', 'm7', { name: 'Changed', value: 'x' });
  await expect(save('ada', 'm100', hit)).rejects.toEqual(refusal('zund/maxLimitReached'));
});

test('who goes keeps the campaign as it was, loses every role, and finds their macros on coming back', async () => {
  const id = await create('ada');
  await cloud.realtime.update({ 'usersDevices/bob/d1': { t: 't1', at: 1 } });
  await add('ada', id, 'bob', 'cyd', 'bob');
  expect(people.outbox.list(1)).toMatchObject([{ to: 't1', data: { data: { campaignId: id } } }]);
  await run('ada', 'CAMPAIGN_CO_GM', { campaignId: id, memberId: 'bob', coGM: true });
  const players = { bob: true, cyd: true };
  await cloud.transaction(async t => {
    t.update(`campaigns/${id}`, { characters: { hero: { name: 'Hero', players } } });
    t.set(`campaigns/${id}/characters/hero`, newRecord({ name: 'Hero', players }));
    t.update(`users/bob/campaigns/${id}`, {
      macros: { m1: { name: 'a', value: 'b' } },
      _savedAt: serverTime,
    });
  });
  const before = await getCampaign(id);

  await run('ada', 'MEMBER_REMOVE', { campaignId: id, memberId: 'bob' });
  await run('ada', 'MEMBER_REMOVE', { campaignId: id, memberId: 'bob' });
  expect(await getCampaign(id)).toMatchObject({
    ...{ membersArray: ['ada', 'cyd'], coGMs: {} },
    characters: { hero: { players: { cyd: true } } },
  });
  expect((await cloud.get(`campaigns/${id}/characters/hero`))?.players).toEqual({ cyd: true });
  expect((await getRecord('bob', id)).protected).toEqual({
    ...{ initialSeq: 2, removedAt: AT, removedType: 'MEMBER_REMOVED' },
    campaign: before,
  });
  await run('bob', 'USER_CAMPAIGN_DELETE', { campaignId: id });
  expect(await getRecord('bob', id)).toMatchObject({ _deleted: true });

  // The first answer may have been lost.
  for (const _ of [1, 2]) await run('cyd', 'MEMBER_LEAVE', { campaignId: id });
  await add('ada', id, 'bob');
  expect(await getRecord('bob', id)).toMatchObject({ _deleted: false, macros: { m1: { name: 'a' } } });
  expect((await getRecord('bob', id)).protected).toEqual({ initialSeq: 7 });
  expect((await getCampaign(id)).coGMs).toEqual({});
  expect(await getReports(id)).toEqual([
    ['CAMPAIGN_CREATED', 'ada', ['ada']],
    ['MEMBER_ADDED', 'ada', 'bob', ['ada', 'bob']],
    ['MEMBER_ADDED', 'ada', 'cyd', ['ada', 'bob', 'cyd']],
    ['CAMPAIGN_MAKE_CO_GM', 'ada', 'bob', ['ada', 'bob', 'cyd']],
    ['MEMBER_REMOVED', 'ada', 'bob', ['ada', 'bob', 'cyd']],
    ['MEMBER_LEFT', 'cyd', ['ada', 'cyd']],
    ['MEMBER_ADDED', 'ada', 'bob', ['ada', 'bob']],
  ]);
  expect(await cloud.realtime.get(`usersNotif/cyd/campaigns/${id}/u`)).toBe(3);
});

test('members are added all or none: not too many, no one who is blocked or gone', async () => {
  const id = await create('ada');
  const crowd = Array.from({ length: 9 }, (_, i) => `crowd${i}`);
  await join(...crowd);
  await run('eve', 'USER_BLOCK', { userId: 'ada', block: true });
  await cloud.realtime.update({ 'users/dan/protected/banned': true });
  await expect(add('ada', id, 'bob', ...crowd)).rejects.toEqual(refusal('zund/campaignFull'));
  await expect(add('ada', id, 'bob', 'eve')).rejects.toEqual(refusal('zund/userBlocked'));
  await expect(add('ada', id, 'bob', 'dan')).rejects.toEqual(refusal('zund/userUnavailable'));
  await expect(add('ada', id, 'bob', 'nobody')).rejects.toEqual(refusal('zund/userUnavailable'));
  expect((await getCampaign(id)).membersArray).toEqual(['ada']);
  await cloud.realtime.update({ 'users/dan/protected/banned': null });
  await run('eve', 'USER_BLOCK', { userId: 'ada', block: false });
});

test('a link lets in whoever has it, until it is renewed or the campaign is full', async () => {
  const id = await create('ada', { name: 'Attic', description: 'Dust' });
  const invite = async () => {
    const url = String(await run('ada', 'INVITE_BY_LINK_CREATE', { campaignId: id }));
    return /\/inviteByLink\/([A-Za-z0-9]+)$/.exec(url)?.[1] ?? '';
  };
  const look = (uid: string, inviteCode: string) => run(uid, 'INVITE_BY_LINK_GET', { inviteCode });
  const enter = (uid: string, inviteCode: string) => run(uid, 'INVITE_BY_LINK_JOIN', { inviteCode });

  const old = await invite();
  const code = await invite();
  const dead = { campaign: {}, error: 'zund/notFound' };
  expect([await look('bob', old), await look('bob', ''), await look('bob', '../x')]).toEqual([
    dead,
    dead,
    dead,
  ]);
  await expect(enter('bob', old)).rejects.toEqual(refusal('zund/notFound'));

  const campaign = {
    ...{ key: id, name: 'Attic', description: 'Dust', avatarUrl: null, owner: 'ada' },
    protected: { code: expect.any(String) },
  };
  expect(await look('bob', `${code}?from=mail`)).toEqual({ campaign });
  await enter('bob', code);
  await enter('bob', code);
  expect(await look('bob', code)).toEqual({ campaign, error: 'zund/alreadyMember' });
  expect(await getReports(id)).toEqual([
    ['CAMPAIGN_CREATED', 'ada', ['ada']],
    ['JOINED_VIA_LINK', 'bob', ['ada', 'bob']],
  ]);
  expect(await getRecord('bob', id)).toMatchObject({ protected: { initialSeq: 2 } });
  await run('ada', 'USER_BLOCK', { userId: 'eve', block: true });
  await expect(enter('eve', code)).rejects.toEqual(refusal('zund/userBlocked'));
  expect(await look('eve', code)).toEqual({ campaign, error: 'zund/userBlocked' });
  await run('ada', 'USER_BLOCK', { userId: 'eve', block: false });

  // Of two who come for the last place at once one gets it.
  await add('ada', id, ...Array.from({ length: 7 }, (_, i) => `crowd${i}`));
  const results = await Promise.allSettled([enter('cyd', code), enter('dan', code)]);
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(await look('eve', code)).toMatchObject({ error: 'zund/campaignFull' });

  await run('ada', 'CAMPAIGN_DELETE', { campaignId: id });
  expect(await look('eve', code)).toEqual(dead);
});

test('nobody does what the app would not offer them', async () => {
  const campaignId = await create('ada');
  await add('ada', campaignId, 'bob', 'cyd');
  await run('ada', 'CAMPAIGN_CO_GM', { campaignId, memberId: 'bob', coGM: true });
  const before = await getCampaign(campaignId);
  const refused: [uid: string, type: GroupedType, args?: object][] = [
    ['cyd', 'CAMPAIGN_UPDATE', { campaign: { name: 'Mine' } }],
    ['bob', 'CAMPAIGN_UPDATE', { campaign: { dontAllowCopying: true } }],
    ['dan', 'CAMPAIGN_UPDATE', { campaign: { name: 'Mine' } }],
    ['bob', 'CAMPAIGN_DELETE'],
    ['bob', 'MEMBERS_ADD', { membersIds: ['dan'] }],
    ['bob', 'MEMBER_REMOVE', { memberId: 'cyd' }],
    ['ada', 'MEMBER_REMOVE', { memberId: 'ada' }],
    ['ada', 'MEMBER_LEAVE'],
    ['bob', 'CAMPAIGN_CO_GM', { memberId: 'cyd', coGM: true }],
    ['ada', 'CAMPAIGN_CO_GM', { memberId: 'ada', coGM: true }],
    ['ada', 'CAMPAIGN_CO_GM', { memberId: 'dan', coGM: true }],
    ['bob', 'INVITE_BY_LINK_CREATE'],
    ['bob', 'USER_CAMPAIGN_DELETE'],
    ['dan', 'USER_CAMPAIGN_MUTE', { mutedHours: 1 }],
  ];
  for (const [uid, type, args] of refused) {
    await expect(run(uid, type, { campaignId, ...args }), `${uid} ${type}`).rejects.toEqual(NOT_ALLOWED);
  }
  for (const id of ['ada,bob', 'a/b', 'x.y', '']) {
    await expect(run('ada', 'CAMPAIGN_DELETE', { campaignId: id })).rejects.toMatchObject({
      code: 'invalid-argument',
    });
  }
  expect(await getCampaign(campaignId)).toEqual(before);
});

test('each field of a campaign is kept from the start, and written by these members and by no other', async () => {
  const campaignId = await create('ada');
  await add('ada', campaignId, 'bob', 'cyd');
  await run('ada', 'CAMPAIGN_CO_GM', { campaignId, memberId: 'bob', coGM: true });
  const fields: { [Field in CampaignField]: [value: Campaign[Field], writers: string[]] } = {
    name: ['Cellar', ['ada', 'bob']],
    description: ['Damp', ['ada', 'bob']],
    avatarUrl: [PICTURE, ['ada', 'bob']],
    pinned: ['Friday', ['ada', 'bob']],
    dontAllowCopying: [true, ['ada']],
  };
  const values = mapValues(fields, ([value]) => value);
  const made = await getCampaign(await create('ada', values));
  expect(Object.keys(fields).filter(field => !made?.[field])).toEqual([]);
  for (const [field, [value, writers]] of Object.entries(fields)) {
    const write = (uid: string) => run(uid, 'CAMPAIGN_UPDATE', { campaignId, campaign: { [field]: value } });
    const results = await Promise.allSettled(['ada', 'bob', 'cyd'].map(write));
    const done = ['ada', 'bob', 'cyd'].filter((_, i) => results[i]?.status === 'fulfilled');
    expect(done, field).toEqual(writers);
  }
});

test('a chat is muted for a time, for good or no more, a private one too', async () => {
  await run('ada', 'sendMessage', { campaignId: 'ada,bob', messageId: 'm1', message: { text: 'Hi' } });
  const mute = async (mutedHours?: unknown) => {
    await run('bob', 'USER_CAMPAIGN_MUTE', { campaignId: 'ada,bob', mutedHours });
    return (await getRecord('bob', 'ada,bob')).muted;
  };
  people.clock.now = () => 1_800_000_000_000;
  expect([await mute(168), await mute('FOREVER'), await mute()]).toEqual([
    new Date(1_800_000_000_000 + 168 * 3_600_000),
    'FOREVER',
    undefined,
  ]);
  people.clock.now = Date.now;
  await expect(mute(2)).rejects.toMatchObject({ code: 'invalid-argument' });
});

test('a deleted campaign stays readable for 30 days, then only its members remember it', async () => {
  const id = await create('ada', { name: 'Attic', avatarUrl: PICTURE });
  await add('ada', id, 'bob');
  await run('ada', 'INVITE_BY_LINK_CREATE', { campaignId: id });
  await run('bob', 'sendMessage', {
    ...{ campaignId: id, messageId: 'm1' },
    message: { media: PICTURE, mediaType: 0 },
  });
  const hero = `campaigns/${id}/characters/hero`;
  await cloud.transaction(async t => {
    t.set(hero, newRecord({ name: 'Hero' }));
    t.set(`${hero}/changes/c1`, newRecord({}));
    t.set(`campaigns/${id}/sheetTemplates/${id}`, newRecord({}));
  });
  await cloud.realtime.update({ [`campaigns/${id}/membersData/bob/seq`]: 3 });

  for (const _ of [1, 2]) await run('ada', 'CAMPAIGN_DELETE', { campaignId: id });
  const getRecords = async () => [await getRecord('ada', id), await getRecord('bob', id)];
  const records = await getRecords();
  for (const record of records) {
    expect(record.protected).toMatchObject({
      ...{ removedAt: AT, removedType: 'CAMPAIGN_DELETED' },
      campaign: { name: 'Attic', _deleted: false },
    });
  }
  await people.runJobs(29 * DAY);
  expect(await getCampaign(id)).toMatchObject({ _deleted: true, membersArray: ['ada', 'bob'] });
  expect((await getReports(id)).at(-1)).toEqual(['CAMPAIGN_DELETED', 'ada', ['ada', 'bob']]);

  const removed: string[] = [];
  const unwatch = people.documents.watch(({ changes }) =>
    removed.push(...changes.filter(({ after }) => !after).map(({ path }) => path)),
  );
  await people.runJobs(2 * DAY);
  people.clock.now = Date.now;
  unwatch();
  // Devices would take the end of its content for a change, as long as the campaign itself is there.
  expect(removed.find(path => path.includes(id))).toBe(`campaigns/${id}`);
  const left = [hero, `${hero}/changes/c1`, `campaigns/${id}/sheetTemplates/${id}`, `campaignSettings/${id}`];
  expect(await Promise.all(left.map(path => cloud.get(path)))).toEqual(left.map(() => undefined));
  expect(await getReports(id)).toEqual([]);
  expect(await cloud.query({ from: 'invites', where: [['campaignId', '==', id]] })).toEqual([]);
  expect(await cloud.realtime.get(`campaigns/${id}`)).toBeNull();
  expect(readdirSync(people.folder, { recursive: true }).filter(name => String(name).includes(id))).toEqual(
    [],
  );
  expect(await getRecords()).toEqual(records);
});

test('a deleted account takes its campaigns with it at once, and leaves those of others', async () => {
  const [gone, other] = [await create('dan'), await create('bob')];
  await add('dan', gone, 'bob');
  await add('bob', other, 'dan');
  for (const campaignId of [gone, other]) {
    await run('dan', 'sendMessage', { campaignId, messageId: 'm1', message: { text: 'Bye' } });
  }
  await run('dan', 'USER_DELETE_ACCOUNT');
  await run('dan', 'USER_DELETE_ACCOUNT');
  await people.runJobs();
  expect(await cloud.get(`campaigns/${gone}`)).toBeUndefined();
  expect(await getReports(gone)).toEqual([]);
  expect(await getRecord('bob', gone)).toMatchObject({ protected: { campaign: { name: 'Attic' } } });
  expect((await getCampaign(other)).membersArray).toEqual(['bob']);
  expect((await getReports(other)).slice(-2)).toEqual([
    [undefined, 'dan', 'Bye', ['bob', 'dan']],
    ['MEMBER_LEFT', 'dan', ['bob', 'dan']],
  ]);
  expect(await cloud.query({ from: 'users/dan/campaigns' })).toEqual([]);
});
