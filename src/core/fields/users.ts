/** The public profile, realtime users/{userId}. */
export const USER_FIELDS = {
  AVATAR_URL: 'avatarUrl',
  DELETED: 'deleted',
  LEGAL_AGE: 'legalAge',
  NAME: 'name',
  PRIVACY: 'privacy',
  PRIVACY_PRIVATE_MESSAGES: 'privateMessages', // in `privacy`
  PROTECTED_ALIGNMENT: 'alignment', // { lc, ge }, each -100 to 100
  PROTECTED_BANNED: 'banned',
  PROTECTED_BETA: 'beta',
  PROTECTED_CREATED_AT: 'createdAt',
  PROTECTED_LEGAL_AGE: 'legalAge',
  PROTECTED_MOBILE_CONFIRMED: 'mobileConfirmed',
  PROTECTED_WARRIOR: 'warrior', // a supporter
  PROTECTED_HIDE_SWORD: 'hideSword',
  PROTECTED: 'protected',
} as const;

/** Presence, realtime usersStatus/{userId}. */
export const USER_STATUS_FIELDS = {
  ONLINE: 'o',
  LAST_ONLINE: 'lo', // server time of the last change
} as const;

/** Realtime usersNotif/{userId}. */
export const USERS_NOTIF_FIELDS = {
  ACTIVITY: 'activity',
  NOTIF: 'notif',
  PUSH: 'p', // in `notif`
  COLLAPSE: 'c', // in `notif`
  BADGE: 'b', // the count on the app's icon, as the device last sent it
  CAMPAIGN_UNREAD: 'u', // in campaigns/{campaignId}
  TOKEN_COUNT: 'tc',
} as const;

/** Realtime usersPrivate/{userId}. */
export const USER_PRIVATE_FIELDS = {
  LAST_WHATS_NEW_2ED: 'lastWhatsNew2Ed',
  LAST_WHATS_NEW: 'lastWhatsNew',
  LEGAL_AGE: 'legalAge',
  LOCALE: 'locale',
  PROTECTED_AD_REWARD: 'adReward',
  PROTECTED_AD_REWARD_HIDE_ADS_UNTIL: 'hideAdsUntil', // in `adReward`
  PROTECTED_BAN_LFP_UNTIL: 'banLFPUntil',
  PROTECTED_BANNED: 'banned',
  PROTECTED_CONFIRMED_EMAIL: 'confirmedEmail',
  PROTECTED_HIDE_ADS: 'hideAds',
  PROTECTED_MOBILE_CONFIRMED: 'mobileConfirmed',
  PROTECTED_MOBILE_CONFIRMED_AT: 'mobileConfirmedAt',
  PROTECTED_MOBILE_REMOVED_AT: 'mobileRemovedAt',
  PROTECTED_PATREON_ID: 'patreonId',
  PROTECTED_TRANSLATOR: 'translator',
  USERNAME: 'username',
  USERNAME_DISPLAY: 'usernameDisplay',
  VERSION: 'version', // the newest version that the user has run
  PATREON: 'patreon',
  PATREON_HIDE: 'h', // in `patreon`, as the next three: not in the supporters list
  PATREON_HIDE_SWORD: 'hs', // no badge beside the name
  PATREON_NAME: 'n',
  PATREON_TIER: 't',
  TOKENS: 'tokens', // push token to true
  TOKEN_COUNT: 'tc',
} as const;

/** The account that the user signs in with. */
export const USER_AUTH_FIELDS = {
  DISPLAY_NAME: 'displayName',
  EMAIL: 'email',
  EMAIL_VERIFIED: 'emailVerified',
} as const;

export const USER_SECURITY_FIELDS = {
  BAN_LFP: 'banLFP',
} as const;

/** A change of a user's alignment. */
export const USER_ALIGNMENT_FIELDS = {
  TYPE: 'type',
  AT: 'at',
  REWARD: 'reward',
} as const;

/** users/{userId}/contacts/{otherUserId}. */
export const USER_CONTACTS_FIELDS = {
  PROTECTED_BLOCKED: 'blocked',
  PROTECTED_BLOCKED_ME: 'blockedMe',
} as const;

/** users/{userId}/activity, written by the server. */
export const USER_ACTIVITIES_FIELDS = {
  ALIGNMENT_CHANGE: 'alignmentChange',
  COMMAND: 'command', // a `MODERATION_ACTIONS` value
  CONTEXT: 'context', // a `REPORT_CONTEXTS` value
  MESSAGE: 'message',
  UNREAD: 'unread',
  TYPE: 'type',
} as const;

export const PHONE_NUMBER_FIELDS = {
  USER_ID: 'userId',
  CONFIRMED_AT: 'confirmedAt',
  REMOVED_AT: 'removedAt',
  HISTORY: 'history', // a list of the next three
  HISTORY_UID: 'uid',
  HISTORY_CONFIRMED_AT: 'confirmedAt',
  HISTORY_REMOVED_AT: 'removedAt',
  HISTORY_USERS: 'historyUsers',
} as const;

/** An entry of the supporters list. */
export const PATRONS_OBJ_FIELDS = {
  NAME: 'n',
  TIER: 't',
} as const;
