import { MESSAGE_CHANGE_TYPES } from '../../../src/core/constants';
import { getMessagePermissions, MESSAGE_ACTIONS } from '../../../src/messaging/permissions/messages';
import { oneOf, readArgs } from '../args';
import type { Operation } from '../cloud';
import { messagePath } from '../paths';
import { getChat, refuse } from './chats';
import { messageArgs } from './content';
import { changed, type StoredMessage } from './updateMessage';

const { DELETED_SELF, DELETED_OWNER } = MESSAGE_CHANGE_TYPES;

/** The document stays, and devices show that it was deleted. */
export const deleteMessage: Operation = async ({ cloud, uid }, args) => {
  const { campaignId, messageId, deleteType } = readArgs(args, {
    ...messageArgs,
    deleteType: oneOf({ DELETED_SELF, DELETED_OWNER }),
  });
  const path = messagePath(campaignId, messageId);
  const { DELETE_SELF_MESSAGE, DELETE_OWNER_MESSAGE } = MESSAGE_ACTIONS;
  const action = deleteType === DELETED_SELF ? DELETE_SELF_MESSAGE : DELETE_OWNER_MESSAGE;

  await cloud.transaction(async transaction => {
    const message = (await transaction.get(path)) as StoredMessage | undefined;
    const chat = await getChat(transaction, campaignId);
    // It may be sent again after its answer was lost.
    const before = message && { ...message, change: message.change === deleteType ? null : message.change };
    if (!getMessagePermissions(chat, before, uid)[action]) refuse();
    transaction.update(path, changed({ change: deleteType }));
  });
};
