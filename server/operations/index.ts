import mapValues from 'lodash/mapValues';
import type { GroupedType } from '../../src/core/groupedTypes';
import { blockUser } from './account/blockUser';
import { checkEmailVerification } from './account/checkEmailVerification';
import { deleteAccount } from './account/deleteAccount';
import { findByUsername } from './account/findByUsername';
import { initialSetup } from './account/initialSetup';
import { setBadgeCount } from './account/setBadgeCount';
import { updateNotifications } from './account/updateNotifications';
import { updateUser } from './account/updateUser';
import { createCampaign } from './campaigns/createCampaign';
import { deleteCampaign } from './campaigns/deleteCampaign';
import { createInvitation, getInvitation, joinByInvitation } from './campaigns/invitations';
import { addMembers, leaveCampaign, removeMember, setCoGM } from './campaigns/members';
import { deleteOwnRecord, muteChat } from './campaigns/ownRecord';
import { updateCampaign } from './campaigns/updateCampaign';
import type { Operation } from './cloud';
import { deleteMessage } from './messages/deleteMessage';
import { sendMessage } from './messages/sendMessage';
import { updateMessage } from './messages/updateMessage';
import { forActive } from './users';

type Grouped = Partial<Record<GroupedType, Operation>>;

/** For everybody who has signed in: these stand at the beginning and the end of an account. */
const forAccounts: Grouped = {
  USER_INITIAL_SETUP: initialSetup,
  USER_CHECK_EMAIL_VERIFICATION: checkEmailVerification,
  USER_DELETE_ACCOUNT: deleteAccount,
};

/** Everything else is for users whose account is complete and not banned. */
const forUsers: Grouped = {
  CAMPAIGN_CO_GM: setCoGM,
  CAMPAIGN_CREATE: createCampaign,
  CAMPAIGN_DELETE: deleteCampaign,
  CAMPAIGN_UPDATE: updateCampaign,
  INVITE_BY_LINK_CREATE: createInvitation,
  INVITE_BY_LINK_GET: getInvitation,
  INVITE_BY_LINK_JOIN: joinByInvitation,
  MEMBERS_ADD: addMembers,
  MEMBER_LEAVE: leaveCampaign,
  MEMBER_REMOVE: removeMember,
  MESSAGE_DELETE: deleteMessage,
  MESSAGE_UPDATE: updateMessage,
  USER_BLOCK: blockUser,
  USER_CAMPAIGN_DELETE: deleteOwnRecord,
  USER_CAMPAIGN_MUTE: muteChat,
  USER_FIND_BY_USERNAME: findByUsername,
  USER_NOTIF_UPDATE: updateNotifications,
  USER_SET_BADGE_COUNT: setBadgeCount,
  USER_UPDATE: updateUser,
};

/** By the `_groupedType` of "callableGrouped". */
export const grouped: Record<string, Operation> = { ...forAccounts, ...mapValues(forUsers, forActive) };

/** Functions with a name of their own. */
export const direct: Record<string, Operation> = { sendMessage: forActive(sendMessage) };

/** Those that may be called by somebody who has not signed in; `uid` is then an empty text. */
export const open = new Set(['sendFeedback']);
