/*
 * Checks a deletion by what is left on the disk: private texts are planted through several
 * operations, the account is deleted, and the files of the server's folder are searched for them.
 * The deletion is also broken off once, so that the job has to finish it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join as joinPath } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { MINUTE } from '../../../src/core/time';
import { emptyLog } from '../../store/database';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, database, folder, run, join, runJobs } = people;

/** Which of the texts stand anywhere in the server's folder, deleted pages included. */
const findInFolder = (...texts: string[]) => {
  // Read as raw bytes, so a text counts even where no query would find it any more.
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile());
  const contents = files.map(file => readFileSync(joinPath(file.parentPath, file.name)));
  return texts.filter(text => contents.some(content => content.includes(text)));
};

test('a deleted account leaves nothing private in the folder, and of who is banned the account', async () => {
  await join('vera', 'walt');
  const address = 'vera@example.org';
  const phoneNumber = '+15550001234';
  await cloud.accounts.update('vera', { phoneNumber });
  await run('vera', 'PHONE_NUMBER_CONFIRM');
  const campaign = { name: 'Barrowmoor', description: 'A pale lantern on the fen. '.repeat(150) };
  await run('vera', 'CAMPAIGN_CREATE', { campaign });
  await run('vera', 'sendFeedback', { email: address, text: 'Quillfeather', context: 'AUTH' });
  await cloud.post.mail({ to: address, subject: 'Hello', text: 'Marrowgate' });
  await cloud.post.mail({ to: 'walt@example.org', subject: 'Hello', text: 'Thistledown' });
  // A device names its push token itself.
  await cloud.realtime.update({ 'usersDevices/vera/d1': { t: 'walt@example.org' } });
  // The number goes without its plus sign, to be found in either notation.
  const own = [address, phoneNumber.slice(1), 'Barrowmoor', 'pale lantern', 'Quillfeather', 'Marrowgate'];
  // The filter keeps the order, so equality means that each text was found. Without this the
  // search at the end would prove nothing.
  expect(findInFolder(...own)).toEqual(own);

  // The server stops in the middle.
  const { query } = cloud;
  // The job is already stored by now, and the steps fail at the first query.
  cloud.query = () => Promise.reject(new Error('stopped'));
  await expect(run('vera', 'USER_DELETE_ACCOUNT')).rejects.toThrow('stopped');
  cloud.query = query;
  expect(findInFolder(...own)).toEqual(own);
  // The job is due one minute after the call.
  await runJobs(MINUTE);
  await runJobs();
  // The log is a file in the folder too, and may still hold what was deleted.
  emptyLog(database);
  // Walt's mail stays although vera's device gave his address as its token: addresses and tokens
  // are forgotten as separate lists.
  expect(findInFolder(...own, 'Thistledown')).toEqual(['Thistledown']);
  expect(await cloud.realtime.get('users/vera')).toEqual({
    name: 'vera',
    deleted: true,
    protected: { code: expect.any(String) },
  });

  await cloud.transaction(async transaction => transaction.set('bans/walt', { _deleted: false }));
  await run('walt', 'USER_DELETE_ACCOUNT');
  // With a ban the last step returns before it removes the account, on a repeated call as well.
  await run('walt', 'USER_DELETE_ACCOUNT');
  expect(await cloud.accounts.get('walt')).toMatchObject({ email: 'walt@example.org' });
});
