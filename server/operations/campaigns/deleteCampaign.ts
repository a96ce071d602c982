import { CAMPAIGN_DELETE_AFTER_DAYS } from '../../../src/core/constants';
import { HOUR } from '../../../src/core/time';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { isOwner } from '../../../src/messaging/permissions/roles';
import { id, readArgs } from '../args';
import type { Call, Operation, Transaction } from '../cloud';
import { addJob } from '../jobs';
import { campaignPath } from '../paths';
import { deletion } from '../records';
import { type Change, changeCampaign, getCampaign, needs } from './changeCampaign';
import { endMembership } from './membership';

/** Has the server's copy removed for good; a later call for the same campaign moves the time. */
export const planRemoval = (
  call: Pick<Call, 'id'>,
  transaction: Pick<Transaction, 'set'>,
  campaignId: string,
  at: Date,
) =>
  addJob(call, transaction, {
    kind: 'removeCampaign',
    id: `removeCampaign-${campaignId}`,
    at,
    args: { campaignId },
  });

/**
 * Marks a campaign as deleted, within a change of it. The members keep what their devices hold. The list of members
 * stays: by it their devices find out.
 */
export const markDeleted = (
  call: Call,
  campaignId: string,
  { campaign, transaction }: Pick<Change, 'campaign' | 'transaction'>,
) => {
  transaction.update(campaignPath(campaignId), deletion());
  for (const userId of campaign.membersArray) {
    endMembership(transaction, campaignId, campaign, userId, 'CAMPAIGN_DELETED');
  }
  const at = new Date(call.now().getTime() + CAMPAIGN_DELETE_AFTER_DAYS * 24 * HOUR);
  planRemoval(call, transaction, campaignId, at);
};

export const deleteCampaign: Operation = async (call, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  const campaign = await getCampaign(call.cloud, campaignId);
  // Sent again, after its answer was lost.
  if (campaign?._deleted && isOwner(campaign, call.uid)) return;
  await changeCampaign(call, campaignId, needs(ACTIONS.CAMPAIGN.DELETE), async change => {
    markDeleted(call, campaignId, change);
    change.report({ type: 'CAMPAIGN_DELETED' });
  });
};
