import {
  ASKING_TO_JOIN,
  CAMPAIGNS,
  CHANGES,
  CHARACTERS,
  INVITES,
  MESSAGES,
  SHEET_TEMPLATES,
} from '../../../src/core/paths';
import { id, readArgs } from '../args';
import type { Job } from '../jobs';
import { campaignPath, counterPath, listingPath } from '../paths';
import { campaignPictures, characterPictures, messagePicture } from '../pictures/files';
import { removeCollection } from '../removal';

/**
 * Removes for good what a deleted campaign has left. Its document goes first: without it the access rules end what
 * devices still follow, so they keep the characters and sheets that were promised to them. The users' own records of the
 * campaign stay, since devices that were away learn from them.
 */
export const removeCampaign: Job = async ({ cloud }, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  const path = campaignPath(campaignId);
  await cloud.transaction(async transaction => transaction.remove(path));

  await removeCollection(cloud, `${path}/${MESSAGES}`, async ({ id: messageId, data }) => {
    const picture = messagePicture(campaignId, messageId, data.media);
    if (picture) await cloud.files.remove(picture);
  });
  await removeCollection(cloud, `${path}/${CHARACTERS}`, character =>
    removeCollection(cloud, `${character.path}/${CHANGES}`),
  );
  await removeCollection(cloud, `${path}/${SHEET_TEMPLATES}`);
  await cloud.files.removeAll(campaignPictures(campaignId));
  await cloud.files.removeAll(characterPictures(campaignId));

  const ofCampaign = ['campaignId', '==', campaignId] as ['campaignId', '==', string];
  await removeCollection(cloud, { from: INVITES, where: [ofCampaign] });
  // The others still have something to tell their applicants.
  await removeCollection(cloud, { from: ASKING_TO_JOIN, where: [ofCampaign, ['done', '==', true]] });
  await cloud.transaction(async transaction => {
    transaction.remove(counterPath(campaignId));
    transaction.remove(listingPath(campaignId));
  });
  await cloud.realtime.update({ [`${CAMPAIGNS}/${campaignId}`]: null });
};
