import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, readArgs } from '../args';
import { getCampaign, needs } from '../campaigns/changeCampaign';
import { markDeleted } from '../campaigns/deleteCampaign';
import type { Operation } from '../cloud';
import { endScript } from './script';

/** The user's devices keep what they hold, as of any campaign that was deleted. */
export const deleteTutorial: Operation = async (call, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  await call.cloud.transaction(async transaction => {
    const campaign = await getCampaign(transaction, campaignId);
    // Sent again, after its answer was lost.
    if (campaign?._deleted && campaign.membersArray.includes(call.uid)) return;
    needs(ACTIONS.CAMPAIGN_TUTORIAL.DELETE)(campaign, call.uid);
    if (campaign) markDeleted(call, campaignId, { campaign, transaction });
    endScript(transaction, campaignId);
  });
};
