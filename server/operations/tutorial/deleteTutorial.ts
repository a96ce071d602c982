import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, readArgs } from '../args';
import { getCampaign, needs } from '../campaigns/changeCampaign';
import { endMembership } from '../campaigns/membership';
import type { Operation } from '../cloud';
import { campaignPath } from '../paths';
import { deletion } from '../records';
import { endScript } from './script';

/** The user's devices keep what they hold, as of any campaign that was deleted. */
export const deleteTutorial: Operation = async ({ cloud, uid }, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  await cloud.transaction(async transaction => {
    const campaign = await getCampaign(transaction, campaignId);
    needs(ACTIONS.CAMPAIGN_TUTORIAL.DELETE)(campaign, uid);
    transaction.update(campaignPath(campaignId), deletion());
    if (campaign) endMembership(transaction, campaignId, campaign, uid, 'CAMPAIGN_DELETED');
    endScript(transaction, campaignId);
  });
};
