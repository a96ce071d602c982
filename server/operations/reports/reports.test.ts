/*
 * Follows reports from the call through the host's decision to activity, mail and alignment
 * points. The tests share one data folder and build on each other: the first leaves the one report
 * that the refusals count and the host then decides, and points earned there are expected again
 * later. They must therefore run in order and together. Users act through run, the host through
 * admin, and work left to jobs happens only in runJobs.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { runAdmin } from '../../admin/run';
import type { Data } from '../cloud';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
const { cloud, run } = people;
// Closing also fails if an operation has stored a document without _deleted or a new time, so such
// an error shows up here and not in the test that caused it.
afterAll(() => people.close());

/**
 * Works on the same folder as the operations, so each side sees what the other has stored.
 */
const admin = async (...args: string[]) => (await runAdmin([...args, '--data', people.folder])).join('\n');
const getReports = async () =>
  (await cloud.query({ from: 'reports' })).map(({ id, data }) => ({ id, ...data }));
const getActivity = async (name: string) =>
  (await cloud.query({ from: `users/${name}/activity`, orderBy: [['_createdAt']] })).map(({ data }) => data);
const getPoints = async (name: string) => cloud.realtime.get(`users/${name}/protected/alignment`);
const SPAM = { areas: ['text'], reason: 'spam' };

let campaignId = '';
beforeAll(async () => {
  await people.join('anna', 'ben', 'zoe');
  await run('ben', 'CAMPAIGN_CREATE', { campaign: { name: 'The Sunken Crown', description: 'Buy gold!' } });
  const [campaign] = await cloud.query({ from: 'campaigns', where: [['name', '==', 'The Sunken Crown']] });
  campaignId = campaign?.id ?? '';
  // anna joins before the message is sent and so is among its recipients, as readMessage demands
  // of a reporter. zoe stays outside for the refusals.
  await run('ben', 'MEMBERS_ADD', { campaignId, membersIds: ['anna'] });
  await run('ben', 'sendMessage', { campaignId, messageId: 'm1', message: { text: 'Buy my gold' } });
});

test('a report keeps what it is about, whoever edits it afterwards, and counts once', async () => {
  const report = { campaignId, messageId: 'm1', userId: 'zoe', ...SPAM };
  await run('anna', 'REPORT_MESSAGE', report);
  // Same reporter, context and ids while the first report is still open, so this one takes its
  // place.
  await run('anna', 'REPORT_MESSAGE', { ...report, subReason: 'maliciousContent' });
  await run('ben', 'MESSAGE_UPDATE', { campaignId, messageId: 'm1', message: { text: 'Hello' } });
  // toMatchObject also compares the length of an array, so a second report would fail here. The
  // text is still the one from before ben's edit.
  expect(await getReports()).toMatchObject([
    {
      // The sender stands in the message, whatever the caller says.
      userId: 'ben',
      reporterId: 'anna',
      subReason: 'maliciousContent',
      texts: { text: 'Buy my gold' },
      name: 'The Sunken Crown',
    },
  ]);
});

test.each<[string, string, Parameters<typeof run>[1], Data]>([
  ['who has not received a message', 'zoe', 'REPORT_MESSAGE', SPAM],
  ['who is no member', 'zoe', 'REPORT_CAMPAIGN', { areas: ['name'], reason: 'spam' }],
  ['the author', 'ben', 'REPORT_MESSAGE', SPAM],
  ['parts that there are not', 'anna', 'REPORT_MESSAGE', { areas: ['pinned'], reason: 'spam' }],
  ['no parts', 'anna', 'REPORT_MESSAGE', { areas: [], reason: 'spam' }],
  ['the details of another reason', 'anna', 'REPORT_MESSAGE', { ...SPAM, subReason: 'rape' }],
  ['an unlisted campaign', 'anna', 'REPORT_LFP', { areas: ['name'], reason: 'spam' }],
  ['nobody', 'anna', 'REPORT_USER', { areas: ['name'], reason: 'spam' }],
])('%s: refused', async (_, uid, name, args) => {
  // Put together inside the test because the table above is built before beforeAll has set
  // campaignId. No listing is stored under that id yet, which is why REPORT_LFP fails.
  const ids = { campaignId, messageId: 'm1', lfpId: campaignId, userId: 'nobody' };
  await expect(run(uid, name, { ...ids, ...args })).rejects.toThrow();
  // The one from the test before: a refusal comes before anything is stored.
  expect(await getReports()).toHaveLength(1);
});

test('the host reads a report, is told what a decision will do, and everybody gets what is due', async () => {
  const list = await admin('reports');
  const [word = ''] = /report-\w+/.exec(list) ?? [];
  expect(await admin('reports', word)).toContain('Buy my gold');
  // Without --yes the command only tells its plan, as ben's empty activity confirms.
  const plan = await admin('remove-message', word, 'No', 'trade', 'here.');
  expect(plan).toMatch(/removes the message of ben.*\n.*by mail: "No trade here\."/);
  expect(await getActivity('ben')).toEqual([]);

  await admin('remove-message', word, 'No', 'trade', 'here.', '--yes');
  await people.runJobs();
  const removed = await cloud.get(`campaigns/${campaignId}/messages/m1`);
  // Devices then name the moderators, not the campaign's owner.
  expect(removed).toMatchObject({ _deleted: true });
  expect(removed).not.toHaveProperty('text');
  expect(await getActivity('ben')).toMatchObject([
    {
      command: 'removeMessage',
      message: 'No trade here.',
      unread: true,
      data: { campaignName: 'The Sunken Crown' },
    },
  ]);
  const mail = people.outbox.list(9).find(({ to }) => to === 'ben@example.org');
  expect(mail?.text).toContain('one of the messages you sent in The Sunken Crown,');
  // The last pair equals the mean of the two before it: (1 - 4) / 2 = -1.5 and (1 - 2.2) / 2 =
  // -0.6, the latter compared loosely because of floating point. zoe has no share in it.
  expect([
    await getPoints('anna'),
    await getPoints('ben'),
    await cloud.realtime.get('zund/alignment'),
  ]).toEqual([
    { lc: 1, ge: 1 },
    { lc: -4, ge: -2.2 },
    { lc: -1.5, ge: expect.closeTo(-0.6) },
  ]);

  // A second decision on the same report moves nobody again.
  await admin('warn', word, '--yes');
  await people.runJobs();
  expect(await getPoints('ben')).toEqual({ lc: -4, ge: -2.2 });
  expect(await admin('reports')).toContain('no open reports');

  await run('ben', 'USER_MARK_ALL_ACTIVITY_READ');
  // Two entries, one for the removal and one for the warning: the second decision still reaches
  // ben although it moves no points.
  expect((await getActivity('ben')).map(({ unread }) => unread)).toEqual([false, false]);
});

test('a wrong report costs its reporter what a right one would have earned', async () => {
  await run('zoe', 'REPORT_USER', {
    userId: 'anna',
    areas: ['name'],
    reason: 'violence',
    subReason: 'privateInfo',
  });
  // Takes the first report listed, which is the right one only because the earlier one has been
  // decided and is no longer open.
  const [word = ''] = /report-\w+/.exec(await admin('reports')) ?? [];
  await admin('wrong-report', word, '--yes');
  await people.runJobs();
  // anna's points are those earned by the report on ben; being wrongly reported changes nothing.
  expect([await getPoints('zoe'), await getPoints('anna')]).toEqual([
    { lc: -1, ge: 0 },
    { lc: 1, ge: 1 },
  ]);
  expect(await getActivity('zoe')).toMatchObject([{ command: 'wrongReport', context: 'user' }]);
  expect(await getActivity('anna')).toEqual([]);
});

test('what is written about a private message reads well, though its chat has no name', async () => {
  // Two user ids in place of a campaign's id: there is no campaign name to store, so the mail has
  // to find its own words.
  const ids = { campaignId: 'anna,ben', messageId: 'p1' };
  await run('ben', 'sendMessage', { ...ids, message: { text: 'Buy my gold' } });
  await run('anna', 'REPORT_MESSAGE', { ...ids, ...SPAM });
  const [word = ''] = /report-\w+/.exec(await admin('reports')) ?? [];
  await admin('warn', word, '--yes');
  await people.runJobs();
  // ben has had mail before, and find takes the first match, so this relies on the newest coming
  // first.
  const mail = people.outbox.list(9).find(({ to }) => to === 'ben@example.org');
  expect(mail?.text).toContain('It is about Private chat (Message).');
});

test('texts and listings go on the host’s word, and come back with the ban', async () => {
  // Written directly and not through run, so the check for unheard documents passes over its old
  // _savedAt. Being enabled is what lets readListing accept it.
  await cloud.transaction(async ({ set }) =>
    set(`lookingForPlayers/${campaignId}`, {
      owner: 'ben',
      name: 'The Sunken Crown',
      enabled: true,
      _deleted: false,
      _savedAt: new Date(0),
    }),
  );
  await run('anna', 'REPORT_LFP', { lfpId: campaignId, areas: ['listing'], reason: 'spam' });
  const [word = ''] = /report-\w+/.exec(await admin('reports')) ?? [];
  await admin('reject', word, '--yes');
  // "Your Listing" is the host's.
  expect((await getActivity('anna')).at(-1)).toMatchObject({ command: 'rejected', context: 'campaign' });

  // Takes the campaign's id, not a report. The name is replaced by # and eight characters instead
  // of being emptied like the description.
  await admin('remove-text', campaignId, '--yes');
  expect(await cloud.get(`campaigns/${campaignId}`)).toMatchObject({
    name: expect.stringMatching(/^#\w{8}$/),
    description: '',
  });
  await admin('ban-listing', 'ben', '--yes');
  expect(await cloud.get(`lookingForPlayers/${campaignId}`)).toMatchObject({ enabled: false });
  expect(await cloud.realtime.get('usersPrivate/ben/protected/banLFPUntil')).toBeGreaterThan(Date.now());
  await expect(admin('remove-message', 'ben', '--yes')).rejects.toThrow('Name a report');
  await expect(admin('unlist', 'ben', '--yes')).rejects.toThrow('cannot be done');
  // Even without --yes an unknown report is an error, not an empty plan.
  await expect(admin('ignore', 'report-nothing')).rejects.toThrow('no report');
});

test('with an account go the reports about it', async () => {
  await run('anna', 'REPORT_USER', { userId: 'ben', areas: ['name'], reason: 'spam' });
  // No runJobs follows, so the reports must be gone once the call answers, the decided ones from
  // earlier tests included. The listing ban does not keep them; forgetReports asks only for the
  // record at banPath.
  await run('ben', 'USER_DELETE_ACCOUNT');
  expect((await getReports()).filter(({ userId }: Data) => userId === 'ben')).toEqual([]);
  expect(await cloud.get('userAlignment/ben')).toBeUndefined();
});
