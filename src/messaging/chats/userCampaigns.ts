/** The user's own records of campaigns and private chats: the server makes them, the app may change a few fields. */

import { getSyncTimestamp } from '../../core/clock';
import type { UserCampaignStatus } from '../../core/fields';
import { getUserId } from '../../core/store';
import { fsUserCampaigns, updateChatUserStatus } from '../../data/app';
import type { UserCampaign } from '../../data/app/records';
import { REMOTE_OPTIONS } from '../../data/db/vocabulary';

/** The copies of this device, else the server's; aligned with the ids. */
export const getUserCampaigns = async (chatIds: string[], userId: string) => {
  const records = fsUserCampaigns(userId);
  const known = await records.getList(chatIds);
  return Promise.all(chatIds.map(async (chatId, i) => known[i] ?? records.doc(chatId).get(REMOTE_OPTIONS)));
};

export const getUserCampaign = async (chatId: string, userId: string): Promise<UserCampaign | undefined> =>
  (await getUserCampaigns([chatId], userId))[0];

/** The signed-in user's record. */
export const currentUserCampaignCrud = (campaignId: string) =>
  fsUserCampaigns(getUserId() ?? '').doc(campaignId);

/** How the user files a chat. A message that is saved later brings an archived or deleted one back. */
export const updateUserCampaignStatus = async (
  campaignId: string,
  userStatus: UserCampaignStatus | null | undefined,
) => {
  await currentUserCampaignCrud(campaignId).update({
    userStatus: userStatus ?? null,
    userStatusAt: getSyncTimestamp(),
  });
  await updateChatUserStatus(campaignId, userStatus);
};
