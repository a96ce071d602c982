/** What the user can do with a message that the server refused. */
import { type AnalyticsEvent, logEvent } from '../../core/analytics';
import { getSyncTimestamp } from '../../core/clock';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import { catchUnknownError } from '../../core/errors';
import { fsMessages } from '../../data/app/messages';
import type { LocalMessage } from '../../data/app/records';
import { checkIsMessageChangeDeleted } from './changes';

/** It joins the queue at the end. */
const updateMessageToPending = ({ key }: LocalMessage) =>
  fsMessages.update(key, { status: MESSAGE_STATUS.PENDING, changedAt: getSyncTimestamp() });

/** The message shows as it was before the change. The server never heard of it. */
const writeBackPrevious = ({ key, previous }: LocalMessage) =>
  fsMessages.update(key, {
    ...previous,
    status: MESSAGE_STATUS.SYNC,
    changedAt: getSyncTimestamp(),
    previous: null,
    serverData: null,
  });

const deleteUnsent = ({ key }: LocalMessage) => fsMessages.delete(key);

interface Choice {
  /** A translation key. */
  title: string;
  event: AnalyticsEvent;
  run: (message: LocalMessage) => Promise<unknown>;
}

const RETRY = 'client:template.dataHandlerView.retry';

const NEW_MESSAGE: Choice[] = [
  {
    title: 'client:chat.message.resendMessage',
    event: 'CHAT_MESSAGE_RESEND_UNSENT',
    run: updateMessageToPending,
  },
  { title: 'shared:common.delete', event: 'CHAT_MESSAGE_DELETED_UNSENT', run: deleteUnsent },
];
const EDIT: Choice[] = [
  { title: RETRY, event: 'CHAT_MESSAGE_RETRY_EDIT', run: updateMessageToPending },
  { title: 'client:chat.message.cancelEdit', event: 'CHAT_MESSAGE_CANCEL_EDIT', run: writeBackPrevious },
];
const DELETION: Choice[] = [
  { title: RETRY, event: 'CHAT_MESSAGE_RETRY_DELETE', run: updateMessageToPending },
  { title: 'client:chat.message.cancelDelete', event: 'CHAT_MESSAGE_CANCEL_DELETE', run: writeBackPrevious },
];

const getChoices = (message: LocalMessage) => {
  if (checkIsMessageChangeDeleted(message)) return DELETION;
  return message.change === MESSAGE_CHANGE_TYPES.EDITED ? EDIT : NEW_MESSAGE;
};

/** The two choices for a failed message, in the order in which they are offered. */
export const getFailedMessageOptions = (message: LocalMessage) =>
  getChoices(message).map(({ title, event, run }) => ({
    title,
    onPress: () => {
      logEvent(event);
      run(message).catch(catchUnknownError('ChatMessageError'));
    },
  }));
