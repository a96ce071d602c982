/*
 * Sends feedback as strangers and as account holders, and looks at what gets stored, refused and
 * removed. The steps build on each other: messages stored early count toward the hourly limit
 * later, and the last step checks which of them outlive a deleted account.
 */
import { afterAll, expect, test } from 'vitest';
import { HOUR } from '../../../src/core/time';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, clock, run, join } = people;

const read = async () => (await cloud.query({ from: 'feedbacks' })).map(({ data }) => data);
const send = (who: string, changes: object = {}) =>
  run(who, 'sendFeedback', {
    email: 'Vera@Example.org',
    text: 'Help',
    context: 'AUTH',
    systemInfo: {},
    ...changes,
  });

test('anybody may write, in a sound size and number, and takes it along when they go', async () => {
  await join('vera', 'will');
  // Null and nested values are dropped, and the long brand is cut to 300 characters.
  const systemInfo = {
    platform: 'web',
    isTablet: false,
    apiLevel: null,
    nested: { a: 1 },
    brand: 'x'.repeat(999),
  };
  await send('', { systemInfo });
  expect(await read()).toEqual([
    expect.objectContaining({
      userId: '',
      text: 'Help',
      systemInfo: { platform: 'web', isTablet: false, brand: 'x'.repeat(300) },
    }),
  ]);
  await expect(send('', { text: '' })).rejects.toMatchObject({ code: 'invalid-argument' });
  await expect(send('', { text: 'x'.repeat(4097) })).rejects.toMatchObject({ code: 'invalid-argument' });

  // Longer than what can be typed in the form, which begins with the account's own.
  const email = `${'x'.repeat(60)}@example.org`;
  const many = async (who: string, count: number) => {
    for (let i = 0; i < count; i++) await send(who, { email, campaign: 'c1' });
  };
  await many('vera', 10);
  await expect(send('vera')).rejects.toMatchObject({ message: 'zund/maxLimitReached' });
  await many('will', 1);
  const { now } = clock;
  // The old function is kept aside, or this one would call itself. An hour on, the ten messages no
  // longer count.
  clock.now = () => now() + HOUR;
  await many('vera', 1);

  await run('vera', 'USER_DELETE_ACCOUNT');
  // The stranger's message goes too, as it was written with the address of Vera's account.
  expect((await read()).map(({ userId }) => userId)).toEqual(['will']);
});
