import { readdirSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { HOUR } from '../../../src/core/time';
import { testPicture } from '../pictures/testPicture';
import { newRecord } from '../records';
import { openTestCampaigns } from './testCampaigns';

const people = openTestCampaigns();
afterAll(() => people.close());
const { add, cloud, create, getCampaign, getRecord, getReports, join, run } = people;

const PICTURE = testPicture();
const DAY = 24 * HOUR;
const AT = expect.any(Date);

beforeAll(() => join('ada', 'bob', 'dan'));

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
