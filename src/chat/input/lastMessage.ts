import { MESSAGE_STATUS } from '../../core/constants';
import { getUserId } from '../../core/store';
import { fsMessages } from '../../data/app';
import { DIRECTION, OP } from '../../data/db/vocabulary';
import { getCampaign } from '../../messaging/chats/campaigns';
import { checkCanEdit } from '../../messaging/permissions/messages';

/** As many of the newest are looked through: who asks for more has forgotten what they wrote. */
const SEARCHED = 200;

/**
 * The user's newest message of a chat whose text can still be edited, or will be once it is sent: whoever asks for it right
 * after sending must not get the one before.
 */
export const getCampaignUserLastMessage = async (campaignId: string) => {
  const userId = getUserId();
  const campaign = await getCampaign(campaignId);
  const own = await fsMessages
    .where('campaignId', OP.EQUAL, campaignId)
    .where('player', OP.EQUAL, userId)
    .orderBy('seq', DIRECTION.DESCENDING)
    .limit(SEARCHED)
    .get();
  return own.find(
    message =>
      message.status !== MESSAGE_STATUS.ERROR &&
      !message.adminRemoved &&
      !message.media &&
      !message.image &&
      checkCanEdit(campaign, { ...message, status: MESSAGE_STATUS.SYNC }, userId),
  );
};
