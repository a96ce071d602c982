import { MUTE_FOREVER } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { HOUR } from '../../../src/core/time';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { isInCampaign } from '../../../src/messaging/permissions/roles';
import { chatId, id, oneOf, optional, readArgs } from '../args';
import { erase, type Operation, Refusal } from '../cloud';
import { userCampaignPath } from '../paths';
import { changes, deletion } from '../records';
import { getCampaign, needs } from './changeCampaign';

const PERIODS = { hour: 1, night: 8, week: 168, month: 744, MUTE_FOREVER } as const;

/** Holds back pushes of a chat; without a period they come again. */
export const muteChat: Operation = async ({ cloud, uid, now }, args) => {
  const { campaignId, mutedHours } = readArgs(args, {
    campaignId: chatId,
    mutedHours: optional(oneOf<number | string>(PERIODS)),
  });
  const end = typeof mutedHours === 'number' ? new Date(now().getTime() + mutedHours * HOUR) : mutedHours;
  await cloud.transaction(async transaction => {
    needs(ACTIONS.CAMPAIGN.MUTE)(await getCampaign(transaction, campaignId), uid);
    transaction.update(userCampaignPath(uid, campaignId), changes({ muted: end ?? erase }));
  });
};

/** Takes a campaign that the user has left off all their devices. */
export const deleteOwnRecord: Operation = async ({ cloud, uid }, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  await cloud.transaction(async transaction => {
    const path = userCampaignPath(uid, campaignId);
    const campaign = await getCampaign(transaction, campaignId);
    const record = await transaction.get(path);
    if (!campaign?._deleted && isInCampaign(campaign, uid)) {
      throw new Refusal('failed-precondition', ERROR_CODES.ZUND_NOT_ALLOWED);
    }
    if (record) transaction.update(path, deletion());
  });
};
