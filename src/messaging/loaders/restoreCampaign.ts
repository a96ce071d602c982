import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import { getCampaign, setCampaign } from '../chats/campaigns';

const load = async (chatId: string) => {
  const [campaign] = (await remoteAdapter.getCollectionList(CAMPAIGNS, [chatId])).docs;
  if (campaign) await setCampaign(chatId, campaign, CAMPAIGN_LOCAL_STATUS.ACTIVE);
};

/** Of a chat that was deleted on this device and comes back: the query of the user's campaigns tells of each only once. */
export const restoreCampaign = async (chatId: string) => {
  if (!(await getCampaign(chatId))) await load(chatId);
};

/** For who has just come back: this device holds the campaign as they left it, closed, until the query tells of it. */
export const reopenCampaign = async (chatId: string) => {
  if (await getCampaign(chatId)) await load(chatId);
};
