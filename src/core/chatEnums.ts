import { USER_CAMPAIGN_STATUS } from './fields';

/** The `type` of a local chat row and of the chat route. */
export const CHAT_TYPES = {
  CAMPAIGN: 0,
  PRIVATE_CHAT: 1,
  /** One of the user's own join requests. */
  ATJ: 2,
} as const;
export type ChatType = (typeof CHAT_TYPES)[keyof typeof CHAT_TYPES];

/** The word for a chat type in a link. */
export const CHAT_URL_TYPES = {
  [CHAT_TYPES.CAMPAIGN]: 'campaign',
  [CHAT_TYPES.PRIVATE_CHAT]: 'contact',
  [CHAT_TYPES.ATJ]: '',
} as const;

/** Rows on devices hold these numbers; 3 is free. */
export const CHAT_STATUS = {
  LOADING: 0,
  READY: 1,
  /** The campaign was deleted; the list leaves such rows out. */
  DELETED: 2,
  LEFT_CHAT: 4,
  /** The first load failed. */
  ERROR: 5,
  /** A private chat without a message yet. */
  NEW_CONTACT: 6,
  /** The other user of a private chat is banned or deleted. */
  UNAVAILABLE: 7,
  BLOCKED: 8,
} as const;
export type ChatStatus = (typeof CHAT_STATUS)[keyof typeof CHAT_STATUS];

export const CHAT_USER_STATUS = USER_CAMPAIGN_STATUS;

/** Tells whether a stored user status is one of the three. */
export const CHAT_USER_STATUS_INVERTED: Readonly<Partial<Record<string, keyof typeof CHAT_USER_STATUS>>> = {
  [CHAT_USER_STATUS.ARCHIVED]: 'ARCHIVED',
  [CHAT_USER_STATUS.UNREAD]: 'UNREAD',
  [CHAT_USER_STATUS.CONTACT_DELETED]: 'CONTACT_DELETED',
};

export const CHAT_USER_STATUS_FILTERS = {
  ARCHIVED: 'ARCHIVED',
  NOT_ARCHIVED: 'NOT_ARCHIVED',
  UNREAD: 'UNREAD',
} as const;
export type ChatUserStatusFilter = keyof typeof CHAT_USER_STATUS_FILTERS;

/** A local chat row: one for each campaign, private chat and own join request. */
export const CHAT_FIELDS = {
  /** Of a join request, whose row has the request's own id. */
  CAMPAIGN_ID: 'campaignId',
  NAME: 'name',
  TYPE: 'type',
  UNREAD: 'unread',
  /** The user has listed this campaign. */
  LOOKING_FOR_PLAYERS: 'lookingForPlayers',
  STATUS: 'status',
  USER_STATUS: 'userStatus',
  BLOCKED_STATUS: 'blockedStatus',
  LAST_ACTIVITY_AT: 'lastActivityAt',
} as const;
