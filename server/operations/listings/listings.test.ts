/*
 * Tests searching, saving and ending listings through the operations that users call. The tests
 * share one set of people and one store and run in order, so each has to leave no listing that a
 * later search would find. Time is moved by replacing the clock's now, and bans, ages and
 * alignments are written straight into the realtime store.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { REMOTE_CONFIG } from '../../../src/core/constants';
import { HOUR, MINUTE } from '../../../src/core/time';
import type { Data } from '../cloud';
import { newRecord } from '../records';
import { setBanned } from '../standing';
import { openTestPeople } from '../testPeople';
import { followHost } from './hostListings';
import { LISTING, openTestListings } from './testListings';

const people = openTestListings();
afterAll(() => people.close());
const { ask, cloud, create, getListing, getRequests, join, list, run, save, settings } = people;

/**
 * Compares the message alone, which carries the error code.
 */
const refusal = (message: string) => expect.objectContaining({ message });
const NOT_ALLOWED = refusal('zund/notAllowed');
/**
 * Gives the names in the order found. Zoe is the usual searcher because she has no legal age on
 * record, so listings of type erp stay hidden from her.
 */
const search = async (filters: object = {}, others: object = {}, uid = 'zoe') =>
  ((await run(uid, 'LFP_SEARCH', { filters, ...others })) as Data[]).map(({ name }) => name);

beforeAll(() => join('ada', 'bob', 'cyd', 'dan', 'zoe'));

// The listings are written directly, which allows exact times and states that saving would not
// give.
test('a search finds by every filter, and in pages of one order', async () => {
  const NOW = Date.now();
  const stored: [name: string, fields: object][] = [
    ['Attic', { rpg: 'Fate', timezoneOffset: 5.75, playerSlots: 2, newPlayers: true }],
    ['Barn', { type: 'chat', language: 'Deutsch', mature: true, playerSlots: 9 }],
    ['Cellar', { type: 'erp', timezoneOffset: -3, ownerAlignmentGe: -50 }],
    ['Draft', { enabled: false }],
    ['Élan vital', { type: 'invite', description: 'A GHOST, 100% silent', ownerAlignmentLc: -50 }],
    ['Forgotten', { _deleted: true }],
  ];
  // What the callback returns is spread last and so wins over the fields in the table.
  const write = (changes: (name: string) => object) =>
    cloud.transaction(async transaction => {
      for (const [i, [name, fields]] of stored.entries()) {
        // Each listing is a millisecond older than the one before it, so newest first is the order
        // of the table. The hosts' ages differ by an hour each.
        const times = { enabledAt: new Date(NOW - i), ownerCreatedAt: new Date(NOW - i * HOUR) };
        const data = { ...LISTING, ...times, name, enabled: true, owner: 'ada' };
        transaction.set(
          `lookingForPlayers/${name}`,
          newRecord({ ...data, newPlayers: false, ...fields, ...changes(name) }),
        );
      }
    });
  // Forgotten is both deleted and disabled, Draft only disabled; neither may turn up in a search.
  await write(name => (name === 'Forgotten' ? { enabled: false } : {}));

  const [A, B, E] = ['Attic', 'Barn', 'Élan vital'];
  // Each case holds filters, the names expected in order, and other arguments. Barn is mature and
  // still found with mature null, so null sets no condition. Three slots leave out Attic, which
  // offers 2. The search '1_0%' finds nothing although a description contains '100%', so neither
  // sign works as a wildcard. Skipping 1 of Attic, Barn and Élan vital with a limit of 1 leaves
  // Barn.
  const cases: [filters: object, names: unknown[], others?: object][] = [
    [{}, [A, B, E]],
    [{ types: ['rpg', 'erp', 'invite'], language: [], rpg: [], timezoneOffset: [] }, [A, E]],
    [{ types: [] }, []],
    [{ language: ['Deutsch', 'Français'] }, [B]],
    [{ rpg: ['Fate'] }, [A]],
    [{ timezoneOffset: [5.75, 1] }, [A]],
    [{ newPlayers: true }, [A]],
    [{ newPlayers: false, mature: null }, [B, E]],
    [{ mature: false }, [A, E]],
    [{ playerSlots: 3 }, [B, E]],
    [{ ownerAlignmentGe: -33, ownerAlignmentLc: -33 }, [A, B]],
    // The server itself is younger.
    [{ ownerCreatedAt: NOW - 30 * 24 * HOUR }, [A, B, E]],
    [{}, [E], { search: ' élan ghost ' }],
    [{}, [E], { search: 'elan' }],
    [{}, [], { search: '1_0%' }],
    [{}, [B], { skip: 1, limit: 1 }],
  ];
  for (const [filters, names, others] of cases) {
    // The filters stand on both sides so that a failure shows which case it was.
    expect([filters, others, await search(filters, others)]).toEqual([filters, others, names]);
  }
  // Attic has index 0, so its time is exactly NOW, and it arrives as a number instead of a date.
  const [first] = (await run('zoe', 'LFP_SEARCH', {})) as Data[];
  expect(first).toMatchObject({ key: 'Attic', enabledAt: NOW });

  // With a legal age on record, dan finds the erp listing that zoe's searches left out.
  await cloud.realtime.update({ 'users/dan/protected/legalAge': true });
  expect(await search({ types: ['erp'] }, {}, 'dan')).toEqual(['Cellar']);
  // Turns the six listings off, since the store is shared with the tests below.
  await write(() => ({ enabled: false }));
  expect(await search()).toEqual([]);
});

// Needs a server of its own: its clock moves by 90 days, and the age of the server itself counts.
test('hosts are old enough once the server is older than the age that is asked for', async () => {
  const old = openTestPeople();
  // The original is kept in a variable because its replacement calls it; calling old.clock.now
  // there would never end.
  const { now } = old.clock;
  await old.join('anna');
  old.clock.now = () => now() + 90 * 24 * HOUR;
  await old.join('ben');
  // Both campaigns are listed after the clock has moved, so only the age of the hosts sets them
  // apart.
  for (const host of ['anna', 'ben']) {
    await old.run(host, 'CAMPAIGN_CREATE', { campaign: { name: host } });
    const [campaign] = await old.cloud.query({ from: 'campaigns', where: [['name', '==', host]] });
    await old.run(host, 'LFP_UPDATE', { lfpId: campaign?.id, lfp: { ...LISTING, enabled: true } });
  }
  // Sixty days back lies between anna, who joined ninety days ago, and ben, who has just joined.
  const ownerCreatedAt = old.clock.now() - 60 * 24 * HOUR;
  expect(await old.run('ben', 'LFP_SEARCH', { filters: { ownerCreatedAt } })).toMatchObject([
    { name: 'anna' },
  ]);
  await old.close();
});

test('a campaign is drafted, listed, unlisted and listed again after a wait', async () => {
  const id = await create('ada', 'Attic');
  await save('ada', id, false, { timezone: '(UTC) Dublin, Lisbon', timezoneOffset: 1 });
  expect(await getListing(id)).toMatchObject({ enabled: false, name: 'Attic', timezoneOffset: 1 });
  // A draft that was never listed has no enabledAt at all.
  expect(Object.keys(await getListing(id))).not.toContain('enabledAt');
  expect(await search()).toEqual([]);

  await save('ada', id, true);
  const listed = await getListing(id);
  // The draft's offset of 1 has given way to null: a save does not keep the earlier time zone.
  expect(listed).toMatchObject({
    ...LISTING,
    ...{ owner: 'ada', name: 'Attic', membersCount: 1, timezoneOffset: null },
    ...{ enabledAt: expect.any(Date), ownerCreatedAt: expect.any(Date), ownerAlignmentGe: 0 },
  });
  // Changing a listing while it is listed must not renew enabledAt, or each save would move it to
  // the top of the search.
  await save('ada', id, true, { playerSlots: 9 });
  expect((await getListing(id)).enabledAt).toEqual(listed.enabledAt);

  await save('ada', id, false, { playerSlots: 9 });
  const { disabledAt, enabledAt } = await getListing(id);
  // Unlisting with the same content adds disabledAt and keeps enabledAt.
  expect([disabledAt, enabledAt]).toEqual([expect.any(Date), listed.enabledAt]);
  // Pressed again after a lost answer.
  await save('ada', id, false, { playerSlots: 9 });
  expect(await getListing(id)).toMatchObject({ disabledAt, enabledAt });
  // What is written from now on is not for those who have seen the listing.
  await save('ada', id, false, { description: 'Secret' });
  expect(await getListing(id)).toMatchObject({ disabledAt, description: 'Secret' });
  // New content on an unlisted listing drops enabledAt, while disabledAt stays and goes on
  // counting for the wait.
  expect(Object.keys(await getListing(id))).not.toContain('enabledAt');

  await expect(save('ada', id, true)).rejects.toEqual(refusal('zund/lfpDisabledRecently'));
  const { now } = people.clock;
  // A second past two minutes, which is enough for the wait to be over.
  people.clock.now = () => now() + 2 * MINUTE + 1000;
  await save('ada', id, true);
  expect(await search()).toEqual(['Attic']);
  people.clock.now = now;
  // Later tests expect empty searches, which Attic would spoil.
  await run('ada', 'CAMPAIGN_DELETE', { campaignId: id });
});

test('who may not list, and what is no listing', async () => {
  const id = await create('bob', 'Barn');
  await run('bob', 'MEMBERS_ADD', { campaignId: id, membersIds: ['cyd'] });
  // Cyd is a member but not the host, dan is neither, and the last campaign does not exist.
  for (const [uid, lfpId] of [
    ['cyd', id],
    ['dan', id],
    ['bob', 'unknown'],
  ] as const)
    await expect(save(uid, lfpId, true)).rejects.toEqual(NOT_ALLOWED);
  // Bob has no legal age on record, so even a draft of type erp is refused.
  await expect(save('bob', id, false, { type: 'erp' })).rejects.toEqual(NOT_ALLOWED);
  // The name toString is one that plain objects inherit, so a careless lookup among the types
  // would accept it. The slots 0 and 10 lie just outside the range of 1 to 9.
  for (const wrong of [
    { type: 'toString' },
    { description: ' ' },
    { description: 'x'.repeat(4097) },
    { language: null },
    { playerSlots: 10 },
    { playerSlots: 0 },
    { enabled: null },
  ]) {
    // The second argument names the wrong value when the expectation fails.
    await expect(save('bob', id, true, wrong), JSON.stringify(wrong)).rejects.toMatchObject({
      code: 'invalid-argument',
    });
  }

  settings.setRemoteValue(REMOTE_CONFIG.REQUIRE_PHONE_TO_ENABLE_LFP, 'true');
  await expect(save('bob', id, true)).rejects.toEqual(NOT_ALLOWED);
  settings.setRemoteValue(REMOTE_CONFIG.REQUIRE_PHONE_TO_ENABLE_LFP, undefined);
  const ban = 'usersPrivate/bob/protected/banLFPUntil';
  await cloud.realtime.update({ [ban]: Date.now() + HOUR });
  await expect(save('bob', id, true)).rejects.toEqual(refusal('zund/bannedFromLFP'));
  // The ban forbids listing, not saving a draft.
  await save('bob', id, false);
  await cloud.realtime.update({ [ban]: null });

  // Two devices at once, for the second place of two.
  await save('bob', id, true);
  // Barn already holds one of bob's two places, so Coop and Den compete for the other.
  const others = [await create('bob', 'Coop'), await create('bob', 'Den')];
  const results = await Promise.allSettled(others.map(other => save('bob', other, true)));
  // Sorted, because either of the two may win.
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(results.find(({ status }) => status === 'rejected')).toMatchObject({
    reason: { message: 'zund/maxLimitReached' },
  });

  await setBanned(cloud, 'bob', true);
  expect(await search()).toEqual([]);
  // Lifting the ban must not list them again: the next test ends with an empty search.
  await setBanned(cloud, 'bob', false);
});

test('a listing follows its campaign and its host', async () => {
  const id = await list('cyd', 'Dock');
  const asked = await ask('dan', id);
  await run('cyd', 'CAMPAIGN_UPDATE', { campaignId: id, campaign: { name: 'Pier' } });
  // Cyd alone makes 1, two more make 3, and bob's leaving makes 2, the count expected below.
  await run('cyd', 'MEMBERS_ADD', { campaignId: id, membersIds: ['ada', 'bob'] });
  await run('bob', 'MEMBER_LEAVE', { campaignId: id });
  await cloud.realtime.update({ 'users/cyd/protected/alignment': { lc: 5, ge: -7 } });
  // The alignment was written past the operations, so the listing learns of it only through this
  // call.
  await followHost(cloud, 'cyd');
  expect(await getListing(id)).toMatchObject({
    ...{ name: 'Pier', membersCount: 2, enabled: true },
    ...{ ownerAlignmentLc: 5, ownerAlignmentGe: -7 },
  });

  await run('cyd', 'CAMPAIGN_DELETE', { campaignId: id });
  expect(await getListing(id)).toMatchObject({ enabled: false, _deleted: true });
  // The request has ended but is not done, so dan can still acknowledge it.
  expect(await getRequests(id)).toMatchObject([{ id: asked, status: 'UNLISTED', done: false }]);
  expect(await search()).toEqual([]);
  await run('dan', 'LFP_ACK_ASK_TO_JOIN', { atjId: asked });
});
