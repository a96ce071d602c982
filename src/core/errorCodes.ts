/** Codes that the app recognises; the server refuses with the "zund/" ones. */
export const ERROR_CODES = {
  FIREBASE_AUTH_ACCOUNT_EXISTS_DIFFERENT_CREDENTIAL: 'auth/account-exists-with-different-credential',
  FIREBASE_AUTH_WRONG_PASSWORD: 'auth/wrong-password',
  FIREBASE_AUTH_USER_NOT_FOUND: 'auth/user-not-found',
  FIREBASE_AUTH_INVALID_EMAIL: 'auth/invalid-email',
  FIREBASE_AUTH_USER_CANCELLED: 'auth/user-cancelled',
  FIREBASE_AUTH_POPUP_CLOSED_BY_USER: 'auth/popup-closed-by-user',
  FIREBASE_AUTH_TOO_MANY_REQUESTS: 'auth/too-many-requests',
  FIREBASE_AUTH_UNKNOWN: 'auth/unknown',
  FIREBASE_AUTH_EMAIL_ALREADY_IN_USE: 'auth/email-already-in-use',
  FIREBASE_DATABASE_PERMISSION_DENIED: 'database/permission-denied',
  INVALID_ARGUMENT: 'invalid-argument',
  ZUND_ALREADY_MEMBER: 'zund/alreadyMember',
  ZUND_BANNED_FROM_LFP: 'zund/bannedFromLFP',
  ZUND_CAMPAIGN_FULL: 'zund/campaignFull',
  ZUND_CANT_JOIN_PRIVATE_CHAT: 'zund/cantJoinPrivateChat',
  ZUND_CANT_LEAVE_PRIVATE_CHAT: 'zund/cantLeavePrivateChat',
  ZUND_EMAIL_NOT_VERIFIED: 'zund/emailNotVerified',
  ZUND_LFP_ALREADY_DISABLED: 'zund/lfpAlreadyDisabled',
  ZUND_LFP_DISABLED_RECENTLY: 'zund/lfpDisabledRecently',
  ZUND_MAX_LIMIT_REACHED: 'zund/maxLimitReached',
  ZUND_MISSING_FIELDS: 'zund/missingFields',
  ZUND_NOT_ALLOWED: 'zund/notAllowed',
  ZUND_NOT_FOUND: 'zund/notFound',
  ZUND_SAME_USER: 'zund/sameUser',
  ZUND_USER_BLOCKED: 'zund/userBlocked',
  ZUND_USER_UNAVAILABLE: 'zund/userUnavailable',
  ZUND_USERNAME_TAKEN: 'zund/usernameTaken',
  SEND_MESSAGE_NOW_ALLOWED: 'zund/sendMessage/notAllowed',
  SEND_MESSAGE_MISSING_FIELDS: 'zund/sendMessage/missingFields',
  ZUND_MUST_ACCEPT_TERMS: 'zund/acceptTerms',
  ZUND_NUMBER_IN_USE: 'zund/numberInUse',
  ZUND_NUMBER_RECENT_USE: 'zund/numberRecentUse',
  ZUND_NUMBER_RECENT_USER_CHANGE: 'zund/numberRecentUserChange',
  ZUND_OTHER_CREDENTIALS: 'zund/otherCredentials',
} as const;
type ErrorCode = (typeof ERROR_CODES)[keyof typeof ERROR_CODES];

/** Code to code: holds a value exactly when it is a known code. For one certain code use `ERROR_CODES`. */
export const ERRORS_KEYS_MAP: Readonly<Partial<Record<string, ErrorCode>>> = Object.fromEntries(
  Object.values(ERROR_CODES).map(code => [code, code]),
);
