/*
 * Builds the list of actions for one message and carries them out when pressed. getMessageOptions
 * reads the campaign, works out the rights of the current user and pairs every possible action
 * with a flag; those whose flag is set are returned. The actions themselves copy, navigate, start
 * an edit or ask to confirm a deletion.
 */
import { type AnalyticsEvent, logEvent } from '../../../core/analytics';
import { MESSAGE_CHANGE_TYPES, REPORT_CONTEXTS } from '../../../core/constants';
import { isMobile } from '../../../core/env';
import { catchUnknownError } from '../../../core/errors';
import { host } from '../../../core/host';
import { getUserId } from '../../../core/store';
import { wait } from '../../../core/wait';
import { checkIsDedaVuv, fsCampaigns } from '../../../data/app';
import type { LocalMessage } from '../../../data/app/records';
import type { Translate } from '../../../i18n';
import { CHAT_DATA_STATUS } from '../../../messaging/chats/chatData';
import { updateChatDataStatus } from '../../../messaging/chats/chatDataRecord';
import { getShownText } from '../../../messaging/display/shownText';
import { checkCanEdit, getMessagePermissions } from '../../../messaging/permissions/messages';
import { confirmDeleteMessage } from '../../../messaging/queue/changes';
import { stripHtml, unescapeText } from '../../../messaging/text/escaping';
import { copyTextToClipboard } from '../../../ui/kit';
import { translateRolls } from '../../../ui/message';
import type { Option } from '../../../ui/options';
import { openUserProfile } from '../messageHeaderNavigation';

const copy = (event: AnalyticsEvent, text?: string) => {
  logEvent(event);
  // Tags are stripped before escapes are undone: the other way round, an unescaped angle bracket
  // could be taken for the start of a tag.
  copyTextToClipboard(unescapeText(stripHtml(text)));
};

/** The input can't take the focus on a phone while the sheet is on its way down. */
const SHEET_LEAVES_MS = 500;

const startEditing = async ({ campaignId, key, mediaType }: LocalMessage) => {
  if (isMobile) await wait(SHEET_LEAVES_MS);
  // Editing starts by a change of the chat's stored status, which names the message by its key,
  // and not by a call to the input.
  await updateChatDataStatus(campaignId, CHAT_DATA_STATUS.EDITING, key, mediaType);
};

/** What the user can do with a message now, in the order in which it is offered. */
export const getMessageOptions = async (message: LocalMessage, t: Translate): Promise<Option[]> => {
  const { key, campaignId, player, origText, mediaType } = message;
  const userId = getUserId();
  // Read anew for each list, so that the rights fit the campaign as it is when the menu asks.
  const campaign = await fsCampaigns.doc(campaignId).get();
  const rights = getMessagePermissions(campaign, message, userId);
  // Reporting and the profile make sense for other people alone, so both the user and the bot are
  // left out.
  const isFromOther = player !== userId && !checkIsDedaVuv(player);

  const entries: [isOffered: boolean, option: Option][] = [
    [
      typeof mediaType !== 'number',
      {
        title: t('client:chat.message.copyText'),
        icon: 'clipboard-outline',
        // What is copied is the text as shown, with its rolls translated; a missing text becomes
        // an empty string.
        onPress: () => copy('CHAT_MESSAGE_COPIED', translateRolls(getShownText(message, t) ?? '', t)),
      },
    ],
    [
      !!origText,
      {
        title: t('client:chat.message.copyOriginalText'),
        icon: 'text-outline',
        // Copied without translateRolls, so a roll stays in the form in which it was written, such
        // as //d20//.
        onPress: () => copy('CHAT_MESSAGE_COPIED_ORIGINAL', origText),
      },
    ],
    [
      isFromOther,
      {
        title: t('client:report.reportMessage'),
        icon: 'flag-outline',
        onPress: () =>
          host.navigate('REPORT_CONTENT', {
            context: REPORT_CONTEXTS.MESSAGE,
            userId: player,
            campaignId,
            messageId: key,
          }),
      },
    ],
    [
      isFromOther,
      {
        title: t('client:contextActions.viewUserProfile'),
        icon: 'person-outline',
        onPress: () => {
          logEvent('CHAT_MESSAGE_VIEW_USER_PROFILE');
          openUserProfile(player);
        },
      },
    ],
    [
      checkCanEdit(campaign, message, userId),
      {
        title: t('client:chat.message.editMessage'),
        icon: 'edit-outline',
        // onPress does not wait for the edit to start, so a failure has to be caught at this
        // point.
        onPress: () => void startEditing(message).catch(catchUnknownError('editMessage')),
      },
    ],
    [
      rights.DELETE_SELF_MESSAGE,
      {
        title: t('client:chat.message.deleteMessage'),
        icon: 'trash-outline',
        status: 'danger',
        onPress: () => confirmDeleteMessage(key, MESSAGE_CHANGE_TYPES.DELETED_SELF),
      },
    ],
    [
      rights.DELETE_OWNER_MESSAGE && !rights.DELETE_SELF_MESSAGE,
      {
        title: t('client:chat.message.deleteMemberMessage'),
        icon: 'alert-triangle-outline',
        status: 'danger',
        // An owner may hold both rights over an own message. The flag above then leaves this entry
        // out, so that one message does not offer two ways to delete it.
        onPress: () => confirmDeleteMessage(key, MESSAGE_CHANGE_TYPES.DELETED_OWNER),
      },
    ],
  ];
  // Filtering keeps the order of the entries. For an own text that may be edited and deleted this
  // leaves copy, edit and delete.
  return entries.filter(([isOffered]) => isOffered).map(([, option]) => option);
};
