import { useEffect } from 'react';
import { CHAT_STATUS, CHAT_TYPES } from '../../core/chatEnums';
import { getSyncTimestamp } from '../../core/clock';
import { catchInternalError, internalError } from '../../core/errors';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import { dbUsers, fsChats, setChat } from '../../data/app';
import { REMOTE_OPTIONS } from '../../data/db/vocabulary';
import { updateUserCampaignStatus } from '../../messaging/chats/userCampaigns';
import { restoreCampaign } from '../../messaging/loaders/restoreCampaign';

/** The row of a private chat that this device does not list. Never fails: the chat shows without it too. */
export const createNewContactChat = async (chatId: string, isNewContact: boolean) => {
  try {
    const userId = contactIdFromPrivateChatId(getUserId(), chatId);
    const user = userId ? await dbUsers.child(userId).get(REMOTE_OPTIONS) : undefined;
    if (!user) return;
    await setChat(chatId, {
      status: isNewContact ? CHAT_STATUS.NEW_CONTACT : CHAT_STATUS.READY,
      name: user.name,
      type: CHAT_TYPES.PRIVATE_CHAT,
      lastActivityAt: getSyncTimestamp(),
    });
  } catch (error) {
    internalError(error, `createNewContactChat ${chatId}`);
  }
};

/** Whoever opens a private chat for the first time, or one that they have deleted, finds it in the chat list. */
export const useNewContactRow = (
  chatId: string | undefined,
  { isNewContact, isContactDeleted }: { isNewContact: boolean; isContactDeleted: boolean },
) => {
  useEffect(() => {
    if (!chatId || !(isNewContact || isContactDeleted)) return undefined;
    let isShown = true;
    const createRow = async () => {
      const row = await fsChats.doc(chatId).get();
      if (row || !isShown) return;
      await createNewContactChat(chatId, isNewContact);
      if (!isContactDeleted) return;
      await updateUserCampaignStatus(chatId, null);
      await restoreCampaign(chatId);
    };
    createRow().catch(catchInternalError(`createNewContactChat ${chatId}`));
    return () => {
      isShown = false;
    };
  }, [chatId, isNewContact, isContactDeleted]);
};
