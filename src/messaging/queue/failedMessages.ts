/** What the user can do with a message that the server refused. */
import { type AnalyticsEvent, logEvent } from '../../core/analytics';
import { getSyncTimestamp } from '../../core/clock';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { getUserId } from '../../core/store';
import { fsMessages } from '../../data/app/messages';
import type { LocalMessage } from '../../data/app/records';
import type { TextKey } from '../../i18n';
import { getCampaign } from '../chats/campaigns';
import { checkCanSendAs } from '../permissions/sending';
import { checkIsMessageChangeDeleted } from './changes';
import { tellRemoved } from './underway';

/** It joins the queue at the end. */
const updateMessageToPending = ({ key }: LocalMessage) =>
  fsMessages.update(key, { status: MESSAGE_STATUS.PENDING, changedAt: getSyncTimestamp() });

/** The message shows as it was before the change, of which the server has kept nothing. */
const writeBackPrevious = ({ key, previous }: LocalMessage) =>
  fsMessages.update(key, {
    ...previous,
    status: MESSAGE_STATUS.SYNC,
    changedAt: getSyncTimestamp(),
    previous: null,
    serverData: null,
  });

const removeRow = async (message: LocalMessage) => {
  await fsMessages.delete(message.key);
  tellRemoved(message);
};

/** Another tab may have tried it again since it was asked what to do: the server has it then. */
const choice =
  (event: AnalyticsEvent, run: (message: LocalMessage) => Promise<unknown>) =>
  async (message: LocalMessage) => {
    logEvent(event);
    try {
      const row = await fsMessages.doc(message.key).get();
      if (!row || row.status === MESSAGE_STATUS.ERROR) await run(message);
    } catch (error) {
      unknownError(error, 'ChatMessageError');
    }
  };

const onResendMessage = choice('CHAT_MESSAGE_RESEND_UNSENT', updateMessageToPending);
const onDeleteMessage = choice('CHAT_MESSAGE_DELETED_UNSENT', removeRow);
const onRetryEditMessage = choice('CHAT_MESSAGE_RETRY_EDIT', updateMessageToPending);
const onCancelEditMessage = choice('CHAT_MESSAGE_CANCEL_EDIT', writeBackPrevious);
const onRetryDeleteMessage = choice('CHAT_MESSAGE_RETRY_DELETE', updateMessageToPending);
const onCancelDeleteMessage = choice('CHAT_MESSAGE_CANCEL_DELETE', writeBackPrevious);

const RETRY = 'client:template.dataHandlerView.retry';

interface Choice {
  title: TextKey;
  status?: 'danger';
  run: (message: LocalMessage) => Promise<void>;
}

/** The two choices, in the order in which they are offered. */
export const getFailedMessageOptions = (message: Pick<LocalMessage, 'change'>): Choice[] => {
  if (checkIsMessageChangeDeleted(message)) {
    return [
      { title: RETRY, run: onRetryDeleteMessage },
      { title: 'client:chat.message.cancelDelete', run: onCancelDeleteMessage },
    ];
  }
  if (message.change === MESSAGE_CHANGE_TYPES.EDITED) {
    return [
      { title: RETRY, run: onRetryEditMessage },
      { title: 'client:chat.message.cancelEdit', run: onCancelEditMessage },
    ];
  }
  return [
    { title: 'client:chat.message.resendMessage', run: onResendMessage },
    { title: 'shared:common.delete', status: 'danger', run: onDeleteMessage },
  ];
};

/** Why the server has refused it, as far as this device can tell: who tries it again should not wonder. */
export const getFailureText = async (message: LocalMessage): Promise<TextKey> => {
  const campaign = await getCampaign(message.campaignId);
  const canSend = (code?: string | null) => checkCanSendAs(campaign, getUserId(), code);
  const hasLostVoice = !checkIsMessageChangeDeleted(message) && canSend() && !canSend(message.character);
  return `client:chat.message.${hasLostVoice ? 'voiceLost' : 'errorSendingMessage'}`;
};
