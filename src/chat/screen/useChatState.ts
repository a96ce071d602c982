import { useMemo } from 'react';
import { USER_CAMPAIGN_STATUS } from '../../core/fields';
import { checkPrivateChat, contactIdFromPrivateChatId } from '../../core/privateChat';
import { useUserId } from '../../core/store';
import { useKept } from '../../data/accessors/memo';
import { useCampaign, useUser, useUserCampaign } from '../../data/app';
import { checkCampaignIsDeleted } from '../../messaging/chats/campaigns';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';

/** What the records of this device say of a chat. */
export const useChatState = (chatId: string | undefined) => {
  const me = useUserId();
  const isListLoading = useLoadingChatList();
  const [campaign, { loading: isCampaignLoading }] = useCampaign(chatId);
  const [record, { loading: isRecordLoading }] = useUserCampaign(chatId);
  const isPrivate = checkPrivateChat(chatId);
  // A device that still loads the user's chats may yet hear of this one.
  const isRecordKnown = !isRecordLoading && !isListLoading;
  const isNewContact = isPrivate && isRecordKnown && !record;
  const [contact, { loading: isContactLoading }] = useUser(
    isNewContact && contactIdFromPrivateChatId(me, chatId),
    true,
  );

  // The first message makes the user's record and the chat, which come one after the other: the text that is being
  // written must outlive the moment between them.
  const begun = useKept(isNewContact ? chatId : campaign && '', (_, next) => next !== undefined);

  const { disableTextFormatting, showRollResult, hidePlayerNameOnChat } = record ?? {};
  const chatSettings = useMemo(
    () => ({
      disableTextFormatting: !!disableTextFormatting,
      showRollResult: !!showRollResult,
      hidePlayerNameOnChat: !!hidePlayerNameOnChat,
    }),
    [disableTextFormatting, showRollResult, hidePlayerNameOnChat],
  );
  return {
    campaign,
    isLoading: isCampaignLoading || (isPrivate && !campaign && !isRecordKnown),
    isPrivate,
    isNewContact,
    isContactDeleted: isPrivate && record?.userStatus === USER_CAMPAIGN_STATUS.CONTACT_DELETED,
    isDeleted: checkCampaignIsDeleted(campaign),
    /** Nobody talks in it, or not with this user. */
    isGone: isNewContact ? !isContactLoading && !contact : !campaign && begun !== chatId,
    chatSettings,
  };
};
