import { useMemo } from 'react';
import { CHAT_TYPES } from '../../../core/chatEnums';
import { useUserId } from '../../../core/store';
import type { Campaign } from '../../../data/app/records';
import { useTranslation } from '../../../i18n';
import { checkCampaignIsDeleted } from '../../../messaging/chats/campaigns';
import { ReadOnlyWarning } from '../../../ui/campaigns';
import { OnlineDot, View } from '../../../ui/kit';
import { ChatHeader, HeaderSubtitle } from './ChatHeader';
import { useUsersOnlineList } from './useUsersOnlineList';

function MembersOnline({ membersIds }: { membersIds: readonly string[] | undefined }) {
  const { t } = useTranslation();
  const me = useUserId();
  const others = useMemo(() => membersIds?.filter(userId => userId !== me), [membersIds, me]);
  const onlineCount = useUsersOnlineList(others).filter(Boolean).length;
  if (!onlineCount) return null;
  return (
    <View row align="center" style={{ maxWidth: '100%' }}>
      <OnlineDot onlineCount={onlineCount} />
      <HeaderSubtitle>{t('client:chat.membersOnline', { onlineCount })}</HeaderSubtitle>
    </View>
  );
}

export function CampaignChatHeader({ campaign }: { campaign?: Campaign }) {
  return (
    <ChatHeader
      type={CHAT_TYPES.CAMPAIGN}
      title={campaign?.name}
      avatarUrl={campaign?.avatarUrl}
      subtitle={
        checkCampaignIsDeleted(campaign) ? (
          <ReadOnlyWarning />
        ) : (
          <MembersOnline membersIds={campaign?.membersArray} />
        )
      }
    />
  );
}
