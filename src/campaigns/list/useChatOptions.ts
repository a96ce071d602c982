/*
 * Builds the menu of a chat's row from three sources: the chat itself, the user's own record of it
 * and the user's permissions. Archiving is offered for any chat, muting and reporting depend on
 * permissions, and deleting on the chat being private or left. Entries that do not apply are falsy
 * placeholders, dropped at the end, so the order stays fixed.
 */
import { logEvent } from '../../core/analytics';
import { CHAT_STATUS, CHAT_TYPES } from '../../core/chatEnums';
import { REPORT_CONTEXTS } from '../../core/constants';
import { catchUnknownError } from '../../core/errors';
import { USER_CAMPAIGN_STATUS } from '../../core/fields';
import { useNavigation } from '../../core/navigation';
import { contactIdFromPrivateChatId } from '../../core/privateChat';
import { useUserId } from '../../core/store';
import { Toast } from '../../core/toast';
import { useUserCampaign } from '../../data/app';
import type { Chat } from '../../data/app/records';
import { t, useTranslation } from '../../i18n';
import { confirmDeleteChat } from '../../messaging/chats/confirmDeleteChat';
import { isCampaignMuted } from '../../messaging/chats/mute';
import { updateUserCampaignStatus } from '../../messaging/chats/userCampaigns';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { confirmUnmute, selectMutePeriod } from '../../ui/campaigns';
import type { Option } from '../../ui/options';

/**
 * isArchived is the state before the press, so true means unarchive, which writes null as the
 * status. The event and the toast follow the awaited update and are left out if it fails.
 */
const archive = async ({ key, type }: Chat, isArchived: boolean) => {
  await updateUserCampaignStatus(key, isArchived ? null : USER_CAMPAIGN_STATUS.ARCHIVED);
  logEvent(isArchived ? 'CAMPAIGN_UNARCHIVED' : 'CAMPAIGN_ARCHIVED', { type });
  Toast.success(t(`client:chatList.archive.${isArchived ? 'chatUnarchived' : 'chatArchived'}`));
};

/** What the user can do with a chat from its row. */
export const useChatOptions = (chat: Chat): Option[] => {
  // Inside the hook this t hides the imported one, which archive uses because it is no hook and
  // runs on a press.
  const { t } = useTranslation();
  const navigation = useNavigation();
  const me = useUserId();
  const [record] = useUserCampaign(chat.key);
  const rights = useCampaignPermissions(chat.key);
  const { key, name = '', type, status } = chat;
  const isPrivate = type === CHAT_TYPES.PRIVATE_CHAT;
  // Before its first message a private chat has no record.
  const isArchived = (record ?? chat).userStatus === USER_CAMPAIGN_STATUS.ARCHIVED;
  // Without a record the mute value is undefined. A mute may also be a date, and one that has
  // passed counts as not muted.
  const isMuted = isCampaignMuted(record?.muted);

  const report = () =>
    navigation.navigate(
      'REPORT_CONTENT',
      isPrivate
        ? { context: REPORT_CONTEXTS.USER, userId: contactIdFromPrivateChatId(me, key) ?? undefined }
        : { context: REPORT_CONTEXTS.CAMPAIGN, campaignId: key },
    );

  const options: (Option | false | undefined)[] = [
    {
      title: t(`client:chatList.archive.${isArchived ? 'unarchive' : 'archive'}`),
      icon: 'archive-outline',
      // The press handler does not wait for the update; a failure goes to catchUnknownError with
      // this label.
      onPress: () => void archive(chat, isArchived).catch(catchUnknownError('OptionsMenu onArchive')),
    },
    rights[ACTIONS.CAMPAIGN.MUTE] && {
      title: t(`shared:common.${isMuted ? 'unmute' : 'mute'}`),
      icon: 'bell-off-outline',
      onPress: () => (isMuted ? confirmUnmute : selectMutePeriod)(key),
    },
    rights[ACTIONS.CAMPAIGN.REPORT] && {
      title: t(`client:report.${isPrivate ? 'reportUserProfile' : 'reportCampaign'}`),
      icon: 'flag-outline',
      onPress: report,
    },
    (status === CHAT_STATUS.LEFT_CHAT || isPrivate) && {
      title: t('shared:common.delete'),
      icon: 'trash-2-outline',
      status: 'danger',
      // The last argument tells whether the chat is still a new contact.
      onPress: () => confirmDeleteChat(key, name, type, status === CHAT_STATUS.NEW_CONTACT),
    },
  ];
  return options.filter(option => !!option);
};
