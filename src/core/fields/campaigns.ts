/** campaigns/{campaignId}; a private chat is a campaign too, under its private-chat id. */
export const CAMPAIGN_FIELDS = {
  AVATAR_URL: 'avatarUrl',
  CHARACTERS: 'characters', // character id to a summary
  CHARACTERS_COUNT: 'charactersCount',
  COGMS: 'coGMs', // user id to true
  COGMS_COUNT: 'coGMsCount',
  CONTACT: 'contact', // true for a private chat
  DESCRIPTION: 'description',
  GM: 'GM',
  INVITE_ID: 'inviteId',
  LAST_ACTIVE_AT: 'lastActiveAt',
  LOCAL_STATUS: 'localStatus', // local rows only, as the next
  LOCAL_SOURCE: 'localSource',
  MACROS: 'macros', // macro id to { name, value }
  MACRO_NAME: 'name',
  MACRO_VALUE: 'value',
  NAME: 'name',
  OWNER: 'owner',
  PINNED: 'pinned',
  USER_ID: 'userId',
  UPDATED_AT: 'updatedAt',
  MEMBERS: 'members',
  MEMBERS_ARRAY: 'membersArray', // every member, the owner included
  MEMBERS_COUNT: 'membersCount',
  PREVIOUS_MEMBERS: 'previousMembers',
  DONT_ALLOW_COPYING: 'dontAllowCopying',
  SHEET_TEMPLATE_SYNCED_AT: 'sheetTemplateSyncedAt',
  PROTECTED_BLOCKED: 'blocked',
  PROTECTED_BLOCKED_ME: 'blockedMe',
  PROTECTED_CLEARED_AT: 'clearedAt',
  PROTECTED_COPY_FROM: 'copyFrom', // holds the next three
  PROTECTED_COPY_FROM_CAMPAIGN_ID: 'campaignId',
  PROTECTED_COPY_FROM_ORIGINAL_ID: 'originalId',
  PROTECTED_COPY_FROM_DEEP_COUNT: 'deepCount',
  PROTECTED_SCHEDULED_CLEAR_AT: 'scheduledClearAt',
  PROTECTED_TUTORIAL: 'tutorial', // the current step; absent in ordinary campaigns
  PROTECTED_CODE: 'code', // the public code, shown after "#"
} as const;

/** On local campaign rows. */
export const CAMPAIGN_LOCAL_STATUS = {
  ACTIVE: 1,
  /** Deleted, or the user is no longer a member. */
  DELETED: 2,
} as const;
export type CampaignLocalStatus = (typeof CAMPAIGN_LOCAL_STATUS)[keyof typeof CAMPAIGN_LOCAL_STATUS];

export const PRIVATE_CHAT_FIELDS = { ...CAMPAIGN_FIELDS };

/** Realtime campaigns/{campaignId}/membersData/{userId}. */
export const CAMPAIGN_MEMBERS_DATA_FIELDS = {
  SEQ: 'seq', // the highest sequence number read
  LAST_TYPING: 'lt',
} as const;

/** One user's record of one campaign, users/{userId}/campaigns/{campaignId}. */
export const USER_CAMPAIGNS_FIELDS = {
  ARCHIVED: 'archived',
  CHARACTERS_FILTERS: 'charactersFilters', // the filters that are on
  DISABLE_TEXT_FORMATTING: 'disableTextFormatting',
  SHOW_ROLL_RESULT: 'showRollResult',
  FAVORITE_CHARS: 'favoriteChars', // character id to true
  LAST_NPCS: 'lastNPCs',
  MACROS: 'macros',
  MACRO_NAME: 'name',
  MACRO_VALUE: 'value',
  MAIN_CHAR: 'mainChar',
  MUTED: 'muted', // `MUTE_FOREVER` or the time until which
  SHOW_CHARACTER_INITIALS: 'showCharacterInitials',
  SHOW_CHARACTER_NAME: 'showCharacterName',
  SHOW_ONLY_FAVORITE_CHARS: 'showOnlyFavoriteChars',
  HIDE_PLAYER_NAME_ON_CHAT: 'hidePlayerNameOnChat',
  USER_STATUS: 'userStatus',
  USER_STATUS_AT: 'userStatusAt',
  PROTECTED_CAMPAIGN: 'campaign', // a last copy of the campaign for a user who was removed
  PROTECTED_INITIAL_SEQ: 'initialSeq', // the first message that the user may read; absent: 1
  PROTECTED_OWNER: 'owner',
  PROTECTED_REMOVED_AT: 'removedAt',
  PROTECTED_REMOVED_TYPE: 'removedType',
} as const;

/** The value of `userStatus`. */
export const USER_CAMPAIGN_STATUS = {
  ARCHIVED: 1,
  /** Marked unread by the user. */
  UNREAD: 2,
  /** A private chat that the user deleted. */
  CONTACT_DELETED: 3,
} as const;
export type UserCampaignStatus = (typeof USER_CAMPAIGN_STATUS)[keyof typeof USER_CAMPAIGN_STATUS];

export const USER_CAMPAIGN_STATUS_FIELDS = {
  DELETED_AT: 'deletedAt',
  TYPE: 'type',
} as const;

/** An invitation link, invites/{inviteId}. */
export const INVITE_FIELDS = {
  USER_ID: 'userId',
  CAMPAIGN_ID: 'campaignId',
  CODE: 'code',
  URL: 'url',
} as const;
