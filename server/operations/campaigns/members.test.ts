import { afterAll, beforeAll, expect, test } from 'vitest';
import { serverTime } from '../cloud';
import { newRecord } from '../records';
import { openTestCampaigns } from './testCampaigns';

const people = openTestCampaigns();
afterAll(() => people.close());
const { add, cloud, create, getCampaign, getRecord, getReports, join, run } = people;

const AT = expect.any(Date);
const refusal = (message: string) => expect.objectContaining({ message });

beforeAll(() => join('ada', 'bob', 'cyd', 'dan', 'eve'));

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
