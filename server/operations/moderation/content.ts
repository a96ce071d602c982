import {
  type LfpType,
  MODERATION_LFP_BAN_TIMEOUT,
  type ReportArea,
  type ReportContext,
} from '../../../src/core/constants';
import { HOUR } from '../../../src/core/time';
import { changeCampaign, getCampaign } from '../campaigns/changeCampaign';
import { getReportedTexts } from '../campaigns/info';
import type { Call } from '../cloud';
import { endListings } from '../listings/hostListings';
import { openListing } from '../listings/listing';
import { changed, emptied, getMessage } from '../messages/storedMessage';
import { campaignPath, messagePath, privateUserNode, userNode } from '../paths';
import { changeAvatar } from '../pictures/avatars';
import { campaignPictures, messagePicture, userPictures } from '../pictures/files';
import { changes } from '../records';
import { followSupporter, setBanned } from '../standing';
import { getUser } from '../users';

/** What a decision is about: a person, or something that they answer for. */
export interface Subject {
  context: ReportContext;
  userId: string;
  campaignId?: string;
  messageId?: string;
  name: string;
  /** The parts that were reported; absent: all. */
  areas?: readonly ReportArea[];
}

// Each may be done twice: the host's command may stop half way.

export const unlist = ({ cloud }: Call, campaignId = '') =>
  cloud.transaction(async transaction => {
    const { isListed, end } = await openListing(transaction, campaignId);
    if (isListed) end();
  });

export const changeListingType = ({ cloud }: Call, { campaignId = '' }: Subject, type: LfpType) =>
  cloud.transaction(async transaction => {
    const { listing, update } = await openListing(transaction, campaignId);
    if (listing) update({ type });
  });

/** The ban comes first: nothing new is listed while the old ones go. */
export const banFromListing = async (call: Call, { userId }: Subject) => {
  const until = call.now().getTime() + MODERATION_LFP_BAN_TIMEOUT * 24 * HOUR;
  await call.cloud.realtime.update({ [`${privateUserNode(userId)}/protected/banLFPUntil`]: until });
  await endListings(call.cloud, userId);
};

export const allowListing = ({ cloud }: Call, { userId }: Subject) =>
  cloud.realtime.update({ [`${privateUserNode(userId)}/protected/banLFPUntil`]: null });

export const ban = async (call: Call, { userId }: Subject) => {
  await setBanned(call.cloud, userId, true);
  await endListings(call.cloud, userId);
};

export const unban = ({ cloud }: Call, { userId }: Subject) => setBanned(cloud, userId, false);

/** Of a campaign, without a word to its members; its listing follows. */
const writeCampaign = (call: Call, campaignId: string, changed: object) =>
  changeCampaign(
    call,
    campaignId,
    () => undefined,
    async ({ transaction }) => transaction.update(campaignPath(campaignId), changes({ ...changed })),
  );

export const removePicture = async (call: Call, { userId, campaignId }: Subject) => {
  const { cloud } = call;
  if (campaignId) {
    const stored = (await getCampaign(cloud, campaignId))?.avatarUrl;
    const avatar = { folder: campaignPictures(campaignId), given: null, stored };
    await changeAvatar(call, avatar, avatarUrl => writeCampaign(call, campaignId, { avatarUrl }));
  } else {
    const stored = (await getUser(cloud, userId))?.avatarUrl;
    const avatar = { folder: userPictures(userId), given: null, stored };
    await changeAvatar(call, avatar, avatarUrl =>
      cloud.realtime.update({ [`${userNode(userId)}/avatarUrl`]: avatarUrl }),
    );
  }
};

/** Nobody goes without a name: the public code takes its place. */
const getPlainName = (code: string | undefined) => (code ? `#${code}` : '#');

export const removeText = async (call: Call, { context, userId, campaignId, areas }: Subject) => {
  const { cloud } = call;
  const isMeant = (area: ReportArea) => !areas || areas.includes(area);
  if (!campaignId) {
    const code = (await getUser(cloud, userId))?.protected?.code;
    await cloud.realtime.update({ [`${userNode(userId)}/name`]: getPlainName(code) });
    await followSupporter(cloud, userId);
    return;
  }
  const campaign = await getCampaign(cloud, campaignId);
  // A listing has a description of its own, which is the one that its readers have seen.
  const isOfListing = context === 'lfp';
  const texts = getReportedTexts(area => isMeant(area) && !(isOfListing && area === 'description'));
  if (texts.length) {
    const name = getPlainName(campaign?.protected?.code);
    const removed = texts.map(field => [field, field === 'name' ? name : '']);
    await writeCampaign(call, campaignId, Object.fromEntries(removed));
  }
  if (isMeant('listing') || (isMeant('description') && isOfListing)) {
    await cloud.transaction(async transaction => {
      const { listing, update } = await openListing(transaction, campaignId);
      if (listing) update({ description: '' });
    });
  }
};

/** Devices show that moderators removed it. */
export const removeMessage = async ({ cloud }: Call, { campaignId = '', messageId = '' }: Subject) => {
  const picture = await cloud.transaction(async transaction => {
    const message = await getMessage(transaction, campaignId, messageId);
    if (!message) return undefined;
    transaction.update(messagePath(campaignId, messageId), changed({ _deleted: true, ...emptied }));
    return messagePicture(campaignId, messageId, message.media);
  });
  if (picture) await cloud.files.remove(picture);
};
