import { type ComponentType, memo } from 'react';
import { CHAT_STATUS, type ChatStatus } from '../../core/chatEnums';
import { MAX_ATJ_BADGE, MAX_MESSAGES_BADGE } from '../../core/clientConstants';
import { useTranslation } from '../../i18n';
import type { AvatarProps } from '../../ui/avatar';
import { BadgeCounter, useTheme } from '../../ui/kit';
import { Mark } from './Mark';

/** Whose picture it is: each avatar takes one of them. */
interface Subject {
  campaignId?: string;
  userId?: string;
  atjId?: string;
}

export interface ChatAvatar {
  AvatarComponent: ComponentType<AvatarProps & Subject>;
  avatarProps: AvatarProps & Subject;
}

interface Props extends ChatAvatar {
  title?: string;
  status: ChatStatus;
  unreadCount?: number;
  askedToJoinCount?: number;
}

/** Before a chat is loaded there is nothing to open. */
export const checkIsChatActive = (status: ChatStatus) =>
  status !== CHAT_STATUS.LOADING && status !== CHAT_STATUS.ERROR;

/** The chat's picture with what is new in it. */
export const ChatItemAvatar = memo(function ChatItemAvatar({
  title,
  status,
  unreadCount,
  askedToJoinCount,
  AvatarComponent,
  avatarProps,
}: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const ground = theme.backgroundBasicColor3;
  const isActive = checkIsChatActive(status);
  return (
    <AvatarComponent
      size="large"
      title={title}
      badge={
        isActive &&
        !!unreadCount && (
          <Mark
            name={t('client:chat.scrollToPresent.newMessages', {
              unreadCount,
              formattedUnreadCount: String(unreadCount),
            })}
          >
            <BadgeCounter
              counter={unreadCount}
              max={MAX_MESSAGES_BADGE}
              textCategory="s2"
              borderColor={ground}
            />
          </Mark>
        )
      }
      badgeTop={
        isActive &&
        !!askedToJoinCount && (
          <Mark name={`${t('shared:terms.askingToJoin')}: ${askedToJoinCount}`}>
            <BadgeCounter
              counter={askedToJoinCount}
              max={MAX_ATJ_BADGE}
              textCategory="s2"
              color={theme.colorInfo500}
              borderColor={ground}
            />
          </Mark>
        )
      }
      {...avatarProps}
    />
  );
});
ChatItemAvatar.displayName = 'ChatItemAvatar';
