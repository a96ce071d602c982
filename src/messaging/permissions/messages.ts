import {
  MESSAGE_CHANGE_TYPES,
  MESSAGE_STATUS,
  type MessageChangeType,
  type MessageStatus,
} from '../../core/constants';
import { isNarrator, isNPC } from '../senders/codes';
import { haveOnlyUnreadableRolls } from '../text/markers';
import { evaluate, hasAll, isOneOf } from './evaluate';
import {
  type CampaignRecord,
  type CampaignStatus,
  getCampaignRole,
  getCampaignStatus,
  isCharacterPlayer,
  isGM,
  isOwner,
  type Maybe,
  ROLES,
  type Role,
  STATUS,
} from './roles';

/** A message of the cloud, which has no `status`, or a row of the device. */
export interface MessageRecord {
  player?: string | null;
  character?: string | null;
  text?: string | null;
  origText?: string | null;
  dice?: boolean | null;
  image?: string | null;
  media?: string | null;
  system?: boolean | string | null;
  change?: MessageChangeType | null;
  status?: MessageStatus | null;
  _deleted?: boolean | null;
}

export const MESSAGE_ROLES = {
  SENDER: 'SENDER',
  /** The message speaks in a voice that the user may use. */
  ASSIGNED_CHARACTER: 'ASSIGNED_CHARACTER',
} as const;
type MessageRole = keyof typeof MESSAGE_ROLES;

export const MESSAGE_PERMISSIONS_STATUS = {
  SYNCED: 'SYNCED',
  TEXT: 'TEXT',
  NOT_EDITED: 'NOT_EDITED',
  NOT_DELETED: 'NOT_DELETED',
  /** The server has written nothing into it. */
  NOT_PROCESSED: 'NOT_PROCESSED',
  /** No die has fallen in it: a roll that nobody could read is one to take back. */
  NOT_ROLLED: 'NOT_ROLLED',
} as const;
type MessageFact = keyof typeof MESSAGE_PERMISSIONS_STATUS;

export const MESSAGE_ACTIONS = {
  EDIT_MESSAGE: 'EDIT_MESSAGE',
  DELETE_SELF_MESSAGE: 'DELETE_SELF_MESSAGE',
  DELETE_OWNER_MESSAGE: 'DELETE_OWNER_MESSAGE',
} as const;
type MessageAction = keyof typeof MESSAGE_ACTIONS;

interface Row {
  campaignRoles: readonly Role[];
  campaignStatus?: readonly CampaignStatus[];
  messageRolesAll?: readonly MessageRole[];
  messageStatus?: readonly MessageFact[];
}

const { OWNER, GM, PLAYER } = ROLES;
const { SENDER, ASSIGNED_CHARACTER } = MESSAGE_ROLES;
const { SYNCED, NOT_DELETED, NOT_PROCESSED, NOT_ROLLED } = MESSAGE_PERMISSIONS_STATUS;

const OWN_MESSAGE = {
  campaignRoles: [OWNER, GM, PLAYER],
  campaignStatus: [STATUS.NOT_DELETED],
  messageRolesAll: [SENDER, ASSIGNED_CHARACTER],
} satisfies Row;

export const MESSAGE_PERMISSIONS: Readonly<Record<MessageAction, Row>> = {
  EDIT_MESSAGE: { ...OWN_MESSAGE, messageStatus: [SYNCED, NOT_DELETED, NOT_PROCESSED] },
  DELETE_SELF_MESSAGE: { ...OWN_MESSAGE, messageStatus: [SYNCED, NOT_DELETED, NOT_ROLLED] },
  DELETE_OWNER_MESSAGE: {
    campaignRoles: [OWNER],
    campaignStatus: [STATUS.CAMPAIGN, STATUS.NOT_DELETED],
    messageStatus: [SYNCED, NOT_DELETED, NOT_ROLLED],
  },
};

const isAssignedVoice = (campaign: Maybe<CampaignRecord>, code: Maybe<string>, userId: Maybe<string>) =>
  !code ||
  isOwner(campaign, userId) ||
  isGM(campaign, userId) ||
  isNPC(code) ||
  isNarrator(code) ||
  isCharacterPlayer(campaign, userId, code);

export const getMessageRoles = (
  campaign: Maybe<CampaignRecord>,
  message: Maybe<MessageRecord>,
  userId: Maybe<string>,
) => {
  const roles: MessageRole[] = [];
  if (!campaign || !message || !userId) return roles;
  if (message.player === userId) roles.push(SENDER);
  if (isAssignedVoice(campaign, message.character, userId)) roles.push(ASSIGNED_CHARACTER);
  return roles;
};

export const getMessageStatus = (message: Maybe<MessageRecord>) => {
  if (!message) return [];
  const { change, status } = message;
  const { DELETED_OWNER, DELETED_SELF, EDITED } = MESSAGE_CHANGE_TYPES;
  const facts: [MessageFact, boolean][] = [
    ['NOT_DELETED', !message._deleted && change !== DELETED_OWNER && change !== DELETED_SELF],
    ['NOT_EDITED', change !== EDITED],
    ['NOT_PROCESSED', !message.origText],
    ['NOT_ROLLED', !message.origText || haveOnlyUnreadableRolls(message.text)],
    ['TEXT', !message.dice && !message.image && !message.media],
    ['SYNCED', (status ?? MESSAGE_STATUS.SYNC) === MESSAGE_STATUS.SYNC],
  ];
  return facts.filter(([, holds]) => holds).map(([fact]) => fact);
};

/**
 * What a user may do to a message. A system message names the member who caused it as its `player`, who could else
 * rewrite what it reports: nobody may change one.
 */
export const getMessagePermissions = (
  campaign: Maybe<CampaignRecord>,
  message: Maybe<MessageRecord>,
  userId: Maybe<string>,
) => {
  const role = getCampaignRole(campaign, userId);
  const campaignStatuses = getCampaignStatus(campaign);
  const messageRoles = getMessageRoles(campaign, message, userId);
  const messageStatuses = message?.system ? [] : getMessageStatus(message);
  return evaluate(
    MESSAGE_PERMISSIONS,
    row =>
      isOneOf(row.campaignRoles, role) &&
      hasAll(campaignStatuses, row.campaignStatus) &&
      hasAll(messageRoles, row.messageRolesAll) &&
      hasAll(messageStatuses, row.messageStatus),
  );
};

/** Whether there is anything to edit: of a picture only the voice, and in a private chat everybody has just one. */
export const checkCanEdit = (
  campaign: Maybe<CampaignRecord>,
  message: Maybe<MessageRecord>,
  userId: Maybe<string>,
) =>
  getMessagePermissions(campaign, message, userId).EDIT_MESSAGE &&
  !(campaign?.contact && (message?.media || message?.image));
