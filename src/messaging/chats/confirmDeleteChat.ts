/*
 * Removes a chat once the user has agreed, or at once when no question is wanted. The chat's type
 * picks one of two removals, and both clear the device as their last step. The removal answers
 * with the end of a translation key for the toast, or with undefined, and then no toast appears.
 */
import { logEvent } from '../../core/analytics';
import { callableUserCampaignDelete } from '../../core/callables';
import { CHAT_TYPES, type ChatType } from '../../core/chatEnums';
import { catchUnknownError } from '../../core/errors';
import { USER_CAMPAIGN_STATUS } from '../../core/fields';
import { host } from '../../core/host';
import { handleServerError } from '../../core/serverErrors';
import { getSyncData, ROUTE_SELECTED_CAMPAIGN } from '../../core/syncData';
import { deleteChat } from './deleteChat';
import { updateUserCampaignStatus } from './userCampaigns';

const CONTEXT = 'confirmDeleteChat';

/** Leaves the chat if it is on screen. */
export const checkRoute = (chatId: string) => {
  if (getSyncData(ROUTE_SELECTED_CAMPAIGN) === chatId) host.resetRoute();
};

const deletePrivateChat = async (chatId: string) => {
  // If this rejects, the chat stays on the device and the error reaches the catch in `onConfirm`.
  await updateUserCampaignStatus(chatId, USER_CAMPAIGN_STATUS.CONTACT_DELETED);
  logEvent('USER_CONTACT_REMOVED');
  await deleteChat(chatId);
  return 'chatDeleted';
};

/** Nothing when the server refuses: the chat would come back with the next start. */
const deleteLeftCampaign = async (campaignId: string) => {
  try {
    // Only this call is inside the try: a failure of `deleteChat` further down goes to the caller
    // instead.
    await callableUserCampaignDelete({ campaignId });
  } catch (error) {
    handleServerError(error, CONTEXT);
    return undefined;
  }
  logEvent('CAMPAIGN_REMOVED_FROM_DEVICE');
  await deleteChat(campaignId);
  return 'campaignDeleted';
};

/** A chat in which nothing was written yet goes without a question. */
export const confirmDeleteChat = (chatId: string, name: string, type: ChatType, skipConfirmation = false) => {
  if (skipConfirmation) {
    checkRoute(chatId);
    // Clears the device only: the user's status is not changed, no callable runs and no toast
    // follows.
    deleteChat(chatId).catch(catchUnknownError(CONTEXT));
    return;
  }
  const remove = async () => {
    // The screen is left before the first wait, hence also when the removal fails after it.
    checkRoute(chatId);
    const removed = await (type === CHAT_TYPES.PRIVATE_CHAT ? deletePrivateChat : deleteLeftCampaign)(chatId);
    if (removed) host.toast('success', host.translate(`client:chat.delete.${removed}`, { name }));
  };
  host.confirm({
    title: host.translate('client:chat.delete.title', { name }),
    message: host.translate('client:chat.delete.message'),
    confirmText: host.translate('shared:common.delete'),
    destructive: true,
    onConfirm: () => void remove().catch(catchUnknownError(CONTEXT)),
  });
};
