import { CAMPAIGNS } from '../../../src/core/paths';
import { isOwner } from '../../../src/messaging/permissions/roles';
import { getTutorialId } from '../../../src/messaging/tutorial/tutorialId';
import type { Call } from '../cloud';
import { deleteTutorial } from '../tutorial/deleteTutorial';
import { type StoredCampaign } from './changeCampaign';
import { deleteCampaign, planRemoval } from './deleteCampaign';
import { leaveCampaign } from './members';

/**
 * For a user whose account goes: their own campaigns end with all that was written in them, and they leave the others,
 * where their messages stay. Private chats stay with the other person.
 */
export const endCampaigns = async (call: Call) => {
  const found = await call.cloud.query({
    from: CAMPAIGNS,
    where: [['membersArray', 'array-contains', call.uid]],
  });
  for (const { id: campaignId, data } of found) {
    const campaign = data as unknown as StoredCampaign;
    if (campaign.contact) continue;
    // The tutorial belongs to nobody else, whoever owns it in its story.
    const isOwn = isOwner(campaign, call.uid) || campaignId === getTutorialId(call.uid);
    const end = campaign.protected?.tutorial ? deleteTutorial : isOwn ? deleteCampaign : leaveCampaign;
    if (!campaign._deleted) await end(call, { campaignId });
    if (isOwn)
      await call.cloud.transaction(async transaction =>
        planRemoval(call, transaction, campaignId, call.now()),
      );
  }
};
