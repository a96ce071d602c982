/*
 * Checks the account operations from outside: a test brings in its people, sends calls by name
 * through `run`, and then reads the nodes and records that are left. The tests share one `people`
 * and so one store, which is why they use user ids of their own. What a test leaves stays for
 * those after it, so one that compares a whole node, as the test of blocks does, depends on what
 * ran before.
 */
import { afterAll, expect, test } from 'vitest';
import { DAY } from '../../../src/core/time';
import { type Data, erase } from '../cloud';
import { testPicture } from '../pictures/testPicture';
import { changes } from '../records';
import { setSupporter } from '../standing';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, run, join, signUp, setUp } = people;
const node = cloud.realtime.get;

/**
 * Matches on the message alone; the code of the refusal may differ without failing a test.
 */
const refusal = (message: string) => expect.objectContaining({ message });
const PICTURE = testPicture();

test('a new account gets a profile, and is let in when its address is proven', async () => {
  signUp('mia', false);
  const set = (changes: object) => setUp('mia', changes);
  // The terms are asked before the fields. Both refusals come before a name is claimed, so mia can
  // still take hers below.
  await expect(set({ terms: false })).rejects.toEqual(refusal('zund/acceptTerms'));
  await expect(set({ username: '  ' })).rejects.toEqual(refusal('zund/missingFields'));
  await set({ username: 'Mia', avatarUrl: PICTURE, locale: 'pt' });
  await expect(run('mia', 'USER_CHECK_EMAIL_VERIFICATION')).rejects.toEqual(refusal('zund/emailNotVerified'));
  // A profile alone does not open the calls for users; the proven address does.
  await expect(run('mia', 'USER_UPDATE', { name: 'M' })).rejects.toEqual(refusal('zund/notAllowed'));
  // Kept to show that the second form leaves the picture, the code and the time of creation as
  // they were.
  const before = (await node('users/mia')) as Data;

  signUp('mia', true);
  expect(await run('mia', 'USER_CHECK_EMAIL_VERIFICATION')).toBe(true);
  // The form is sent again when a later step has failed; the user name stays the first.
  await set({ username: 'other', name: 'Mia M' });
  // The second form asked for "other" and changed nothing here but the locale, from "pt" to "en".
  // The name is stored twice: in lower case, and as it was typed.
  expect(await node('usersPrivate/mia')).toEqual({
    username: 'mia',
    usernameDisplay: 'Mia',
    locale: 'en',
    version: '1.0.0',
    protected: { confirmedEmail: true },
  });
  expect(await node('users/mia')).toEqual({ ...before, name: 'Mia M' });
  expect(before.protected).toEqual({
    code: expect.stringMatching(/^[A-Z0-9]{8}$/),
    createdAt: expect.any(Number),
  });
  // The picture that was sent is stored as a file in the user's own folder, and the profile holds
  // only the link to it.
  expect(before.avatarUrl).toMatch(/\/o\/avatars%2Fusers%2Fmia%2F\w+\.jpg\?alt=media&token=/);
});

test('who gives up before the address is proven leaves the name to others', async () => {
  signUp('tpyo', false);
  await setUp('tpyo', { username: 'Typo' });
  // The sign-up is undone but the account stays, so the same user can send the form again further
  // down.
  await run('tpyo', 'USER_QUIT_SIGN_UP');
  expect(await node('usersPrivate/tpyo/username')).toBeNull();
  signUp('typo');
  await setUp('typo', { username: 'Typo' });
  // Too late: this one is in.
  await run('typo', 'USER_QUIT_SIGN_UP');
  expect(await node('usersPrivate/typo/username')).toBe('typo');
  // The name that tpyo gave up now has another holder, and the earlier claim gives no right to it.
  await expect(setUp('tpyo', { username: 'Typo' })).rejects.toEqual(refusal('zund/usernameTaken'));
  await setUp('tpyo', { username: 'Typo2' });
  // The code goes in where a user name is expected, without any sign before it. Its owner is found
  // although the address was never proven.
  const username = String(await node('users/tpyo/protected/code'));
  expect(await run('typo', 'USER_FIND_BY_USERNAME', { username })).toMatchObject({ key: 'tpyo' });
});

test('of two people who want one name at the same moment one gets it', async () => {
  signUp('rival1');
  signUp('rival2');
  // Neither call waits for the other, and `allSettled` keeps both outcomes, where `all` would
  // throw at the refusal. The names differ only in case, which makes them the same name.
  const results = await Promise.allSettled([
    setUp('rival1', { username: 'Dragon' }),
    setUp('rival2', { username: 'dragon' }),
  ]);
  // Either of the two may win, so the outcomes are sorted before they are compared.
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(results).toContainEqual({ status: 'rejected', reason: refusal('zund/usernameTaken') });
});

test('a profile changes only in what is sent, and shows only pictures that lie here', async () => {
  await join('nora');
  const update = (args: object) => run('nora', 'USER_UPDATE', args);
  await update({ name: 'Nora', avatarUrl: PICTURE });
  const { avatarUrl } = (await node('users/nora')) as Data;
  // A profile form sends back the link it was given. The user's own stored link is accepted and
  // stays the same.
  await update({ name: 'Nora N', avatarUrl });
  // Name and picture are not sent, and must both outlast this call.
  await update({ privateMessages: 'sameCampaigns' });
  expect(await node('users/nora')).toMatchObject({
    name: 'Nora N',
    avatarUrl,
    privacy: { privateMessages: 'sameCampaigns' },
  });
  // A link to another host would let that host see who looks at the profile.
  await expect(update({ name: 'Nora', avatarUrl: 'https://example.org/spy.jpg' })).rejects.toMatchObject({
    code: 'invalid-argument',
  });
  await expect(update({ name: 'N'.repeat(21) })).rejects.toMatchObject({ code: 'invalid-argument' });
  await expect(update({ privateMessages: 'nobody' })).rejects.toMatchObject({ code: 'invalid-argument' });
  // Null takes the picture away, while a missing field, as in the call for `privateMessages`,
  // leaves it.
  await update({ name: 'Nora', avatarUrl: null });
  expect(await node('users/nora/avatarUrl')).toBeNull();
});

test('a supporter is listed as they wish, and others not at all', async () => {
  await join('vic');
  const update = (args: object) => run('vic', 'USER_PATREON_UPDATE', args);
  // The entry in the public list, and the flag on the profile. Both are null when nothing is
  // stored.
  const getShown = async () => [await node('patronsObj/vic'), await node('users/vic/protected/hideSword')];
  await expect(update({ n: 'Sir Vic' })).rejects.toEqual(refusal('zund/notAllowed'));
  await setSupporter(cloud, 'vic', 2000);
  // No name has been chosen for the list yet, so the entry follows the name of the profile.
  await run('vic', 'USER_UPDATE', { name: 'Victor' });
  expect(await getShown()).toEqual([{ n: 'Victor', t: 2000 }, null]);

  await update({ n: 'Sir Vic', hs: true });
  expect(await getShown()).toEqual([{ n: 'Sir Vic', t: 2000 }, true]);
  await update({ h: true, hs: false });
  // A flag that is switched off is removed, not stored as false.
  expect(await getShown()).toEqual([null, null]);
  // A new profile name must not bring back an entry that its owner has hidden.
  await run('vic', 'USER_UPDATE', { name: 'Vic' });
  expect(await getShown()).toEqual([null, null]);
  await update({ n: '', h: false });
  // The name given to the profile while the entry was hidden is the one that shows now.
  expect(await getShown()).toEqual([{ n: 'Vic', t: 2000 }, null]);
  await expect(update({ n: 'x'.repeat(26) })).rejects.toMatchObject({ code: 'invalid-argument' });
});

test('switches and the badge lie where pushes look for them', async () => {
  await join('otto');
  await run('otto', 'USER_NOTIF_UPDATE', { p: false });
  await run('otto', 'USER_NOTIF_UPDATE', { c: true });
  await run('otto', 'USER_SET_BADGE_COUNT', { badgeCount: 0 });
  // The three calls write beside each other without wiping what was there, and false and 0 are
  // kept as values.
  expect(await node('usersNotif/otto/notif')).toEqual({ p: false, c: true, b: 0 });
  // A number sent as text is refused, not converted.
  await expect(run('otto', 'USER_SET_BADGE_COUNT', { badgeCount: '3' })).rejects.toMatchObject({
    code: 'invalid-argument',
  });
});

test('a block stands with both users, and leaves nothing behind', async () => {
  await join('pia', 'quinn');
  const block = (from: string, userId: string, on: boolean) => run(from, 'USER_BLOCK', { userId, block: on });
  const flags = async (of: string, other: string) =>
    (await cloud.get(`users/${of}/contacts/${other}`))?.protected;
  const at = expect.any(Date);

  await block('pia', 'quinn', true);
  const first = await cloud.get('users/pia/contacts/quinn');
  await block('pia', 'quinn', true);
  // The records are compared with their times, so this fails if the repeated call writes anything
  // at all.
  expect(await cloud.get('users/pia/contacts/quinn')).toEqual(first);
  await block('quinn', 'pia', true);
  // One record carries both directions: pia's own block, and the one that quinn has set on her.
  expect(await flags('pia', 'quinn')).toEqual({ blocked: at, blockedMe: at });
  expect(await run('quinn', 'USER_FIND_BY_USERNAME', { username: 'pia' })).toBeNull();

  // What the access rules ask comes back when it was lost.
  await cloud.realtime.update({ usersBlocks: null });
  await people.runJobs();
  // The sweep rebuilds the nodes from the contact records. It goes through the contacts of all
  // users, so a block left by an earlier test would show up here.
  expect(await node('usersBlocks')).toEqual({ pia: { quinn: true }, quinn: { pia: true } });

  // Only pia's block is lifted. Her `blocked` and quinn's `blockedMe` go, while the pair that
  // belongs to quinn's block stays.
  await block('pia', 'quinn', false);
  expect(await node('usersBlocks')).toEqual({ quinn: { pia: true } });
  expect([await flags('pia', 'quinn'), await flags('quinn', 'pia')]).toEqual([
    { blockedMe: at },
    { blocked: at },
  ]);
  expect(first).toMatchObject({ _deleted: false, _savedAt: at, _createdAt: at });
  await expect(block('pia', 'pia', true)).rejects.toEqual(refusal('zund/sameUser'));
  // Only setting a block asks whether the other user exists; lifting one does not.
  await expect(block('pia', 'nobody', true)).rejects.toEqual(refusal('zund/notFound'));
  // The id becomes part of a path, where a slash would lead to another place.
  await expect(block('pia', 'a/b', true)).rejects.toMatchObject({ code: 'invalid-argument' });
});

test('a user is found by the exact name or the public code, unless banned', async () => {
  await join('rosa', 'sam');
  const find = (username: string) => run('rosa', 'USER_FIND_BY_USERNAME', { username });
  // Spaces around the name and its case do not count.
  expect(await find(' SAM')).toMatchObject({ key: 'sam', name: 'sam' });
  // The beginning of a name finds nobody, and a text with slashes gives nothing instead of an
  // error.
  expect([await find('sa'), await find(''), await find('x/../y')]).toEqual([null, null, null]);
  const code = String(await node('users/sam/protected/code'));
  expect(await find(`#${code}`)).toMatchObject({ key: 'sam' });
  // Nobody passes for another by a name that looks like their code.
  signUp('sly');
  await setUp('sly', { username: code });
  // Sly's user name and sam's code are now the same text, and the code wins, even in lower case.
  expect(await find(` ${code.toLowerCase()} `)).toMatchObject({ key: 'sam' });

  // A name that was taken before codes stood beside names.
  const [own] = await cloud.query({ from: 'usernames', where: [['userId', '==', 'sam']] });
  // Takes the code off the name's record only. The profile still has it, and the sweep copies it
  // from there.
  await cloud.transaction(async transaction => transaction.update(own?.path ?? '', changes({ code: erase })));
  expect(await find(`#${code}`)).toBeNull();
  // The sweep for codes is due every 30 days, so the jobs must run that far ahead.
  await people.runJobs(30 * DAY);
  expect(await find(`#${code}`)).toMatchObject({ key: 'sam' });

  await cloud.realtime.update({ 'users/sam/protected/banned': true });
  expect(await find('sam')).toBeNull();
  // A ban works both ways: sam is not found, and may not search either.
  await expect(run('sam', 'USER_FIND_BY_USERNAME', { username: 'rosa' })).rejects.toEqual(
    refusal('zund/notAllowed'),
  );
});

test('a deleted account leaves its profile, and a repeated deletion succeeds', async () => {
  await join('tom', 'uma');
  await run('tom', 'USER_BLOCK', { userId: 'uma', block: true });
  // Nodes that the operations here do not write themselves, set by hand to show that the deletion
  // takes them too.
  await cloud.realtime.update({ 'usersPrivate/tom/tokens/t1': true, 'usersStatus/tom/o': true });
  await run('tom', 'USER_DELETE_ACCOUNT');
  // The answer to the first call may have been lost, so the second must pass although the account
  // is already gone.
  await run('tom', 'USER_DELETE_ACCOUNT');
  expect(await node('users/tom')).toMatchObject({ name: 'tom', deleted: true });
  expect([
    await node('usersPrivate/tom'),
    await node('usersNotif/tom'),
    await node('usersStatus/tom'),
  ]).toEqual([null, null, null]);
  expect(await cloud.query({ from: 'users/tom/contacts' })).toEqual([]);
  expect(await cloud.accounts.get('tom')).toBeUndefined();
  signUp('tom2');
  await setUp('tom2', { username: 'Tom' });
  // The name is free again and leads to its new holder. Tom's block of uma was tied to his id, so
  // it does not touch tom2.
  expect(await run('uma', 'USER_FIND_BY_USERNAME', { username: 'tom' })).toMatchObject({ key: 'tom2' });
});
