import { MAX_VALUES } from '../../core/constants';
import { ACTIONS, type Action } from './actions';
import { evaluateRoles, type RoleRow } from './evaluate';
import {
  type CampaignRecord,
  type CampaignStatus,
  findCharacter,
  getCampaignRole,
  getCampaignStatus,
  isCharacterPlayer,
  type Maybe,
  ROLES,
  type Role,
  STATUS,
} from './roles';

type Row = RoleRow<
  Role,
  CampaignStatus,
  [campaign: Maybe<CampaignRecord>, userId: Maybe<string>, characterId: Maybe<string>]
>;

/** Whether so many more users can join. */
export const hasRoomForMembers = (campaign: Maybe<CampaignRecord>, count = 1) =>
  !!campaign?.membersArray && campaign.membersArray.length + count <= MAX_VALUES.MEMBERS_PER_CAMPAIGN;

const canCopy: Row = (role, campaign) => {
  if (campaign?.contact || campaign?._deleted) return false;
  if (role === ROLES.OWNER) return true;
  return (role === ROLES.GM || role === ROLES.PLAYER) && !campaign?.dontAllowCopying;
};

/** Says nothing about membership: `checkCanSendAs` does. */
const canSendAsCharacter: Row = (role, campaign, userId, characterId) => {
  if (campaign?.contact || campaign?._deleted) return false;
  const character = findCharacter(campaign, characterId);
  if (!character || character.deleted) return false;
  return role === ROLES.OWNER || role === ROLES.GM || isCharacterPlayer(campaign, userId, characterId);
};

const { OWNER, GM, PLAYER, CHARACTER } = ROLES;
const { CAMPAIGN, NOT_DELETED, TUTORIAL, NOT_TUTORIAL } = STATUS;
const ACTIVE = [CAMPAIGN, NOT_DELETED];
const ACTIVE_TUTORIAL = [...ACTIVE, TUTORIAL];

/** CHARACTER stands only where a right concerns the character that the caller names. */
export const PERMISSIONS: Readonly<Record<Action, Row>> = {
  [ACTIONS.CAMPAIGN.EDIT]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_CO_GM]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_PUBLIC_MACROS]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_PRIVATE_MACROS]: { roles: [OWNER, GM, PLAYER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_CAN_COPY]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_PERSONAL_SETTINGS]: { roles: [OWNER, GM, PLAYER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.EDIT_LFP]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.ENABLE_LFP]: {
    roles: [OWNER],
    status: ACTIVE,
    function: (_role, campaign) => hasRoomForMembers(campaign),
  },
  [ACTIONS.CAMPAIGN.INVITE_BY_LINK]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.INVITE_MEMBER]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.REMOVE_MEMBER]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.MEMBER_LEAVE]: { roles: [GM, PLAYER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.DELETE]: { roles: [OWNER], status: ACTIVE },
  [ACTIONS.CAMPAIGN.COPY]: canCopy,
  [ACTIONS.CAMPAIGN.MUTE]: { roles: [OWNER, GM, PLAYER], status: [NOT_DELETED] },
  [ACTIONS.CAMPAIGN.REPORT]: { roles: [GM, PLAYER], status: [NOT_TUTORIAL] },

  [ACTIONS.CAMPAIGN_TUTORIAL.SEND_MESSAGE]: { roles: [PLAYER], status: ACTIVE_TUTORIAL },
  [ACTIONS.CAMPAIGN_TUTORIAL.DELETE]: { roles: [PLAYER], status: ACTIVE_TUTORIAL },
  [ACTIONS.CAMPAIGN_TUTORIAL.TRANSFER]: { roles: [PLAYER], status: ACTIVE_TUTORIAL },

  [ACTIONS.CHAT.SEND_MESSAGE]: { roles: [OWNER, GM, PLAYER, CHARACTER], status: [NOT_DELETED] },
  [ACTIONS.CHAT.SEND_MESSAGE_IMAGE]: { roles: [OWNER, GM, PLAYER, CHARACTER], status: [NOT_DELETED] },
  [ACTIONS.CHAT.SEND_MESSAGE_DICE]: { roles: [OWNER, GM, PLAYER, CHARACTER], status: [NOT_DELETED] },
  [ACTIONS.CHAT.SEND_MESSAGE_AS_NARRATOR]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CHAT.SEND_MESSAGE_AS_NPC]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CHAT.SEND_MESSAGE_AS_CHAR]: canSendAsCharacter,

  [ACTIONS.CHARACTER.VIEW_NPC]: { roles: [OWNER, GM], status: [CAMPAIGN] },
  [ACTIONS.CHARACTER.CREATE]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CHARACTER.DELETE]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CHARACTER.EDIT]: { roles: [OWNER, GM, CHARACTER], status: ACTIVE },
  [ACTIONS.CHARACTER.ASSIGN]: { roles: [OWNER, GM], status: ACTIVE },

  [ACTIONS.CHARACTER_FIELDS.VIEW_HIDDEN]: { roles: [OWNER, GM, CHARACTER], status: [CAMPAIGN] },
  [ACTIONS.CHARACTER_FIELDS.EDIT]: { roles: [OWNER, GM, CHARACTER], status: ACTIVE },
  [ACTIONS.CHARACTER_FIELDS.EDIT_LOCKED]: { roles: [OWNER, GM], status: ACTIVE },
  [ACTIONS.CHARACTER_INVENTORY.EDIT]: { roles: [OWNER, GM, CHARACTER], status: ACTIVE },
};

/** What a user may do in a campaign or private chat, or with one of its characters. */
export const getCampaignPermissions = (
  campaign: Maybe<CampaignRecord>,
  userId: Maybe<string>,
  characterId?: Maybe<string>,
) =>
  evaluateRoles(
    PERMISSIONS,
    getCampaignRole(campaign, userId, characterId),
    getCampaignStatus(campaign),
    campaign,
    userId,
    characterId,
  );
