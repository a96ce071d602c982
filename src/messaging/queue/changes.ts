/** Edits and deletions of messages that the server has. They show at once and wait for the message queue. */
import { logEvent } from '../../core/analytics';
import { getSyncTimestamp } from '../../core/clock';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import { catchUnknownError } from '../../core/errors';
import { host } from '../../core/host';
import { fsMessages } from '../../data/app/messages';
import type { LocalMessage } from '../../data/app/records';
import { say } from '../../platform/say';
import { prepareText } from '../text/escaping';
import { replaceMessageFields } from './sending';

const { EDITED, DELETED_SELF, DELETED_OWNER } = MESSAGE_CHANGE_TYPES;
type DeleteType = typeof DELETED_SELF | typeof DELETED_OWNER;

export const checkIsMessageChangeDeleted = (message?: Pick<LocalMessage, 'change'> | null) =>
  message?.change === DELETED_SELF || message?.change === DELETED_OWNER;

/** Whether its sender, the campaign's owner or moderators have taken it away. */
export const checkIsMessageGone = (message?: Pick<LocalMessage, 'change' | 'adminRemoved'> | null) =>
  !!message?.adminRemoved || checkIsMessageChangeDeleted(message);

/** A new one that waits or was refused: as a change of itself it would never be sent. */
const isUnsent = ({ status, change: made }: LocalMessage) =>
  !made && (status === MESSAGE_STATUS.PENDING || status === MESSAGE_STATUS.ERROR);

/** Gives the id, or nothing when the server has no such message that this device knows of. */
const change = async (messageId: string, getPatch: (row: LocalMessage) => object) => {
  const row = await fsMessages.doc(messageId).get();
  if (!row || isUnsent(row)) return undefined;
  await fsMessages.update(messageId, {
    ...getPatch(row),
    changedAt: getSyncTimestamp(),
    status: MESSAGE_STATUS.PENDING,
  });
  return messageId;
};

/** `previous` holds what a cancelled edit puts back. */
export const editMessage = (messageId: string, data: { text?: string; character: string | null }) =>
  change(messageId, ({ text = null, character = null, change: before = null }) => ({
    ...data,
    text: prepareText(data.text),
    change: EDITED,
    serverData: data,
    previous: { text, character, change: before },
  }));

/** Of a picture only the voice can be changed. */
export const editMessageText = async (
  campaignId: string,
  messageId: string,
  written: string,
  character?: string | null,
  message?: Pick<LocalMessage, 'mediaType'> | null,
) => {
  const text = await replaceMessageFields(campaignId, written, character);
  const hasMedia = typeof message?.mediaType === 'number';
  return editMessage(messageId, { ...(!hasMedia && { text }), character: character || null });
};

export const deleteMessage = (messageId: string, deleteType: DeleteType) =>
  change(messageId, ({ change: before = null }) => ({
    change: deleteType,
    serverData: { deleteType },
    previous: { change: before },
  }));

export const confirmDeleteMessage = (messageId: string, deleteType: DeleteType) =>
  host.confirm({
    title: host.translate('client:chat.message.confirmDeleteMessageTitle'),
    message: host.translate('client:chat.message.confirmDeleteMessageDesc'),
    confirmText: host.translate('client:chat.message.confirmDeleteMessageButton'),
    destructive: true,
    onConfirm: () => {
      logEvent(deleteType === DELETED_OWNER ? 'CHAT_MESSAGE_DELETED_OWNER' : 'CHAT_MESSAGE_DELETED_SELF');
      deleteMessage(messageId, deleteType)
        .then(() => say(host.translate('client:chat.message.deleteSelfMessage')))
        .catch(catchUnknownError('confirmDeleteMessage'));
    },
  });
