import isEqual from 'lodash/isEqual';
import { type ComponentType, memo } from 'react';
import { CHAT_TYPES, type ChatType } from '../../core/chatEnums';
import { AtjItem } from './AtjItem';
import { CampaignItem, type ChatItemProps } from './CampaignItem';
import { PrivateChatItem } from './PrivateChatItem';

const ITEMS: Record<ChatType, ComponentType<ChatItemProps>> = {
  [CHAT_TYPES.CAMPAIGN]: CampaignItem,
  [CHAT_TYPES.PRIVATE_CHAT]: PrivateChatItem,
  [CHAT_TYPES.ATJ]: AtjItem,
};

/** Drawn again only when its own row has changed: each result of the list brings all rows anew. */
export const ChatItem = memo(function ChatItem(props: ChatItemProps) {
  const Item = ITEMS[props.item.type];
  return <Item {...props} />;
}, isEqual);
ChatItem.displayName = 'ChatItem';
