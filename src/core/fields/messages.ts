/** campaigns/{campaignId}/messages/{messageId} and its local row. */
export const MESSAGE_FIELDS = {
  ADMIN_REMOVED: 'adminRemoved', // local
  BUILD: 'build',
  CAMPAIGN_ID: 'campaignId', // local
  CHANGED_AT: 'changedAt', // local
  CHANGE: 'change',
  CHANGE_COUNT: 'changeCount',
  CHARACTER: 'character', // the sender code
  DICE: 'dice',
  ENC: 'enc', // the texts are enciphered
  IMAGE: 'image', // older form of an attached picture: a storage path
  MEDIA: 'media',
  MEDIA_TYPE: 'mediaType',
  ORIG_TEXT: 'origText', // as the sender wrote it; `text` holds the rolled form
  PLAYER: 'player', // user id of the sender
  READ: 'read', // local
  SEQ: 'seq',
  STATUS: 'status', // local
  STIME: 'sTime',
  SYSTEM: 'system',
  PREVIOUS_DATA: 'previous', // local: the fields before a pending edit or deletion
  SERVER_DATA: 'serverData', // local: what a pending row sends
  TEXT: 'text',
  TO: 'to', // the receiving users; every query selects on it
  TO_TIMES: 'toTimes',
  TRANSFERRED: 'transferred',
  TRANSFERRED2: 'transferred2',
  TUTORIAL: 'tutorial', // the step; the text is then a translation key
  TYPE: 'type',
  UPDATED_AT: 'updatedAt',
  VERSION: 'v',
  TARGET_PLAYER: 'targetPlayer',
  TARGET_PLAYER_ID: 'id',
  TARGET_PLAYER_NAME: 'name',
} as const;
