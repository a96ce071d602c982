/*
 * Builds the menu buttons for another user: message, mute, report and block. Their labels and
 * states follow from the private chat of the two users, its record and the block info, and so
 * change with each of these. Blocking runs through confirmBlockUser to useBlockUser, whose
 * progress comes back as the loading state of the same button.
 */
import { navigateToChat } from '../../app/navigation';
import { CHAT_TYPES } from '../../core/chatEnums';
import { REPORT_CONTEXTS } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { getPrivateChatId } from '../../core/privateChat';
import { useUserId } from '../../core/store';
import { getUserName, type User, useUserCampaign, useUserContactBlockInfo } from '../../data/app';
import { useTranslation } from '../../i18n';
import { isCampaignMuted } from '../../messaging/chats/mute';
import { confirmUnmute, selectMutePeriod } from '../../ui/campaigns';
import type { MenuButton } from '../../ui/kit';
import { confirmBlockUser } from './confirmBlockUser';
import { useBlockUser } from './useBlockUser';

/** What can be done with another user. */
export const useUserActionButtons = (userId: string, user: User | undefined): MenuButton[] => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Made from both user ids. Without a chat id, the presses for message and mute do nothing.
  const chatId = getPrivateChatId(useUserId(), userId);
  // The mute state is read from the record under the chat's id; without a record there is nothing
  // to mute and the button is disabled.
  const [record] = useUserCampaign(chatId);
  // anyBlock disables message and mute. blocked sets the direction of the last button, which stays
  // enabled so that a block can be ended.
  const { blocked, anyBlock } = useUserContactBlockInfo(userId);
  const [changeBlock, isChanging] = useBlockUser(userId, 'UserPublicProfile blockUser');
  const isMuted = isCampaignMuted(record?.muted);
  return [
    {
      title: t('client:user.actions.message'),
      icon: 'message-square-outline',
      disabled: anyBlock,
      onPress: () => chatId && navigateToChat(CHAT_TYPES.PRIVATE_CHAT, chatId),
    },
    {
      title: t(`client:user.actions.${isMuted ? 'unmute' : 'mute'}`),
      icon: isMuted ? 'bell-off-outline' : 'bell-outline',
      disabled: anyBlock || !record,
      // Ending a mute asks for a confirmation, starting one for a period.
      onPress: () => chatId && (isMuted ? confirmUnmute(chatId) : selectMutePeriod(chatId)),
    },
    {
      title: t('client:user.actions.report'),
      icon: 'flag-outline',
      onPress: () => navigation.navigate('REPORT_CONTENT', { context: REPORT_CONTEXTS.USER, userId }),
    },
    {
      title: t(`client:user.actions.${blocked ? 'unblock' : 'block'}`),
      icon: 'slash',
      loading: isChanging,
      // The dialog and the change use the same blocked value, so what is done is what was asked:
      // with blocked true it offers to unblock and then calls changeBlock(false). The result can
      // be dropped, because changeBlock reports a failure itself.
      onPress: () => confirmBlockUser(blocked, getUserName(userId, user), () => void changeBlock(!blocked)),
    },
  ];
};
