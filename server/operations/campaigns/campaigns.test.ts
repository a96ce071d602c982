/*
 * Plays the campaign operations through with a few test people and checks the stored campaigns,
 * the members' own records and the reports in the chat. The people and the cloud are shared by all
 * tests, while each test works on chats of its own. Rights are tested with fixed roles: ada owns
 * the campaigns of most tests, bob is made co-GM where that matters, cyd is a plain member and dan
 * stays outside.
 */
import mapValues from 'lodash/mapValues';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { GroupedType } from '../../../src/core/groupedTypes';
import type { Campaign, CampaignField } from '../../../src/core/records';
import { testPicture } from '../pictures/testPicture';
import { newRecord } from '../records';
import { openTestCampaigns } from './testCampaigns';

const people = openTestCampaigns();
afterAll(() => people.close());
const { add, cloud, create, getCampaign, getRecord, getReports, join, run } = people;

const PICTURE = testPicture();
const AT = expect.any(Date);
/**
 * Compares the message alone; the refusal's code may be any.
 */
const refusal = (message: string) => expect.objectContaining({ message });
const NOT_ALLOWED = refusal('zund/notAllowed');

beforeAll(() => join('ada', 'bob', 'cyd', 'dan', 'eve'));

// Eve appears in no other test, so the query for her campaigns further down finds just what is
// made here.
test('a creation that is sent again changes what the first has made', async () => {
  const campaignId = 'Attic000000000000000';
  const characterId = 'Mira0000000000000000';
  const send = (uid: string, name: string) =>
    run(uid, 'CAMPAIGN_CREATE', { campaignId, campaign: { name, avatarUrl: PICTURE } });
  const sendCharacter = (name: string) =>
    run('eve', 'CHARACTER_CREATE', { campaignId, characterId, character: { name, avatarUrl: PICTURE } });
  // Both are sent at once under one id. Neither may fail, and the later name stays.
  expect(await Promise.all([send('eve', 'Attic'), send('eve', 'Garret')])).toEqual([
    { campaignId },
    { campaignId },
  ]);
  expect((await getCampaign(campaignId)).name).toBe('Garret');
  await send('eve', 'Loft');
  // The id is known to Bob but the campaign is Eve's, so sending it again does not let him take it
  // over.
  await expect(send('bob', 'Mine')).rejects.toEqual(NOT_ALLOWED);
  await Promise.all([sendCharacter('Mira'), sendCharacter('Mira')]);
  await sendCharacter('Mirabel');
  // Eve has sent a picture three times for the campaign and three times for the character, yet one
  // file of each may remain.
  expect([
    people.files.below(`avatars/campaigns/${campaignId}`).length,
    people.files.below(`avatars/characters/${campaignId}`).length,
  ]).toEqual([1, 1]);

  const own = await cloud.query({ from: 'campaigns', where: [['owner', '==', 'eve']] });
  expect(own.map(({ id, data }) => [id, data.name])).toEqual([[campaignId, 'Loft']]);
  expect(own[0]?.data.characters).toEqual({ [characterId]: expect.objectContaining({ name: 'Mirabel' }) });
  // Still the number from the first creation: the repeated ones have not moved the start of her
  // chat.
  expect(await getRecord('eve', campaignId)).toMatchObject({ protected: { initialSeq: 1 } });
});

test('a campaign is made, copied and changed, and the chat tells only of real changes', async () => {
  const info = { name: 'Attic', description: 'Dust', avatarUrl: PICTURE };
  const id = await create('ada', info);
  // The picture's address is taken out, as the test cannot know it beforehand. It is sent back
  // below as an unchanged value.
  const { avatarUrl, ...stored } = await getCampaign(id);
  expect(stored).toEqual({
    ...{ _deleted: false, _createdAt: AT, _savedAt: AT, contact: false },
    ...{ name: 'Attic', description: 'Dust', owner: 'ada', membersArray: ['ada'] },
    protected: { code: expect.stringMatching(/^[A-Z0-9]{8}$/) },
  });
  expect(await getRecord('ada', id)).toMatchObject({ _deleted: false, protected: { initialSeq: 1 } });

  const update = (campaign: object) => run('ada', 'CAMPAIGN_UPDATE', { campaignId: id, campaign });
  // Everything here equals what is stored, so no report may come of it.
  await update({ ...info, avatarUrl });
  // Three fields change but two reports follow: the chat says nothing of a new description, nor of
  // the ban on copying below.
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
  // The stored address was accepted above, but one from elsewhere must not become the picture.
  await expect(update({ avatarUrl: 'https://example.org/spy.jpg' })).rejects.toMatchObject({
    code: 'invalid-argument',
  });

  const macros = { m1: { name: 'hit', value: '//d20//' } };
  // Written straight into the store, as the test needs them just as something to copy. The
  // template's document bears the campaign's own id, so the copy must have it under the new id.
  await cloud.transaction(async t => {
    t.update(`campaigns/${id}`, { macros });
    t.set(`campaigns/${id}/sheetTemplates/${id}`, newRecord({ sheetTemplate: [{ id: 's1' }] }));
  });
  await add('ada', id, 'bob');
  // Copying has been forbidden above. Bob is refused although he is a member, while Ada can still
  // copy her own campaign.
  await expect(create('bob', { name: 'Mine' }, id)).rejects.toEqual(NOT_ALLOWED);
  const copy = await create('ada', { name: 'Copy' }, id);
  // The macros come along but the members do not: Bob is missing from the copy.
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
  // The same id replaces the macro, and the owner sent with it is not stored.
  await save('ada', 'm1', { name: 'Hit', value: '//d20 + 2//', owner: 'bob' });
  await save('ada', 'm2', { name: 'Miss', value: '0' });
  // Without a macro the call removes the one with that id. Doing so twice is no error.
  await save('ada', 'm2');
  await save('ada', 'm2');
  const hit = { name: 'Hit', value: '//d20 + 2//' };
  expect((await getCampaign(campaignId)).macros).toEqual({ m1: hit });
  for (const macro of [{ name: 'Hit' }, { name: ' ', value: 'x' }, { name: 'a', value: 'x'.repeat(1025) }]) {
    await expect(save('ada', 'm3', macro)).rejects.toMatchObject({ code: 'invalid-argument' });
  }
  await expect(save('bob', 'm3', hit)).rejects.toEqual(NOT_ALLOWED);

  // Fills the campaign to the limit with m0 to m99. Changing m7 keeps the count at 100 and is
  // allowed, while m100 would be the 101st.
  const macros = Object.fromEntries(Array.from({ length: 100 }, (_, i) => [`m${i}`, hit]));
  await cloud.transaction(async t => t.update(`campaigns/${campaignId}`, { macros }));
  await save('ada', 'm7', { name: 'Changed', value: 'x' });
  await expect(save('ada', 'm100', hit)).rejects.toEqual(refusal('zund/maxLimitReached'));
});

test('nobody does what the app would not offer them', async () => {
  const campaignId = await create('ada');
  await add('ada', campaignId, 'bob', 'cyd');
  await run('ada', 'CAMPAIGN_CO_GM', { campaignId, memberId: 'bob', coGM: true });
  // Compared at the end with the campaign as it is then, which shows that no refused call has
  // changed anything before it failed.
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
    // The label names the person and the operation, or a failure in this loop would not tell which
    // row it was.
    await expect(run(uid, type, { campaignId, ...args }), `${uid} ${type}`).rejects.toEqual(NOT_ALLOWED);
  }
  // The first is the id of a private chat, which has no owner to delete it as a campaign; a slash
  // would lead to another path.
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
  // The type asks for an entry for each `CampaignField`: a new field does not compile here until
  // somebody states who may write it.
  const fields: { [Field in CampaignField]: [value: Campaign[Field], writers: string[]] } = {
    name: ['Cellar', ['ada', 'bob']],
    description: ['Damp', ['ada', 'bob']],
    avatarUrl: [PICTURE, ['ada', 'bob']],
    pinned: ['Friday', ['ada', 'bob']],
    dontAllowCopying: [true, ['ada']],
  };
  const values = mapValues(fields, ([value]) => value);
  const made = await getCampaign(await create('ada', values));
  // Lists the fields that creation has lost. This works because each value above is truthy; an
  // empty text or false would look lost.
  expect(Object.keys(fields).filter(field => !made?.[field])).toEqual([]);
  for (const [field, [value, writers]] of Object.entries(fields)) {
    const write = (uid: string) => run(uid, 'CAMPAIGN_UPDATE', { campaignId, campaign: { [field]: value } });
    // Waits for all three even when some are refused, and keeps their order, so a result's place
    // tells whose it is.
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
  // The clock stands still, so the end can be given exactly: 168 hours are 604,800,000
  // milliseconds later.
  people.clock.now = () => 1_800_000_000_000;
  // The three calls run one after the other, and the last, without hours, must take away the
  // FOREVER of the second.
  expect([await mute(168), await mute('FOREVER'), await mute()]).toEqual([
    new Date(1_800_000_000_000 + 168 * 3_600_000),
    'FOREVER',
    undefined,
  ]);
  people.clock.now = Date.now;
  // A whole number is not enough: two hours is not among the accepted times.
  await expect(mute(2)).rejects.toMatchObject({ code: 'invalid-argument' });
});
