/*
 * Adds the samples to an empty data folder twice, then opens that folder as the host would and
 * reads the listings back through the cloud data. One page must hold them once each, and a new
 * player's search must still find at least three.
 */
import { expect, test } from 'vitest';
import { HOUR } from '../../src/core/time';
import { openHostData } from '../hostData';
import { makeFolder } from '../testParts';
import { addSamples } from './index';
import { SAMPLE_LISTINGS } from './listings';

test('the samples come once, and suit a newcomer as well as who looks around', async () => {
  const folder = makeFolder();
  await addSamples(folder.path);
  await addSamples(folder.path);
  const { cloud, close } = openHostData(folder.path);
  const page = { skip: 0, limit: 99 };

  const found = (await cloud.findListings(page)).map(({ data }) => data);
  expect(found.map(({ name }) => name)).toEqual(SAMPLE_LISTINGS.map(({ name }) => name).reverse());
  for (const { name, timezone, timezoneOffset } of found) {
    // `typeof null` is 'object', so a listing without a timezone must hold null, not undefined.
    // The name stands on both sides to show which listing failed.
    expect([name, typeof timezoneOffset]).toEqual([name, timezone ? 'number' : 'object']);
  }
  // As the home screen asks.
  const ownerCreatedAt = Date.now() - 62 * 24 * HOUR;
  const forStarters = { ...page, types: ['rpg'], language: ['English'], newPlayers: true, mature: false };
  expect((await cloud.findListings({ ...forStarters, ownerCreatedAt })).length).toBeGreaterThanOrEqual(3);

  close();
  folder.remove();
});
