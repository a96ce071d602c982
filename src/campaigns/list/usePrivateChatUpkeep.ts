import { useEffect } from 'react';
import { CHAT_STATUS } from '../../core/chatEnums';
import { catchInternalError } from '../../core/errors';
import { checkUserIsActive, getUserName, updateChatName, updateChatStatus, useUser } from '../../data/app';
import type { Chat } from '../../data/app/records';

const { LOADING, READY, DELETED, UNAVAILABLE } = CHAT_STATUS;

/** Keeps a private chat's row in step with the public record of the other user. */
export const usePrivateChatUpkeep = ({ key, name, status }: Chat, userId: string | undefined) => {
  const [user, { loading, error }] = useUser(userId);
  // A profile that could not be read says nothing of its user.
  const isUnknown = loading || !!error;
  const isActive = checkUserIsActive(user);
  const currentName = getUserName(userId, user);

  useEffect(() => {
    if (isUnknown) return;
    if (!isActive && status !== DELETED && status !== UNAVAILABLE) {
      updateChatStatus(key, UNAVAILABLE).catch(catchInternalError('PrivateChatItem updateChatStatus'));
    } else if (isActive && status === UNAVAILABLE) {
      updateChatStatus(key, READY).catch(catchInternalError('PrivateChatItem updateChatStatus to READY'));
    }
  }, [key, isUnknown, isActive, status]);

  useEffect(() => {
    if (isUnknown || status === LOADING || name === currentName) return;
    updateChatName(key, currentName).catch(catchInternalError('PrivateChatItem updateChatName'));
  }, [key, isUnknown, status, name, currentName]);
};
