import { USERS_NOTIF_FIELDS } from '../../src/core/fields';
import {
  ACTIVITY,
  ASKING_TO_JOIN,
  BANS,
  CAMPAIGN_SETTINGS,
  CAMPAIGNS,
  CHARACTERS,
  CONTACTS,
  DEVICE_USERS,
  INVITES,
  JOBS,
  LOOOKING_FOR_PLAYERS,
  MESSAGES,
  NOTIF,
  PATRONS_OBJ,
  SHEET_TEMPLATES,
  USERS,
  USERS_BLOCKS,
  USERS_CAMPAIGNS,
  USERS_DEVICES,
  USERS_NOTIF,
  USERS_PRIVATE,
} from '../../src/core/paths';

/** Where everything lies. What the ids are checked against (`args.ts`) keeps each path what it looks like. */

// Documents

/** "campaigns/characters" for every character: the kind of a document. */
export const collectionsOf = (path: string) =>
  path
    .split('/')
    .filter((_, i) => i % 2 === 0)
    .join('/');

/** Of a private chat too. */
export const campaignPath = (campaignId: string) => `${CAMPAIGNS}/${campaignId}`;
/** The number of the newest message. */
export const counterPath = (campaignId: string) => `${CAMPAIGN_SETTINGS}/${campaignId}`;
export const messagePath = (campaignId: string, messageId: string) =>
  `${campaignPath(campaignId)}/${MESSAGES}/${messageId}`;
export const characterPath = (campaignId: string, characterId: string) =>
  `${campaignPath(campaignId)}/${CHARACTERS}/${characterId}`;
export const templatePath = (campaignId: string) =>
  `${campaignPath(campaignId)}/${SHEET_TEMPLATES}/${campaignId}`;
export const invitePath = (inviteId: string) => `${INVITES}/${inviteId}`;
export const listingPath = (campaignId: string) => `${LOOOKING_FOR_PLAYERS}/${campaignId}`;
export const requestPath = (requestId: string) => `${ASKING_TO_JOIN}/${requestId}`;
/** The user's own record of a campaign or private chat. */
export const userCampaignPath = (userId: string, campaignId: string) =>
  `${USERS}/${userId}/${CAMPAIGNS}/${campaignId}`;
export const contactPath = (userId: string, contactId: string) =>
  `${USERS}/${userId}/${CONTACTS}/${contactId}`;
export const activityPath = (userId: string, activityId: string) =>
  `${USERS}/${userId}/${ACTIVITY}/${activityId}`;
export const banPath = (userId: string) => `${BANS}/${userId}`;
export const jobPath = (jobId: string) => `${JOBS}/${jobId}`;

// Realtime nodes

export const userNode = (userId: string) => `${USERS}/${userId}`;
export const privateUserNode = (userId: string) => `${USERS_PRIVATE}/${userId}`;
/** Where pushes go. */
export const devicesNode = (userId: string) => `${USERS_DEVICES}/${userId}`;
export const deviceUsersNode = (deviceId: string) => `${DEVICE_USERS}/${deviceId}`;
/** Settings of pushes, and the number on the app's icon. */
export const notifNode = (userId: string) => `${USERS_NOTIF}/${userId}/${NOTIF}`;
export const unreadNode = (userId: string, campaignId: string) =>
  `${USERS_NOTIF}/${userId}/${CAMPAIGNS}/${campaignId}/${USERS_NOTIF_FIELDS.CAMPAIGN_UNREAD}`;
export const blockNode = (userId: string, blockedId: string) => `${USERS_BLOCKS}/${userId}/${blockedId}`;
/** True for a member, false for one who has left. Only a real project keeps it: its access rules for nodes see no documents. */
export const memberNode = (campaignId: string, userId: string) =>
  `${USERS_CAMPAIGNS}/${userId}/${campaignId}`;
export const supporterNode = (userId: string) => `${PATRONS_OBJ}/${userId}`;
