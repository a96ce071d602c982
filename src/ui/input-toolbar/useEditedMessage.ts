import { useEffect, useRef } from 'react';
import { catchUnknownError } from '../../core/errors';
import { fsMessages } from '../../data/app';
import { clearChatDataStatus, useChatDataStatus } from '../../messaging/chats/chatDataRecord';
import type { ChatSender } from '../../messaging/senders/chatSender';
import { getChatMessageSender } from '../../messaging/senders/stored';
import { unescapeText } from '../../messaging/text/escaping';
import { useLatest } from '../form/fieldHooks';

type Load = (text: string, sender: ChatSender) => void;

/**
 * Follows the edit of a chat's message: `load` is given each one that begins while the toolbar is shown. One that was
 * under way before stands in the draft already, as it was left.
 */
export const useEditedMessage = (campaignId: string | undefined, load: Load) => {
  const [status, { loading }] = useChatDataStatus(campaignId);
  const latest = useLatest(load);
  /** The edit whose text the input holds. */
  const held = useRef<{ status: typeof status }>(undefined);
  useEffect(() => {
    if (loading) return undefined;
    held.current ??= { status };
    if (!status || status === held.current.status) return undefined;
    let isCurrent = true;
    const read = async () => {
      const message = await fsMessages.doc(status.messageId).get();
      if (!message) return;
      const sender = await getChatMessageSender(message);
      if (!isCurrent) return;
      held.current = { status };
      latest.current(unescapeText(message.text ?? ''), sender as ChatSender);
    };
    read().catch(catchUnknownError('InputToolbar edit'));
    return () => {
      isCurrent = false;
    };
  }, [status, loading, latest]);

  return {
    isEditing: !!status,
    /** Until the message stands in the input, what was there before would be saved in its place. */
    checkIsHeld: () => !status || held.current?.status === status,
    /** Of a picture only the voice can be changed. */
    isMedia: typeof status?.messageMediaType === 'number',
    cancel: () => {
      if (campaignId) clearChatDataStatus(campaignId).catch(catchUnknownError('InputToolbar cancel edit'));
    },
  };
};
