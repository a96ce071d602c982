import { expect, test } from 'vitest';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign } from './harness/campaign';
import { runAdmin } from './harness/server.mjs';

const world = await startWorld();
const anna = await createAccount(world, 'anna');
const ben = await createAccount(world, 'ben');
await createCampaign(world, 'The Sunken Crown', anna, ben);

const admin = async (...args: string[]) => (await runAdmin([...args, '--data', world.dataFolder])).join('\n');
const button = ({ page }: User, name: string) => page.getByRole('button', { name, exact: true }).last();
const press = (user: User, name: string) => button(user, name).click();
const sees = ({ page }: User, text: string | RegExp) => page.getByText(text).last().waitFor();
const choose = ({ page }: User, text: string) => page.getByText(text, { exact: true }).last().click();

/** Of the settings, by the navigation that development builds hand out. */
const openSettings = ({ page }: User, screen: string) =>
  page.evaluate(name => {
    const { zundNavigation } = globalThis as unknown as {
      zundNavigation: { current: { navigate(route: string, params: object): void } };
    };
    zundNavigation.current.navigate('SETTINGS_STACK', { screen: name });
  }, screen);

const join = async (name: string, options = {}, device = name) => {
  const user = await world.join(device, options);
  await signIn(user, name);
  return user;
};

test('a report reaches the host, and what the host decides both people', async () => {
  const reporter = await join('anna');
  const author = await join('ben', { viewport: DESKTOP, colorScheme: 'dark' });
  await reporter.open(`/userPopup?userId=${ben}`);
  await sees(reporter, 'PHONE VERIFICATION');
  await sees(reporter, 'Online');
  await reporter.photograph('profile');
  await press(reporter, 'REPORT');
  await press(reporter, 'CONTINUE');
  // Where the next question stands.
  await reporter.page.getByRole('heading').and(reporter.page.locator(':focus')).waitFor();
  expect(await button(reporter, 'CONTINUE').isDisabled()).toBe(true);
  await choose(reporter, 'User Name');
  await press(reporter, 'CONTINUE');
  await choose(reporter, 'Spam or Misinformation');
  await press(reporter, 'CONTINUE');
  await choose(reporter, 'Impersonating another person or being part of a group');
  await reporter.photograph('report');
  // Another reason has no details: none may stay behind.
  await press(reporter, 'BACK');
  await choose(reporter, 'Illegal Activity and Advertisement');
  await press(reporter, 'CONTINUE');
  await press(reporter, 'SEND REPORT');
  await sees(reporter, 'Report sent! Thanks for your report!');
  await sees(reporter, 'PHONE VERIFICATION');

  const [report = ''] = /report-\w+/.exec(await admin('reports')) ?? [];
  expect(await admin('reports', report)).toMatch(/reason +Illegal Activity and Advertisement\n/);
  await admin('warn', report, 'No', 'trade', 'here.', '--yes');
  await openSettings(author, 'MODERATION_WARNINGS');
  await sees(author, 'No trade here.');
  await author.photograph('warnings');
  await press(author, 'MARK AS READ');
  await button(author, 'MARK AS READ').waitFor({ state: 'detached' });

  await choose(reporter, 'USER ALIGNMENT');
  // As soon as the server has brought the points to the profile.
  await sees(
    reporter,
    'You can be anything while role-playing, but you must do your best to be a Lawful Good user!',
  );
  await reporter.photograph('alignment');
  expect([...reporter.errors, ...author.errors]).toEqual([]);
  await Promise.all([reporter.close(), author.close()]);
}, 240_000);

test('a block holds on both sides and all devices until it is lifted in the list', async () => {
  const [blocker, phone, blocked] = await Promise.all([
    join('anna', { viewport: DESKTOP }),
    join('anna', { colorScheme: 'dark' }, 'anna-phone'),
    join('ben'),
  ]);
  await blocked.open(`/userPopup?userId=${anna}`);
  await sees(blocked, 'Online');
  await blocker.open(`/userPopup?userId=${ben}`);
  await press(blocker, 'BLOCK');
  await sees(blocker, 'Block ben?');
  await press(blocker, 'Block');
  await sees(blocker, 'BLOCKED');
  await sees(blocked, 'BLOCKED YOU');
  expect(await button(blocked, 'MESSAGE').isDisabled()).toBe(true);
  await blocker.photograph('blocked');
  await blocked.page.reload();
  await sees(blocked, 'BLOCKED YOU');
  expect(await blocked.page.getByText('Online', { exact: true }).count()).toBe(0);

  await blocker.goOffline();
  await press(blocker, 'UNBLOCK');
  await press(blocker, 'Unblock');
  await sees(blocker, 'There is no connection to Zund.');
  await sees(blocker, 'BLOCKED');
  await blocker.goOnline();

  await openSettings(phone, 'BLOCKED_USERS_LIST');
  await sees(phone, /^Today at/);
  await phone.photograph('blocked-users');
  await press(phone, 'UNBLOCK');
  await press(phone, 'Unblock');
  await sees(phone, 'Nobody is blocked');
  for (const { page } of [blocker, blocked]) await page.getByText(/^BLOCKED/).waitFor({ state: 'detached' });
  await press(blocked, 'MESSAGE');
  await blocked.page.waitForURL(`**/contact/${anna}`);
  expect([...blocker.errors, ...phone.errors, ...blocked.errors]).toEqual([]);
  await Promise.all([blocker, phone, blocked].map(user => user.close()));
}, 480_000);

test('supporters and news show what there is', async () => {
  await admin('supporter', 'ben', 'd20');
  const reader = await join('anna', { colorScheme: 'dark' });
  await openSettings(reader, 'WARRIORS_LIST');
  await sees(reader, 'Fireball');
  await reader.photograph('supporters');
  await openSettings(reader, 'WHATS_NEW');
  await sees(reader, 'A Sheet Feature and Bug fixes');
  await reader.photograph('news');
  expect(reader.errors).toEqual([]);
}, 240_000);
