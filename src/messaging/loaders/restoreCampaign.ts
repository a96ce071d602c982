import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import { getCampaign, setCampaign } from '../chats/campaigns';

/** Of a chat that was deleted on this device and comes back: the query of the user's campaigns tells of each only once. */
export const restoreCampaign = async (chatId: string) => {
  if (await getCampaign(chatId)) return;
  const [campaign] = (await remoteAdapter.getCollectionList(CAMPAIGNS, [chatId])).docs;
  if (campaign) await setCampaign(chatId, campaign, CAMPAIGN_LOCAL_STATUS.ACTIVE);
};
