/*
 * Runs the link cache against a clock set by hand, a map that backs the storage, and a mock in
 * place of the request. Links made by an earlier `start()` live on only as records in `values`, so
 * calling it again checks what is read back from storage, while keeping one result in `links`
 * checks what is held in memory.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { HOUR } from '../../../core/time';
import { createMemoryStorage } from '../../../platform/storage.web';
import { createStorageLinks, getCacheKey, NOT_FOUND } from './storageLinks';

const PATH = 'campaigns/one.png';
let time = 0;
let values = new Map<string, string>();
const ask = vi.fn<(path: string) => Promise<string>>();
/** As after a restart. */
const start = () =>
  createStorageLinks({ storage: createMemoryStorage(values), askForLink: ask, now: () => time });

beforeEach(() => {
  time = Date.UTC(2026, 2, 14);
  values = new Map();
  // The number of calls, the current one included, ends each link, so `?3` in an expectation means
  // that the third request made it.
  ask.mockReset().mockImplementation(async path => `https://files/${path}?${ask.mock.calls.length}`);
});

test('a link lasts a day, and with the name of a version as long as that', async () => {
  await start().getDownloadUrl(PATH);
  await start().getDownloadUrl('named', 'v1');
  time += 23 * HOUR;
  expect(await start().getDownloadUrl(PATH)).toBe(`https://files/${PATH}?1`);
  // 25 hours have now passed and the record was good for 24, so the link without a version is
  // asked for anew.
  time += 2 * HOUR;
  expect(await start().getDownloadUrl(PATH)).toBe(`https://files/${PATH}?3`);
  // With a version the record's time is not looked at, only its `h`: `v1` still matches, `v2` does
  // not and leads to request 4.
  expect(await start().getDownloadUrl('named', 'v1')).toBe('https://files/named?2');
  expect(await start().getDownloadUrl('named', 'v2')).toBe('https://files/named?4');
});

test('in one run a link without a version fits all, and one with a version only that', async () => {
  const links = start();
  await links.getDownloadUrl('plain');
  await links.getDownloadUrl('named', 'v1');
  expect(links.getInMemoryDownloadUrl('plain', 'v7')).toBeTruthy();
  expect(links.getInMemoryDownloadUrl('named', 'v1')).toBeTruthy();
  expect([links.getInMemoryDownloadUrl('named'), links.getInMemoryDownloadUrl('named', 'v2')]).toEqual([
    undefined,
    undefined,
  ]);
});

test('a picture that does not exist is asked for once', async () => {
  ask.mockRejectedValue(Object.assign(new Error('none'), { code: 'storage/object-not-found' }));
  const links = start();
  expect(await links.getDownloadUrl(PATH)).toBeUndefined();
  expect(await links.getDownloadUrl(PATH)).toBeUndefined();
  expect(links.getInMemoryDownloadUrl(PATH)).toBe(NOT_FOUND);
  expect(await start().getDownloadUrl(PATH)).toBeUndefined();
  expect(ask).toHaveBeenCalledOnce();
});

test('without a network an old link is better than none, and is asked for anew later', async () => {
  await start().getDownloadUrl(PATH);
  time += 48 * HOUR;
  // These two failures are requests 2 and 3. The old link is returned without being held in
  // memory, so the last call asks again and gets `?4`.
  ask.mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'));
  const links = start();
  expect(await links.getDownloadUrl('never seen')).toBeUndefined();
  expect(await links.getDownloadUrl(PATH)).toBe(`https://files/${PATH}?1`);
  expect(await links.getDownloadUrl(PATH)).toBe(`https://files/${PATH}?4`);
});

test('damaged records count as none, and removed ones are gone', async () => {
  // JSON cut off in the middle fails to parse, which is treated like a missing record and leads to
  // a request.
  values.set(getCacheKey(PATH), '{"u":');
  const links = start();
  expect(await links.getDownloadUrl(PATH)).toBe(`https://files/${PATH}?1`);
  await links.remCachedUrl(PATH);
  expect([links.getInMemoryDownloadUrl(PATH), values.size]).toEqual([undefined, 0]);
});
