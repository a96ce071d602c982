import { ATJ_STATUS } from '../../core/constants';
import type { Chat, JoinRequest } from '../../data/app';

/**
 * A campaign that has accepted the user stands in the list with the answer to their request. Its own row comes when they
 * have seen that.
 */
export const leaveOutJoined = (
  chats: Chat[],
  requests: readonly JoinRequest[] = [],
  selected?: string | null,
) => {
  const answered = new Set(
    requests
      .filter(({ key, status }) => status === ATJ_STATUS.ACCEPTED && chats.some(chat => chat.key === key))
      .map(({ campaignId }) => campaignId),
  );
  return answered.size ? chats.filter(({ key }) => key === selected || !answered.has(key)) : chats;
};
