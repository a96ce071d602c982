import { useLayoutEffect } from 'react';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { useUserId } from '../../core/store';
import { getCanSendMessagesKey, setSyncData } from '../../core/syncData';
import { checkUserIsActive, useCampaign, useUser, useUserContactBlockInfo } from '../../data/app';
import { checkCampaignIsDeleted } from '../../messaging/chats/campaigns';
import { useNoCampaignsInCommon } from './campaignsInCommon';
import type { Obstacles } from './RemovedInput';

/** Whether the user may write in a chat, which other parts of the screen hear too, and what stands in the way. */
export const useSendRight = (campaignId: string, isNewContact: boolean) => {
  const contactId = contactIdFromPrivateChatId(useUserId(), campaignId);
  const [campaign] = useCampaign(campaignId);
  const [contact, { loading }] = useUser(contactId);
  const { blocked, blockedMe } = useUserContactBlockInfo(contactId);
  const noCampaignsInCommon = useNoCampaignsInCommon(contactId, isNewContact);
  const obstacles: Obstacles = {
    isDeleted: checkCampaignIsDeleted(campaign),
    ...(contactId && {
      userIsDeleted: !loading && !contact,
      userIsDisabled: !checkUserIsActive(contact),
      blocked,
      blockedMe,
      noCampaignsInCommon,
    }),
  };
  const canSend = !Object.values(obstacles).some(Boolean);
  useLayoutEffect(() => setSyncData(getCanSendMessagesKey(campaignId), canSend), [campaignId, canSend]);
  return { canSend, contactId, obstacles };
};
