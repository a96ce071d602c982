import { useMemo } from 'react';
import { useAllAskedToJoinCount } from '../../data/app';
import type { Chat } from '../../data/app/records';
import { AvatarCampaign } from '../../ui/avatar';
import { openFromCampaign } from '../openFromCampaign';
import { BaseItem } from './BaseItem';
import { CampaignDescription } from './CampaignDescription';
import { useCampaignChatProps } from './useCampaignChatProps';
import { useOpenChat } from './useOpenChat';

export interface ChatItemProps {
  item: Chat;
}

export function CampaignItem({ item }: ChatItemProps) {
  const { key, type, status, lookingForPlayers } = item;
  const { loading, unreadCount, lastMessage, messageText } = useCampaignChatProps(key);
  const [askedToJoinCount] = useAllAskedToJoinCount(key, lookingForPlayers);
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
