import { useEffect, useMemo, useRef } from 'react';
import { isWeb } from '../../core/env';
import { useAllAskedToJoinCount } from '../../data/app';
import type { Chat } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { say } from '../../platform/say';
import { AvatarCampaign } from '../../ui/avatar';
import { openFromCampaign } from '../openFromCampaign';
import { BaseItem } from './BaseItem';
import { CampaignDescription } from './CampaignDescription';
import { useCampaignChatProps } from './useCampaignChatProps';
import { useOpenChat } from './useOpenChat';

export interface ChatItemProps {
  item: Chat;
}

/** Browsers get no pushes: there those who listen to the page hear that somebody has asked to join. */
const useRequestsAloud = (name = '', count?: number) => {
  const { t } = useTranslation();
  const known = useRef(count);
  useEffect(() => {
    const isNew = !!count && count > (known.current ?? Infinity);
    if (isWeb && isNew) say(`${name}, ${t('shared:terms.askingToJoin')}: ${count}`);
    known.current = count;
  }, [name, count, t]);
};

export function CampaignItem({ item }: ChatItemProps) {
  const { key, type, name, status, lookingForPlayers } = item;
  const { loading, unreadCount, lastMessage, messageText } = useCampaignChatProps(key);
  const [askedToJoinCount] = useAllAskedToJoinCount(key, lookingForPlayers);
  useRequestsAloud(name, askedToJoinCount);
  const openChat = useOpenChat(type, key);
  const avatarProps = useMemo(() => ({ campaignId: key }), [key]);
  return (
    <BaseItem
      item={item}
      AvatarComponent={AvatarCampaign}
      avatarProps={avatarProps}
      unreadCount={unreadCount}
      askedToJoinCount={askedToJoinCount}
      isLookingForPlayers={lookingForPlayers}
      description={!loading && <CampaignDescription {...{ chatId: key, status, lastMessage, messageText }} />}
      onPress={() => openFromCampaign(key, openChat)}
    />
  );
}
