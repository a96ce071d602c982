import { useMemo } from 'react';
import { MESSAGE_STATUS } from '../../core/constants';
import { deviceDb, fsMessages, useChatUnreadCount } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import { DIRECTION, OP } from '../../data/db/vocabulary';
import { type Translate, useTranslation } from '../../i18n';
import { getShownText } from '../../messaging/display/shownText';

/** The newest message of a chat on this device, whatever became of it; a gap is none. */
export const useCampaignLastMessage = (chatId: string) => {
  const query = useMemo(
    () =>
      fsMessages
        .where('campaignId', OP.EQUAL, chatId)
        .where('status', OP.NOT_EQUAL, MESSAGE_STATUS.MISSING)
        .orderBy('seq', DIRECTION.DESCENDING)
        .limit(1),
    [chatId],
  );
  const [messages, meta, ref] = deviceDb.useCollection(query);
  return [messages?.[0], meta, ref] as const;
};

const getPreview = (message: LocalMessage | undefined, t: Translate) => {
  if (message?.image || message?.media) return `📷 ${t('shared:common.picture')}`;
  return message && getShownText(message, t);
};

/** What the row of a campaign or private chat tells of its messages. */
export const useCampaignChatProps = (chatId: string) => {
  const { t } = useTranslation();
  const [lastMessage, { loading }] = useCampaignLastMessage(chatId);
  const [unreadCount] = useChatUnreadCount(chatId);
  const messageText = getPreview(lastMessage, t);
  return { loading, lastMessage, unreadCount, dice: lastMessage?.dice, messageText };
};
