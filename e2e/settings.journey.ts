import { expect, test } from 'vitest';
import { DESKTOP, startWorld, type User } from './harness';
import { closeNews, createAccount, signIn } from './harness/account';
import { withHost } from './harness/campaign';
import { getField } from './harness/field';

const world = await startWorld();

const controls = ({ page }: Pick<User, 'page'>) => ({
  button: (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last(),
  toggle: (name: string) => page.getByRole('switch', { name }),
  option: (name: string) => page.getByRole('radio', { name }),
  fill: (name: string, text: string) => getField(page, name).fill(text),
  says: (text: string) => page.getByText(text).last().waitFor(),
});
const isOn = (locator: ReturnType<ReturnType<typeof controls>['toggle']>) =>
  locator.getAttribute('aria-checked');

test('settings take effect at once, on every device, and go back when they are refused', async () => {
  const uid = await createAccount(world, 'olga');
  const olga = await world.join('olga');
  await signIn(olga, 'olga');
  await olga.open('/settings');
  const other = controls({ page: await olga.newTab('/settings') });
  const { button, toggle, option, says } = controls(olga);
  const pushes = 'Show Notifications';
  await expect.poll(() => isOn(toggle(pushes))).toBe('true');
  await toggle(pushes).click();
  await option('Campaign Members').click();
  await expect.poll(() => isOn(other.toggle(pushes))).toBe('false');
  await expect.poll(() => isOn(other.option('Campaign Members'))).toBe('true');

  await button(/^Language/).click();
  expect(await option('Deutsch').getAttribute('lang')).toBe('de');
  await option('Deutsch').click();
  await says('Einstellungen');
  await other.says('Einstellungen');
  await other.button(/^Sprache/).click();
  await other.option('English').click();
  await says('Show Notifications');

  await option('Dark Theme').click();
  await olga.photograph('dark');
  const next = await olga.newTab('/settings');
  // What the browser shows before the app draws must not flash.
  expect(await next.locator('meta[name=color-scheme]').getAttribute('content')).toBe('dark');
  await next.close();
  await olga.goOffline();
  await toggle(pushes).click();
  await says('There is no connection to Zund.');
  await expect.poll(() => isOn(toggle(pushes))).toBe('false');
  await olga.goOnline();
  const node = (path: string) => withHost(world, ({ cloud }) => cloud.realtime.get(path));
  expect(await node(`users/${uid}/privacy`)).toEqual({ privateMessages: 'sameCampaigns' });
  expect(await node(`usersNotif/${uid}/notif/p`)).toBe(false);
});

test('a user edits the profile, says their age, takes a new password and writes to the host', async () => {
  const uid = await createAccount(world, 'ben');
  const ben = await world.join('ben', { viewport: DESKTOP });
  await signIn(ben, 'ben');
  await ben.open('/settings');
  const { button, fill, says } = controls(ben);
  // The screen opens before the service has said who is signed in, and how.
  await button('Change Password').waitFor();
  await button(/^Legal Age/).click();
  await button("I'M OVER 18 YEARS OLD").click();
  await says('Legal Age Confirmed');
  await expect.poll(() => button(/^Legal Age/).count()).toBe(0);

  await button('Edit Profile').click();
  await fill('Nickname', 'Benjamin');
  await ben.photograph('profile');
  await button('SAVE').click();
  await says('Profile Updated');
  await says('Benjamin');

  await button('Change Password').click();
  await fill('Current Password', 'wrong one');
  await fill('New Password', 'short');
  await fill('Confirm New Password', 'quite another');
  await button('CHANGE PASSWORD').click();
  await says('Passwords do not match');
  await fill('New Password', 'quite another');
  await button('CHANGE PASSWORD').click();
  await says('Wrong password');
  await fill('Current Password', 'long enough');
  await button('CHANGE PASSWORD').click();
  await says('Password changed');

  await button('Contact Us').click();
  await button('SEND').waitFor();
  await ben.page.reload();
  await button('SEND').click();
  await says('Required');
  await fill('Message', 'The dice are unkind');
  await button('Back').click();
  await button('Discard').click();
  await button('Contact Us').click();
  await fill('Message', 'The dice are too kind');
  await button('SEND').click();
  await says('Message sent!');
  const sent = await withHost(world, ({ cloud }) => cloud.query({ from: 'feedbacks' }));
  expect(sent.map(({ data }) => data)).toEqual([
    expect.objectContaining({
      userId: uid,
      email: 'ben@example.org',
      text: 'The dice are too kind',
      context: 'APP_SETTINGS',
      systemInfo: expect.objectContaining({ platform: 'web', usedMemory: expect.any(Number) }),
    }),
  ]);
});

test('who came with Google makes a password of their own, and leaves for good', async () => {
  const gina = await world.join('gina', { viewport: DESKTOP });
  const { button, fill, says } = controls(gina);
  await gina.open('/');
  await button('Google').click();
  // No other journey here may have an account with her address: it would be entered instead.
  await button('Anna').click();
  await fill('Nickname', 'Gina');
  await fill('Username', 'gina');
  await gina.page.getByRole('checkbox').click();
  await button('CONFIRM').click();
  await closeNews(gina);
  await gina.page.waitForURL('**/welcome');

  // A reload could come before the server knows that the news was seen, and would open it again.
  await button('SETTINGS').click();
  await says('ACCOUNT SETTINGS');
  expect(await button('Change Password').count()).toBe(0);
  await button('Edit Profile').click();
  await fill('New Password', 'mine alone');
  await fill('Confirm New Password', 'mine alone');
  await gina.photograph('password');
  await button('SAVE').click();
  await button('Anna').click();
  await says('Profile Updated');
  await button('Change Password').waitFor();

  await button('Edit Profile').click();
  await button('DELETE ACCOUNT').click();
  await button('I WANT TO DELETE MY ACCOUNT').click();
  await gina.photograph('deletion');
  await button('Delete').click();
  await says('Account Deleted');
  await button('LOGIN').waitFor();
  // What was under way when the account ended is refused.
  expect(gina.errors.filter(error => !/status of 40[013]/.test(error))).toEqual([]);
});
