import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Data } from '../cloud';
import { openTestPeople } from '../testPeople';
import { copyPicture, linkedPicture, messagePicture } from './files';
import { readPicture } from './readPicture';
import { testPicture } from './testPicture';

const { cloud, files, join, run, runJobs, close } = openTestPeople();
beforeAll(() => join('ada', 'bob'));
afterAll(close);

const TOO_LARGE = expect.objectContaining({ message: 'This picture is too large.' });
const UNUSABLE = expect.objectContaining({ message: 'This picture cannot be used.' });
/** A screen of 5 x 2, and the start of a frame. */
const GIF = 'GIF89a\x05\0\x02\0\0\0\0,';
const dataUrl = (head: string) =>
  `data:image/x;base64,${Buffer.concat([Buffer.from(head, 'latin1'), Buffer.alloc(40)]).toString('base64')}`;

test('a picture is known by its bytes and refused by the size that its header tells', () => {
  const cases: [picture: string, extension: string, longest: number][] = [
    [testPicture(30, 20), 'jpg', 30],
    [testPicture(20, 1200), 'jpg', 1200],
    [dataUrl('\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x01\x02\0\0\0\x05'), 'png', 258],
    [dataUrl('GIF89a\x05\0\x02\x01\0\0\0;'), 'gif', 258],
    // The second frame reaches beyond the screen.
    [dataUrl(`${GIF}\0\0\0\0\x05\0\x02\0\0\x02\x01x\0,\xfd\0\0\0\x05\0\x02\0\0\x02\0;`), 'gif', 258],
    [dataUrl('RIFF\0\0\0\0WEBPVP8X\0\0\0\0\0\0\0\0\x01\x01\0\x04\0\0'), 'webp', 258],
    [dataUrl('RIFF\0\0\0\0WEBPVP8L\0\0\0\0\x2f\x01\x01\0\0'), 'webp', 258],
    [dataUrl('RIFF\0\0\0\0WEBPVP8 \0\0\0\0\0\0\0\x9d\x01\x2a\x02\x01\x05\0'), 'webp', 258],
  ];
  for (const [picture, extension, longest] of cases) {
    expect(readPicture(picture, longest).extension).toBe(extension);
    expect(() => readPicture(picture, longest - 1)).toThrow(TOO_LARGE);
  }
  // A browser finds the frame behind a marker without a length, this reader the one where that length would lead.
  const hidden = ['\x00', '\x01', '\xd0'].map(marker =>
    dataUrl(`\xff\xd8\xff${marker}\0\x02\xff\xc0\0\x11\x08\0\x05\0\x05`),
  );
  const others = ['\xff\xd8\xff\xe0', '<svg onload="x()"/>', `${GIF.slice(0, -1)}x`].map(dataUrl);
  const broken = [testPicture(0, 5), ...hidden, ...others, 'x', null];
  for (const picture of broken) expect(() => readPicture(picture, 9999)).toThrow(UNUSABLE);
});

test('an avatar changes only in what is sent, and its former file goes when the new one is stored', async () => {
  const avatar = async () => ((await cloud.realtime.get('users/ada')) as Data).avatarUrl as string;
  const update = (more: object) => run('ada', 'USER_UPDATE', { name: 'Ada', ...more });
  const stored = () => files.below('avatars');
  await update({ avatarUrl: testPicture(800, 800) });
  const first = await avatar();
  expect(stored()).toEqual([linkedPicture(first)]);

  await update({});
  await update({ avatarUrl: first });
  await expect(update({ avatarUrl: testPicture(801, 800) })).rejects.toEqual(TOO_LARGE);
  await expect(update({ avatarUrl: 'https://example.org/o/spy.jpg?x' })).rejects.toEqual(UNUSABLE);
  expect(await avatar()).toBe(first);

  await update({ avatarUrl: testPicture() });
  const second = await avatar();
  expect(stored()).toEqual([linkedPicture(second)]);
  // A device that has not heard of the new picture yet.
  await update({ avatarUrl: first });
  expect(await avatar()).toBe(second);

  await update({ avatarUrl: null });
  expect([await avatar(), stored()]).toEqual([undefined, []]);
});

test('a change that is refused leaves the picture as it was, and a deleted owner none', async () => {
  await run('bob', 'CAMPAIGN_CREATE', { campaign: { name: 'Attic', avatarUrl: testPicture() } });
  await run('bob', 'USER_UPDATE', { name: 'Bob', avatarUrl: testPicture() });
  const [campaign] = await cloud.query({ from: 'campaigns', where: [['owner', '==', 'bob']] });
  const campaignId = campaign?.id ?? '';
  const before = files.below('avatars');
  const { transaction } = cloud;
  cloud.transaction = () => Promise.reject(new Error('no network'));
  const change = { campaignId, campaign: { avatarUrl: testPicture() } };
  await expect(run('bob', 'CAMPAIGN_UPDATE', change)).rejects.toThrow('no network');
  cloud.transaction = transaction;
  expect(files.below('avatars')).toEqual(before);

  const message = { media: testPicture(1200, 10), mediaType: 0 };
  await run('bob', 'sendMessage', { campaignId, messageId: 'm1', message });
  const media = (await cloud.get(`campaigns/${campaignId}/messages/m1`))?.media;
  const call = { cloud, id: () => 'copy' };
  const copy = await copyPicture(call, messagePicture(campaignId, 'm1', media), 'reports/r1');
  expect(await copyPicture(call, linkedPicture(null), 'reports/r1')).toBeNull();

  await run('bob', 'USER_DELETE_ACCOUNT');
  await runJobs();
  expect([files.below('avatars'), files.below('messages')]).toEqual([[], []]);
  expect(files.read(linkedPicture(copy) ?? '')).toBeDefined();
});
