import { useEffect, useRef, useState } from 'react';
import { catchUnknownError } from '../../core/errors';
import { fsMessages } from '../../data/app';
import { clearChatDataStatus, useChatDataStatus } from '../../messaging/chats/chatDataRecord';
import { saveChatFields } from '../../messaging/chats/drafts';
import type { ChatSender } from '../../messaging/senders/chatSender';
import { getChatMessageSender } from '../../messaging/senders/stored';
import { unescapeText } from '../../messaging/text/escaping';
import { useLatest } from '../form/fieldHooks';

interface Input {
  getText: () => string;
  load: (text: string) => void;
  write: (text: string) => void;
  speakAs: (sender: ChatSender) => void;
  /** Gives a text back beside what stands there. */
  restore: (text: string) => void;
}

/**
 * Follows the edit of a chat's message: the input is given each one that begins while the toolbar is shown, and gets its
 * draft and its voice back when the edit ends. One that was under way before stands in the input already, as it was left.
 */
export const useEditedMessage = (campaignId: string | undefined, input: Input) => {
  const [status, { loading }, storedDraft] = useChatDataStatus(campaignId);
  const latest = useLatest({ ...input, storedDraft });
  /** The edit whose text the input holds, and that text as it came. */
  const held = useRef<{ status: typeof status; text: string }>(undefined);
  /** The edit that is over here, though its record does not tell so yet. */
  const [ended, setEnded] = useState<typeof status>();
  /** What stood in the input before the edit; only while there is one. */
  const draft = useRef<string>(undefined);
  const isEditing = !!status && status !== ended;

  const putAside = (text: string) => {
    draft.current = text;
    // All tabs follow the edit, and most of them have no draft.
    if (campaignId && text) saveChatFields(campaignId, { putAside: text });
  };
  const begin = useLatest((text: string, sender: ChatSender) => {
    if (draft.current === undefined) putAside(input.getText());
    input.speakAs(sender);
    input.load(text);
    held.current = { status, text: input.getText() };
  });
  useEffect(() => {
    if (loading) return undefined;
    if (!held.current) {
      held.current = { status, text: latest.current.getText() };
      if (status) draft.current = latest.current.storedDraft;
    }
    if (!status && draft.current !== undefined) {
      // Another tab has ended it: only what was changed here stays beside the draft.
      const { getText, write, restore } = latest.current;
      if (getText() === held.current.text) write(draft.current);
      else if (draft.current) restore(draft.current);
      draft.current = undefined;
      const before = held.current.status?.before;
      if (before) latest.current.speakAs(before);
    }
    if (!status || status === held.current.status) return undefined;
    let isCurrent = true;
    const read = async () => {
      const message = await fsMessages.doc(status.messageId).get();
      if (!message) return;
      const sender = await getChatMessageSender(message);
      if (isCurrent) begin.current(unescapeText(message.text ?? ''), sender as ChatSender);
    };
    read().catch(catchUnknownError('InputToolbar edit'));
    return () => {
      isCurrent = false;
    };
  }, [status, loading, latest, begin]);

  /** Gives the draft that belongs into the input again, and the voice to who spoke before. */
  const end = () => {
    if (status?.before) input.speakAs(status.before);
    const text = draft.current ?? '';
    draft.current = undefined;
    setEnded(status);
    return text;
  };
  return {
    isEditing,
    /** What is sent now belongs to it. */
    current: isEditing ? status : undefined,
    /** Until the message stands in the input, what was there before would be saved in its place. */
    checkIsHeld: () => !status || held.current?.status === status,
    /** Of a picture only the voice can be changed. */
    isMedia: isEditing && typeof status.messageMediaType === 'number',
    end,
    /** For an edit that could not be saved. */
    resume: () => {
      putAside(input.getText());
      setEnded(undefined);
    },
    cancel: () => {
      const text = end();
      if (campaignId && status) {
        clearChatDataStatus(campaignId, status.messageId, text).catch(
          catchUnknownError('InputToolbar cancel edit'),
        );
      }
      return text;
    },
  };
};
