/*
 * Loads a chat's draft into React state and hands out the function that saves changes.
 */
import { useCallback, useEffect, useState } from 'react';
import { internalError } from '../../core/errors';
import { readDraft, saveDraft } from './drafts';

const LOADING = { loading: true };
const LOADED = { loading: false };

/** The draft with which a chat opens, read once for each chat, and what takes every change of it. */
export const useChatDataRecoveredMessage = (chatId: string | undefined) => {
  const [read, setRead] = useState<{ chatId?: string; text: string }>({ text: '' });
  useEffect(() => {
    if (!chatId) return undefined;
    // An answer that arrives after a switch to another chat is dropped.
    let isCurrent = true;
    const show = (text: string) => {
      if (isCurrent) setRead({ chatId, text });
    };
    readDraft(chatId).then(show, (error: unknown) => {
      internalError(error, `read draft ${chatId}`);
      // A failed read opens an empty input; otherwise the loading would not end.
      show('');
    });
    return () => {
      isCurrent = false;
    };
  }, [chatId]);
  const save = useCallback(
    (text: string) => {
      if (chatId) saveDraft(chatId, text);
    },
    [chatId],
  );
  // Right after a switch the state still holds the former chat's text, which must not show in the
  // new one.
  const isRead = read.chatId === chatId;
  return [isRead ? read.text : '', isRead ? LOADED : LOADING, save] as const;
};
