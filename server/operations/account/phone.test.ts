/*
 * Follows a phone number from its check through confirmation and removal until it is free again,
 * and does the same for a deleted account. Time passes only by `later`, which moves the shared
 * clock and then runs the jobs. The clock is never set back, so a test starts at the time where
 * the one before it stopped.
 */
import { afterAll, expect, test } from 'vitest';
import { generateFirestoreId } from '../../../src/core/ids';
import { DAY } from '../../../src/core/time';
import { openTestPeople } from '../testPeople';
import { claimNumber } from './phoneNumbers';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, clock, run, join, runJobs } = people;

const refusal = (message: string) => expect.objectContaining({ message });
const node = cloud.realtime.get;
const check = (who: string, number: string) => run(who, 'PHONE_NUMBER_CHECK', { number });
/** What the code of a text message does. */
const link = (who: string, phoneNumber: string) => cloud.accounts.update(who, { phoneNumber });
/**
 * The number must be linked to the account first, since the confirmation takes it from there and
 * not from its arguments.
 */
const confirm = async (who: string, number: string) => {
  await link(who, number);
  await run(who, 'PHONE_NUMBER_CONFIRM');
};
/**
 * Each call builds on the clock as it stands, so the days add up: 1, 29 and 1 make 31 in the first
 * test.
 */
const later = async (days: number) => {
  const { now } = clock;
  clock.now = () => now() + days * DAY;
  await runJobs();
};

test('a number has one holder, and is free again 30 days after its removal', async () => {
  const NUMBER = '+15550000001';
  await join('anna', 'ben');
  await expect(check('anna', '555 1')).rejects.toMatchObject({ code: 'invalid-argument' });
  // Anna's account has no number linked yet.
  await expect(run('anna', 'PHONE_NUMBER_CONFIRM')).rejects.toEqual(refusal('zund/notFound'));
  expect(await check('anna', NUMBER)).toBe(true);
  await confirm('anna', NUMBER);
  // Kept to show that a confirmation repeated a day later does not move the time of the first.
  const { mobileConfirmedAt } = (await node('usersPrivate/anna/protected')) as { mobileConfirmedAt: number };
  await later(1);
  await run('anna', 'PHONE_NUMBER_CONFIRM'); // its answer was lost
  expect(await node('usersPrivate/anna/protected')).toMatchObject({
    mobileConfirmed: true,
    mobileConfirmedAt,
  });
  expect(await node('users/anna/protected/mobileConfirmed')).toBe(true);
  expect(await check('anna', NUMBER)).toBe(true);
  // Her own number still passes, but within the waiting time she may not change to another.
  await expect(check('anna', '+15550000002')).rejects.toEqual(refusal('zund/numberRecentUserChange'));
  await expect(check('ben', NUMBER)).rejects.toEqual(refusal('zund/numberInUse'));

  await run('anna', 'PHONE_NUMBER_REMOVE');
  expect(await node('users/anna/protected/mobileConfirmed')).toBeNull();
  expect((await cloud.accounts.get('anna'))?.phoneNumber).toBeUndefined();
  // The removal does not end the wait for her either, not even for the number she just had.
  await expect(check('anna', NUMBER)).rejects.toEqual(refusal('zund/numberRecentUserChange'));
  // Who passes by the first check is stopped by the second, and may then try another number.
  await expect(confirm('ben', NUMBER)).rejects.toEqual(refusal('zund/numberRecentUse'));
  await confirm('ben', '+15550000003');

  await later(29);
  // The removal was 29 days ago, one short of the 30 that are needed.
  await expect(check('ben', NUMBER)).rejects.toEqual(refusal('zund/numberRecentUse'));
  await later(1);
  // What remains is ben's number; the record of the removed one is gone.
  expect(await cloud.query({ from: 'phoneNumbers' })).toHaveLength(1);
  await join('cleo');
  await confirm('cleo', NUMBER);
  // Her own wait is over, so the reason is now that cleo holds the number.
  await expect(check('anna', NUMBER)).rejects.toEqual(refusal('zund/numberInUse'));
});

test('of two people who confirm one number at the same moment one gets it', async () => {
  // Calls the claim directly, with a call made by hand, so that nothing but the claim itself
  // decides between the two.
  const claim = (uid: string) =>
    claimNumber(
      { cloud, uid, now: () => new Date(clock.now()), id: generateFirestoreId, isDev: true },
      '+15550000009',
    );
  const results = await Promise.allSettled([claim('rosa'), claim('sam')]);
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(results).toContainEqual({ status: 'rejected', reason: refusal('zund/numberInUse') });
});

test('a deleted account leaves of its number only what nobody can read, for 30 days', async () => {
  const NUMBER = '+15550000020';
  await join('tom', 'uma');
  await confirm('tom', NUMBER);
  await run('tom', 'USER_DELETE_ACCOUNT');
  await expect(check('uma', NUMBER)).rejects.toEqual(refusal('zund/numberRecentUse'));
  // Searched without the country code, so that the number would be found in a shorter notation
  // too.
  expect(JSON.stringify(await cloud.query({ from: 'phoneNumbers' }))).not.toContain('5550000020');
  // The 30 days count from the deletion, and the number is free once they are full.
  await later(30);
  expect(await check('uma', NUMBER)).toBe(true);
});
