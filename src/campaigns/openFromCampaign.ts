import { showInterstitialAd } from '../app/ads';
import { catchInternalError } from '../core/errors';
import { checkIsCampaignTutorial, getCampaign } from '../messaging/chats/campaigns';

/** Opens a campaign's chat or character: after an advertisement where one is due, but for the tutorial's at once. */
export const openFromCampaign = (campaignId: string, open: () => void) => {
  getCampaign(campaignId)
    .then(campaign => (checkIsCampaignTutorial(campaign) ? open() : showInterstitialAd(open)))
    .catch(catchInternalError('openFromCampaign'));
};
