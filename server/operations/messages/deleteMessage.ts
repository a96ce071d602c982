import { MESSAGE_CHANGE_TYPES } from '../../../src/core/constants';
import { getMessagePermissions, MESSAGE_ACTIONS } from '../../../src/messaging/permissions/messages';
import { oneOf, readArgs } from '../args';
import type { Operation } from '../cloud';
import { addJob, type Job } from '../jobs';
import { messagePath } from '../paths';
import { messagePicture } from '../pictures/files';
import { getChat, refuse } from './chats';
import { messageArgs } from './content';
import { changed, emptied, getMessage } from './storedMessage';

const { DELETED_SELF, DELETED_OWNER } = MESSAGE_CHANGE_TYPES;

/** The rest of the document stays: devices show that there was a message. */
export const deleteMessage: Operation = async (call, args) => {
  const { cloud, uid, now } = call;
  const { campaignId, messageId, deleteType } = readArgs(args, {
    ...messageArgs,
    deleteType: oneOf({ DELETED_SELF, DELETED_OWNER }),
  });
  const { DELETE_SELF_MESSAGE, DELETE_OWNER_MESSAGE } = MESSAGE_ACTIONS;
  const action = deleteType === DELETED_SELF ? DELETE_SELF_MESSAGE : DELETE_OWNER_MESSAGE;

  await cloud.transaction(async transaction => {
    const message = await getMessage(transaction, campaignId, messageId);
    const chat = await getChat(transaction, campaignId);
    // It may be sent again after its answer was lost.
    const before = message && { ...message, change: message.change === deleteType ? null : message.change };
    if (!getMessagePermissions(chat, before, uid)[action]) refuse();
    const picture = messagePicture(campaignId, messageId, message?.media);
    if (picture) addJob(call, transaction, { kind: 'removePicture', at: now(), args: { path: picture } });
    transaction.update(messagePath(campaignId, messageId), changed({ change: deleteType, ...emptied }));
  });
};

/** Work for later, so that no picture outlives its message when the server stops in between. */
export const removePicture: Job = ({ cloud }, { path }) => cloud.files.remove(String(path));
