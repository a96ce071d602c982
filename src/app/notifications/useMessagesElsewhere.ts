import uniq from 'lodash/uniq';
import { useEffect } from 'react';
import { getSyncTimestamp } from '../../core/clock';
import { isWeb } from '../../core/env';
import { catchInternalError } from '../../core/errors';
import { useUserId } from '../../core/store';
import { getSyncData, ROUTE_SELECTED_CAMPAIGN } from '../../core/syncData';
import { SECOND } from '../../core/time';
import { fsChats, fsUserCampaigns } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import { OP } from '../../data/db/vocabulary';
import { t } from '../../i18n';
import { isCampaignMuted } from '../../messaging/chats/mute';
import { getUnreadQuery } from '../../messaging/messages/readPositions';
import { say } from '../../platform/say';

/** What comes meanwhile is told with it. */
const GATHERING = 2 * SECOND;

/** Names the chats in which the user wants to hear of new messages; the one that is open reads its own. */
const tell = async (userId: string, messages: readonly LocalMessage[]) => {
  const open = getSyncData(ROUTE_SELECTED_CAMPAIGN);
  const ids = uniq(messages.map(({ campaignId }) => campaignId)).filter(id => id !== open);
  const records = await fsUserCampaigns(userId).getList(ids);
  const calling = ids.filter((_, i) => !isCampaignMuted(records[i]?.muted));
  if (!calling.length) return;
  const chats = await fsChats.getList(calling);
  const unreadCount = messages.filter(({ campaignId }) => calling.includes(campaignId)).length;
  const news = { unreadCount, formattedUnreadCount: String(unreadCount) };
  const names = chats.flatMap(chat => chat?.name || []);
  say(`${names.join(', ')}: ${t('client:chat.scrollToPresent.newMessages', news)}`);
};

const follow = (userId: string) => {
  let since = getSyncTimestamp();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const queryNews = () => getUnreadQuery(userId).where('changedAt', OP.GREATER_THAN, since);
  const gather = async () => {
    timer = undefined;
    const found = await queryNews().get();
    since = new Date(Math.max(Number(since), ...found.map(({ changedAt }) => Number(changedAt))));
    // An edit is none.
    await tell(
      userId,
      found.filter(({ change }) => !change),
    );
  };
  const release = queryNews().onSnapshot(found => {
    if (found.length)
      timer ??= setTimeout(() => void gather().catch(catchInternalError('useMessagesElsewhere')), GATHERING);
  });
  return () => {
    release();
    clearTimeout(timer);
  };
};

/** Browsers get no pushes: there those who listen to the page are told which other chats have new messages. */
export const useMessagesElsewhere = () => {
  const userId = useUserId();
  useEffect(() => (isWeb && userId ? follow(userId) : undefined), [userId]);
};
