import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, readArgs } from '../args';
import type { Operation } from '../cloud';
import { campaignPath } from '../paths';
import { deletion } from '../records';
import { changeCampaign, needs } from './changeCampaign';
import { endMembership } from './membership';

/** The members keep what their devices hold. The list of members stays: by it their devices find out. */
export const deleteCampaign: Operation = async (call, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  await changeCampaign(
    call,
    campaignId,
    needs(ACTIONS.CAMPAIGN.DELETE),
    async ({ campaign, transaction, report }) => {
      transaction.update(campaignPath(campaignId), deletion());
      for (const userId of campaign.membersArray) {
        endMembership(transaction, campaignId, campaign, userId, 'CAMPAIGN_DELETED');
      }
      report({ type: 'CAMPAIGN_DELETED' });
    },
  );
};
