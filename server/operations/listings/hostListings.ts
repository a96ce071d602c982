import { LOOOKING_FOR_PLAYERS } from '../../../src/core/paths';
import type { Cloud } from '../cloud';
import { getUser } from '../users';
import { getHostCopy } from './copies';
import { type OpenedListing, openListing } from './listing';

const changeListings = async (cloud: Cloud, hostId: string, change: (opened: OpenedListing) => void) => {
  const found = await cloud.query({
    from: LOOOKING_FOR_PLAYERS,
    where: [
      ['owner', '==', hostId],
      ['_deleted', '==', false],
    ],
  });
  for (const { id } of found) {
    await cloud.transaction(async transaction => change(await openListing(transaction, id)));
  }
};

/** Takes all listings of a user off, as for one who may list nothing for some time. */
export const endListings = (cloud: Cloud, hostId: string) =>
  changeListings(cloud, hostId, ({ isListed, end }) => {
    if (isListed) end();
  });

/** Call it when a user's alignment has moved: the search compares it. */
export const followHost = async (cloud: Cloud, hostId: string) => {
  const copy = getHostCopy(await getUser(cloud, hostId));
  await changeListings(cloud, hostId, ({ update }) => update(copy));
};
