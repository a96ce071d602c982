/*
 * Draws a private chat's row in the list. The other person's id is worked out from the chat's key
 * and the user's own id, and feeds the title, the avatar and the upkeep hook; the message preview
 * comes from useCampaignChatProps. PrivateChatDescription then decides between a notice of
 * deletion, a placeholder and the text itself.
 */
import { useMemo } from 'react';
import { showInterstitialAd } from '../../app/ads';
import { CHAT_STATUS, type ChatStatus } from '../../core/chatEnums';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { useUserId } from '../../core/store';
import type { LocalMessage } from '../../data/app/records';
import { checkIsMessageGone } from '../../messaging/queue/changes';
import { AvatarUser } from '../../ui/avatar';
import { ChatDeleted } from '../../ui/message';
import { UserOnlyName } from '../../ui/names';
import { BaseItem } from './BaseItem';
import type { ChatItemProps } from './CampaignItem';
import { DescriptionParsedText, DescriptionText, NoMessagesYet } from './descriptions';
import { useCampaignChatProps } from './useCampaignChatProps';
import { useOpenChat } from './useOpenChat';
import { usePrivateChatUpkeep } from './usePrivateChatUpkeep';

interface DescriptionProps {
  chatId: string;
  status: ChatStatus;
  lastMessage?: LocalMessage;
  messageText?: string;
}

/** Only the user's own messages say whose they are. */
export function PrivateChatDescription({ chatId, status, lastMessage, messageText }: DescriptionProps) {
  const me = useUserId();
  // Comes first, so a deleted message is shown as such even for a new contact or when it has no
  // text left.
  if (checkIsMessageGone(lastMessage)) return <ChatDeleted message={lastMessage} category="c1" />;
  // For a new contact the placeholder wins even if a message with text is there.
  if (!messageText || status === CHAT_STATUS.NEW_CONTACT) return <NoMessagesYet status={status} />;
  return (
    <DescriptionText>
      {!!me && lastMessage?.player === me && (
        <>
          <UserOnlyName userId={me} canShowYou hideWarriorBadge category="c2" style={{ fontSize: 13 }} />
          {': '}
        </>
      )}
      <DescriptionParsedText campaignId={chatId} text={messageText} />
    </DescriptionText>
  );
}

export function PrivateChatItem({ item }: ChatItemProps) {
  const { key, type, status } = item;
  // A null result becomes undefined, so that what follows has one form of missing id to handle.
  const userId = contactIdFromPrivateChatId(useUserId(), key) ?? undefined;
  usePrivateChatUpkeep(item, userId);
  const { loading, unreadCount, lastMessage, messageText } = useCampaignChatProps(key);
  const openChat = useOpenChat(type, key);
  // Kept as one object while the id stays the same, so a redraw of this row does not by itself
  // give the avatar new props.
  const avatarProps = useMemo(() => ({ userId }), [userId]);
  return (
    <BaseItem
      item={item}
      title={<UserOnlyName userId={userId} />}
      AvatarComponent={AvatarUser}
      avatarProps={avatarProps}
      unreadCount={unreadCount}
      description={
        !loading && <PrivateChatDescription {...{ chatId: key, status, lastMessage, messageText }} />
      }
      onPress={() => showInterstitialAd(openChat)}
    />
  );
}
