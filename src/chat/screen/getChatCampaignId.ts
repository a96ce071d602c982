import { CHAT_TYPES, type ChatType } from '../../core/chatEnums';
import { getPrivateChatId } from '../../core/privateChat';

/** The chat that a route shows; nothing for one that leads to none. */
export const getChatCampaignId = (
  currentUserId: string | null | undefined,
  params: { type?: ChatType; id?: string } | undefined,
) => {
  switch (params?.type) {
    case CHAT_TYPES.CAMPAIGN:
      return params.id || undefined;
    case CHAT_TYPES.PRIVATE_CHAT:
      return getPrivateChatId(currentUserId, params.id) ?? undefined;
    default:
      return undefined;
  }
};
