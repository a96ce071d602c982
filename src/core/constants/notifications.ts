/** The push data field `type`. */
export const NOTIFICATION_TYPES = {
  NEW_MESSAGE: 'NEW_MESSAGE',
  ASKED_TO_JOIN: 'ASKED_TO_JOIN',
  ASKED_TO_JOIN_ACCEPTED: 'ASKED_TO_JOIN_ACCEPTED',
  ASKED_TO_JOIN_REJECTED: 'ASKED_TO_JOIN_REJECTED',
  MODERATION: 'MODERATION',
} as const;
export type NotificationType = keyof typeof NOTIFICATION_TYPES;

/** The push data field `handler`. */
export const NOTIFICATION_HANDLES = {
  OPEN_CHAT: 'OPEN_CHAT',
  OPEN_ASKING_TO_JOIN: 'OPEN_ASKING_TO_JOIN',
  OPEN_ASKED_TO_JOIN: 'OPEN_ASKED_TO_JOIN',
  OPEN_MODERATION_WARNINGS: 'OPEN_MODERATION_WARNINGS',
} as const;
export type NotificationHandle = keyof typeof NOTIFICATION_HANDLES;

/** Channel ids on Android. */
export const NOTIFICATIONS_CHANNELS = {
  NOTIFICATION_CHANNEL_ID: 'zund-channel',
  NOTIFICATION_CHANNEL_SILENCE_ID: 'zund-channel-silence',
} as const;
