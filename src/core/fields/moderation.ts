/**
 * Tables of the stored key names of reports, moderation entries, images and contact-form feedback.
 * Each is `as const`, so a key's value keeps its literal type, and a mistyped key is a compile
 * error instead of a silent undefined.
 */
export const REPORT_FIELDS = {
  LAST_REPORT: 'lastReport',
  REPORTS_REWARDED_AT: 'rewardedAt',
  REPORTS_REWARDED: 'rewarded',
  SAFE: 'safe',
  CONTEXT: 'context',
} as const;

export const MODERATION_FIELDS = {
  MODERATOR: 'moderator',
  CAMPAIGN_ID: 'campaignId',
  COMMAND: 'command',
  USER_ID: 'userId',
  REPORT: 'report',
  MESSAGE: 'message',
  IMAGE: 'image',
  CREATED_AT: 'createdAt',
  MESSAGE_TRANSLATED: 'messageTranslated',
  MESSAGE_NOT_ENGLISH: 'messageNotEnglish',
} as const;

export const IMAGES_FIELDS = {
  CREATED_AT: 'createdAt',
} as const;

/** What the contact form sends. */
export const FEEDBACK_FIELDS = {
  TEXT: 'text',
  EMAIL: 'email',
  CAMPAIGN: 'campaign',
  CONTEXT: 'context',
  SYSTEM_INFO: 'systemInfo',
} as const;

/** Any document. */
export const GENERIC_FIELDS = {
  PROTECTED_CODE: 'code',
} as const;
