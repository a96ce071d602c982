/*
 * Tests the life of a join request, from asking through answer, cancellation and acknowledgement
 * to the wait after it, and who is refused on the way. Several tests start rival calls together
 * with Promise.allSettled and count the outcomes, because which call wins is open and only the
 * number of winners is fixed. The tests share people and store, so each uses campaigns of its own.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { MINUTE } from '../../../src/core/time';
import { openTestListings } from './testListings';

const people = openTestListings();
afterAll(() => people.close());
const { ask, cloud, getListing, getRequests, join, list, outbox, run, runJobs } = people;

const refusal = (message: string) => expect.objectContaining({ message });
const NOT_ALLOWED = refusal('zund/notAllowed');
const getMembers = async (id: string) => (await cloud.get(`campaigns/${id}`))?.membersArray as string[];
const getStatuses = async (campaignId: string) => (await getRequests(campaignId)).map(({ status }) => status);
/**
 * Answers as the given user, who need not be the host: that is for the server to check.
 */
const answer = (owner: string, atjId: string, accept: boolean, reply?: string) =>
  run(owner, 'LFP_RESPOND_ASK_TO_JOIN', { atjId, accept, reply });

beforeAll(() => join('ada', 'bob', 'cyd', 'dan', 'eve', 'zoe'));

test('a request is asked once, answered by the host, acknowledged, and followed by a wait', async () => {
  const id = await list('cyd', 'Eyrie');
  // Without a device there would be nowhere to send the pushes checked below.
  await cloud.realtime.update({
    'usersDevices/cyd/phone': { t: 'phone', at: 1 },
    'usersDevices/dan/tablet': { t: 'tablet', at: 1 },
  });
  // Two presses at once must end in one request, so both give the same id and the list below holds
  // a single entry.
  const [first, second] = await Promise.all([ask('dan', id, 'Me!'), ask('dan', id, 'Me!')]);
  expect(first).toBe(second);
  expect(await getRequests(id)).toMatchObject([
    {
      ...{ userId: 'dan', ownerId: 'cyd', why: 'Me!', status: 'ASKED', done: false },
      ...{ askedAt: expect.any(Date), lfp: { name: 'Eyrie', enabled: true } },
    },
  ]);

  // An applicant may not answer, a stranger may neither answer nor cancel, a host may not cancel
  // for the applicant, and nothing can be acknowledged before it is answered.
  for (const [uid, operation, args] of [
    ['dan', 'LFP_RESPOND_ASK_TO_JOIN', { accept: true }],
    ['eve', 'LFP_RESPOND_ASK_TO_JOIN', { accept: false }],
    ['eve', 'LFP_CANCEL_ASK_TO_JOIN', {}],
    ['dan', 'LFP_ACK_ASK_TO_JOIN', {}],
    ['cyd', 'LFP_CANCEL_ASK_TO_JOIN', {}],
  ] as const)
    await expect(run(uid, operation, { atjId: first, ...args })).rejects.toEqual(NOT_ALLOWED);

  await answer('cyd', first, true, 'Come in');
  // The repeated answer succeeds without effect: dan is a member once, and one push about it goes
  // out.
  await answer('cyd', first, true, 'Come in');
  expect(await getMembers(id)).toEqual(['cyd', 'dan']);
  expect(await cloud.get(`users/dan/campaigns/${id}`)).toMatchObject({
    protected: { initialSeq: expect.any(Number) },
  });
  expect(await getRequests(id)).toMatchObject([{ status: 'ACCEPTED', reply: 'Come in', done: false }]);
  expect(await getListing(id)).toMatchObject({ membersCount: 2 });
  const pushes = outbox.list(9).filter(({ kind }) => kind === 'push');
  // Newest first, so the answer to dan's tablet comes before the request to cyd's phone.
  expect(pushes.map(({ to, subject, text, data }) => [to, subject, text, data?.data])).toEqual([
    [
      ...['tablet', 'Your request to join "Eyrie" was accepted', 'Come in'],
      { type: 'ASKED_TO_JOIN_ACCEPTED', lfpId: id, atjId: first },
    ],
    [
      ...['phone', 'New request to join "Eyrie"', 'Me!'],
      { type: 'ASKED_TO_JOIN', campaignId: id, atjId: first },
    ],
  ]);
  await run('dan', 'LFP_ACK_ASK_TO_JOIN', { atjId: first });
  await run('dan', 'MEMBER_LEAVE', { campaignId: id });
  // Dan has left, but his acknowledged request is not done yet and still stands in the way of a
  // new one.
  await expect(ask('dan', id)).rejects.toEqual(NOT_ALLOWED);
  await runJobs(MINUTE);
  // One minute is not enough; the job that sets done falls within the second.
  expect(await getRequests(id)).toMatchObject([{ status: 'ACKED', done: false }]);
  await runJobs(MINUTE);
  expect(await getRequests(id)).toMatchObject([{ status: 'ACKED', done: true }]);

  // Whoever was a member may come back, and take the request back.
  const again = await ask('dan', id);
  // Taking back and declining exclude each other, so whichever comes second finds the request
  // closed and is refused.
  const rivals = await Promise.allSettled([
    run('dan', 'LFP_CANCEL_ASK_TO_JOIN', { atjId: again }),
    answer('cyd', again, false),
  ]);
  expect(rivals.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
});

test('who may not ask', async () => {
  const ids = [await list('ada', 'Ford'), await list('ada', 'Gate'), await list('bob', 'Hall')];
  const last = await list('cyd', 'Isle');
  // The default is for the type alone, as an array element may be undefined.
  const [own = ''] = ids;
  await expect(ask('ada', own)).rejects.toEqual(NOT_ALLOWED);
  await expect(ask('eve', 'unknown')).rejects.toEqual(NOT_ALLOWED);
  // Here the applicant has blocked the host, and that is enough to refuse the request.
  await run('eve', 'USER_BLOCK', { userId: 'cyd', block: true });
  await expect(ask('eve', last)).rejects.toEqual(refusal('zund/userBlocked'));
  await run('eve', 'USER_BLOCK', { userId: 'cyd', block: false });
  const results = await Promise.allSettled([...ids, last].map(id => ask('eve', id)));
  // Three open requests are the limit, counted over the campaigns of different hosts, even when
  // four are sent at once.
  expect(results.filter(({ status }) => status === 'fulfilled')).toHaveLength(3);
  // The account goes, and its requests with it.
  await run('eve', 'USER_DELETE_ACCOUNT');
  for (const id of ids) expect(await getStatuses(id)).not.toContain('ASKED');
});

test('the last place goes to one, of five accepted and five who come by the link', async () => {
  const names = Array.from({ length: 18 }, (_, i) => `user${i}`);
  await join('host', ...names);
  const id = await list('host', 'Jetty');
  // The host and the eight from user10 to user17 make 9 members, which leaves one place of 10.
  await run('host', 'MEMBERS_ADD', { campaignId: id, membersIds: names.slice(10) });
  const link = String(await run('host', 'INVITE_BY_LINK_CREATE', { campaignId: id }));
  // The code is the last part of the link's path.
  const inviteCode = link.split('/').at(-1);
  const requests: string[] = [];
  for (const name of names.slice(0, 5)) requests.push(await ask(name, id));

  // Ten calls for one place: user0 to user4 are accepted by the host, user5 to user9 come by the
  // link.
  const results = await Promise.allSettled([
    ...requests.map(request => answer('host', request, true)),
    ...names.slice(5, 10).map(name => run(name, 'INVITE_BY_LINK_JOIN', { inviteCode })),
  ]);
  expect(results.filter(({ status }) => status === 'fulfilled')).toHaveLength(1);
  const members = await getMembers(id);
  expect(members).toHaveLength(10);
  expect(await getListing(id)).toMatchObject({ membersCount: 10 });
  const accepted = names.slice(0, 5).filter(name => members.includes(name)).length;
  const statuses = await getStatuses(id);
  // If an accepted request won, 4 still wait; if the link won, 5 do. An acceptance that fails must
  // leave its request as it was.
  expect(statuses.filter(status => status === 'ASKED')).toHaveLength(5 - accepted);
  // A full campaign is reported in the answer here, not thrown.
  expect(await run('zoe', 'INVITE_BY_LINK_GET', { inviteCode })).toMatchObject({
    error: 'zund/campaignFull',
  });
});
