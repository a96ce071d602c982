/*
 * Gathers what a report is about from stored records, so the author and the texts never come from
 * the caller's arguments. EVIDENCE picks a reader by the report's context; the reader takes its
 * ids from the arguments, loads the record, refuses if its conditions are not met, and returns the
 * common Evidence shape. reportContent then compares userId with the caller, copies the picture
 * and stores the rest.
 */
import pick from 'lodash/pick';
import type { ReportContext } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import type { Listing } from '../../../src/core/records';
import { chatId, id, readArgs } from '../args';
import { getCampaign } from '../campaigns/changeCampaign';
import { getReportedTexts } from '../campaigns/info';
import { type Call, type Data, Refusal } from '../cloud';
import { messageArgs } from '../messages/content';
import { getMessage } from '../messages/storedMessage';
import { listingPath } from '../paths';
import { linkedPicture, messagePicture } from '../pictures/files';
import { getUser } from '../users';

/** What is needed to judge a report when its author has edited or deleted the content. */
export interface Evidence {
  /** Who answers for the content. */
  userId: string;
  /**
   * Together with userId and messageId this tells what a report is about: reportContent replaces
   * an open report by the same person whose ids match. For a listing it holds the lfpId.
   */
  campaignId?: string;
  messageId?: string;
  /** What the content is called. */
  name: string;
  texts: Data;
  /** Where the picture lies. */
  picture?: string;
}

/** To strangers what they may not see and what does not exist are the same. */
const refuse = (): never => {
  throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
};

const readUser = async ({ cloud }: Call, args: Data): Promise<Evidence> => {
  const { userId } = readArgs(args, { userId: id });
  const user = (await getUser(cloud, userId)) ?? refuse();
  const name = user.name ?? '';
  return { userId, name, texts: { name }, picture: linkedPicture(user.avatarUrl) };
};

const readCampaign = async ({ cloud, uid }: Call, args: Data): Promise<Evidence> => {
  const { campaignId } = readArgs(args, { campaignId: id });
  const campaign = await getCampaign(cloud, campaignId);
  // Only members can report a campaign, and one without an owner has nobody to answer for it.
  if (!campaign?.owner || !campaign.membersArray.includes(uid)) return refuse();
  return {
    userId: campaign.owner,
    campaignId,
    name: campaign.name ?? '',
    texts: pick(campaign, getReportedTexts()),
    picture: linkedPicture(campaign.avatarUrl),
  };
};

const readListing = async ({ cloud }: Call, args: Data): Promise<Evidence> => {
  const { lfpId } = readArgs(args, { lfpId: id });
  const listing = (await cloud.get(listingPath(lfpId))) as Listing | undefined;
  // One that was never listed is a draft, which nobody but its owner has seen.
  if (!listing?.owner || !(listing.enabled || listing.enabledAt)) return refuse();
  const { owner, name, description, type, language, rpg, avatarUrl } = listing;
  return {
    userId: owner,
    campaignId: lfpId,
    name: name ?? '',
    texts: { name, description, type, language, rpg },
    picture: linkedPicture(avatarUrl),
  };
};

const readMessage = async ({ cloud, uid }: Call, args: Data): Promise<Evidence> => {
  // The later key wins in the spread, so campaignId is read with chatId and may name a private
  // chat such as "anna,ben".
  const { campaignId, messageId } = readArgs(args, { ...messageArgs, campaignId: chatId });
  const message = await getMessage(cloud, campaignId, messageId);
  // The caller must stand in the message's own list of recipients; being a member of the campaign
  // is not asked and would not be enough.
  if (!message?.player || message.system || !message.to?.includes(uid)) return refuse();
  // Needed for the name alone: without a campaign the name stays empty and the report still goes
  // through.
  const campaign = await getCampaign(cloud, campaignId);
  return {
    userId: message.player,
    campaignId,
    messageId,
    name: campaign?.name ?? '',
    texts: { text: message.origText ?? message.text, sender: message.character },
    picture: messagePicture(campaignId, messageId, message.media) || undefined,
  };
};

export const EVIDENCE: Record<ReportContext, (call: Call, args: Data) => Promise<Evidence>> = {
  user: readUser,
  campaign: readCampaign,
  lfp: readListing,
  message: readMessage,
};
