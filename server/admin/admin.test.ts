import { existsSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { openHostData } from '../hostData';
import { openTestPeople } from '../operations/testPeople';
import { runAdmin } from './run';

const people = openTestPeople();
const { cloud, folder } = people;
afterAll(() => people.close());
const admin = async (...args: string[]) => (await runAdmin([...args, '--data', folder])).join('\n');

test('the host marks users beside a running server, by whatever name is known', async () => {
  await people.join('anna', 'ben');
  people.signUp('new', false);
  expect(await admin('ban', 'anna@example.org')).toContain('--yes');
  expect(await cloud.get('bans/anna')).toBeUndefined();
  await admin('ban', 'anna@example.org', '--yes');
  await admin('supporter', 'BEN', 'd8');
  await admin('translator', 'ben');
  const list = await admin('accounts');
  expect(list).toMatch(/anna@example\.org +anna +banned\n/);
  expect(list).toMatch(/ben@example\.org +ben +supporter, translator\n/);
  expect(list).toMatch(/new@example\.org +- +not verified/);
  expect(await cloud.realtime.get('usersPrivate/anna/protected/banned')).toBe(true);
  expect(await cloud.get('bans/anna')).toBeDefined();
  expect(await cloud.realtime.get('patronsObj')).toEqual({ ben: { n: 'ben', t: 800 } });

  await admin('unban', 'anna', '--yes');
  await admin('supporter', 'ben', 'off');
  expect([
    await cloud.realtime.get('users/anna/protected/banned'),
    (await cloud.get('bans/anna')) ?? null,
    await cloud.realtime.get('patronsObj'),
  ]).toEqual([null, null, null]);
  await expect(admin('ban', 'nobody')).rejects.toThrow('Nobody has');
  await expect(admin('ban', 'new')).rejects.toThrow('not finished');
  await expect(admin('constructor')).rejects.toThrow('no command');
});

test('after an older backup, new messages are numbered behind those that devices still hold', async () => {
  await people.run('ben', 'CAMPAIGN_CREATE', { campaign: { name: 'Attic' } });
  const [campaign] = await cloud.query({ from: 'campaigns', where: [['name', '==', 'Attic']] });
  const counter = `campaignSettings/${campaign?.id}`;
  const before = Number((await cloud.get(counter))?.seq);
  await admin('restored');
  expect((await cloud.get(counter))?.seq).toBe(before + 1000);
});

test('what strangers write to the host does not steer the terminal', async () => {
  const text = 'Hello\n\u001b]52;c;ZXZpbA==\u0007there';
  await people.run('', 'sendFeedback', { email: 'eve@example.org', text, context: 'AUTH' });
  expect(await admin('feedback')).toContain('  Hello\n  ]52;c;ZXZpbA==there');
});

test('values of the remote configuration are set and forgotten', async () => {
  expect(await admin('settings', 'VERSION_MIN', '1.2.0')).toMatch(/VERSION_MIN +1\.2\.0/);
  expect((await cloud.setting('VERSION_MIN')).asString()).toBe('1.2.0');
  expect(await people.run('', 'readSettings')).toMatchObject({ VERSION_MIN: '1.2.0', MUST_SHOW_ADS: '' });
  await expect(admin('settings', 'VERSION_MIN', 'abc')).rejects.toThrow('must be a version');
  await admin('settings', 'VERSION_MIN');
  expect((await cloud.setting('VERSION_MIN')).asString()).toBe('');
  await expect(admin('settings', 'VERSION', '1')).rejects.toThrow('VERSION_LATEST');
});

test('a folder is emptied of our data alone, when asked twice and while no server runs', async () => {
  expect(await admin('reset')).toContain('--yes');
  await expect(admin('reset', '--yes')).rejects.toThrow('Stop it first');
  expect(await admin('accounts')).toContain('anna');

  const other = mkdtempSync(join(tmpdir(), 'zund-'));
  const run = (...args: string[]) => runAdmin([...args, '--data', other]);
  await expect(run('accounts')).rejects.toThrow('holds no data');
  expect(existsSync(join(other, 'zund.db'))).toBe(false);
  openHostData(other).close();
  writeFileSync(join(other, 'letter.txt'), 'mine');
  await run('reset', '--yes');
  expect(readdirSync(other)).toEqual(['letter.txt']);
  rmSync(other, { recursive: true });
});
