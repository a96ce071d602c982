/** A listing, lookingForPlayers/{campaignId}. */
export const LFP_FIELDS = {
  AVATAR_URL: 'avatarUrl',
  DESCRIPTION: 'description',
  DISABLED_AT: 'disabledAt', // starts the wait before the next listing
  ENABLED: 'enabled',
  ENABLED_AT: 'enabledAt',
  LANGUAGE: 'language',
  NEW_PLAYERS: 'newPlayers',
  MATURE: 'mature',
  MEMBERS_COUNT: 'membersCount',
  NAME: 'name',
  OWNER: 'owner',
  OWNER_CREATED_AT: 'ownerCreatedAt',
  OWNER_ALIGNMENT_GE: 'ownerAlignmentGe',
  OWNER_ALIGNMENT_LC: 'ownerAlignmentLc',
  PLAYER_SLOTS: 'playerSlots', // 0 to 9
  RPG: 'rpg',
  TIMEZONE: 'timezone',
  TIMEZONE_OFFSET: 'timezoneOffset',
  TYPE: 'type',
  TRANSLATION: 'translation',
  PERSPECTIVE: 'perspective',
} as const;

/** The filter of the listing search. */
export const LFP_FILTER_FIELDS = {
  LANGUAGE: 'language',
  NEW_PLAYERS: 'newPlayers',
  MATURE: 'mature',
  RPG: 'rpg',
  TIMEZONE: 'timezone',
  TIMEZONE_OFFSET: 'timezoneOffset',
  TYPES: 'types',
  PLAYER_SLOTS: 'playerSlots',
  OWNER: 'owner',
  OWNER_CREATED_AT: 'ownerCreatedAt',
  OWNER_ALIGNMENT_GE: 'ownerAlignmentGe',
  OWNER_ALIGNMENT_LC: 'ownerAlignmentLc',
} as const;

/** A join request, askingToJoin/{atjId}, written by the server. */
export const ASKING_TO_JOIN_FIELDS = {
  ACCEPTED: 'accepted',
  ACK_AT: 'ackAt',
  ASKED_AT: 'askedAt',
  CAMPAIGN_ID: 'campaignId',
  DONE: 'done',
  DONE_AT: 'doneAt', // starts the wait before the next request
  LFP: 'lfp', // a copy of the listing
  OWNER_ID: 'ownerId',
  REJECTED: 'rejected',
  REPLY: 'reply',
  REPLY_SYSTEM: 'replySystem',
  STATUS: 'status',
  USER_ID: 'userId',
  WHY: 'why',
} as const;
