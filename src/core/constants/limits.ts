import { isDev } from './environment';

const HOUR_MINUTES = 60;

// Messages

export const LOAD_MSGS_BATCH = 50;
/** What remains of the message list's window when it is trimmed. */
export const LOAD_MSGS_CAP = 30;
export const SERVER_LOAD_MSGS_BATCH = 100;
/** So many changes in one delivery, and the listener starts again behind them. */
export const LOAD_MSGS_RESET_THRESHOLD = 200;
export const MESSAGES_VERSION = 1;

// Campaigns

export const CAMPAIGN_ACTIVE_CHECK_HOURS = 12;
export const CAMPAIGN_ACTIVE_DURATION_HOURS = 6;
export const CAMPAIGN_DELETE_AFTER_DAYS = 30;
export const TUTORIAL_MESSAGE_DELAY_MS = 2000;

// Listings (LFP) and join requests

export const LOAD_LFP_MAX = 25;
export const LFP_MAX_DURATION_DAYS = 7;
/** Open join requests of one user. */
export const LFP_MAX_ASKING_TO_JOIN = 3;
/** Listed campaigns of one user. */
export const LFP_MAX_CAMPAIGNS = 2;
/** Days. */
export const MODERATION_LFP_BAN_TIMEOUT = 7;

/** Short waits for developers; the server passes the environment that it was started for. */
export const getListingWaits = (isDev: boolean) => ({
  /** From a join request's `doneAt`. */
  LFP_DONE_WAIT_MINUTES: isDev ? 2 : 24 * HOUR_MINUTES,
  /** From a listing's `disabledAt` until the campaign can be listed again. */
  LFP_RELIST_TIME_MINUTES: isDev ? 2 : 6 * HOUR_MINUTES,
});
const waits = getListingWaits(isDev);
export const LFP_DONE_WAIT_MINUTES = waits.LFP_DONE_WAIT_MINUTES;
export const LFP_RELIST_TIME_MINUTES = waits.LFP_RELIST_TIME_MINUTES;

// Users

export const PHONE_USER_CHANGE_DAYS = 30;
export const PHONE_REUSE_DAYS = 30;
/** Each axis runs from minus this to this. */
export const MAX_ALIGNMENT = 100;

export const MAX_VALUES = {
  /** The owner included. */
  MEMBERS_PER_CAMPAIGN: 10,
  NAMED_CHARS_PER_CAMPAIGN: 10,
  LFP_FILTERS_MULTI_SELECT_LIMIT: 10,
  // These fill the campaign's document, of which each leaving member gets a copy beside their own macros: together they
  // must stay below the 1 MiB that a document may have.
  /** Public ones of a campaign, and as many private ones of each member. */
  MACROS: 100,
  /** Deleted ones count too: old messages still name them. */
  CHARACTERS_PER_CAMPAIGN: 300,
} as const;

/**
 * All of a sheet, and of a template, in characters of JSON: far more than anybody fills in. Every member's device loads those
 * of all characters.
 */
export const LARGEST_SHEET = 100_000;

/** Longest texts, in characters. */
export const FIELD_LIMITS = {
  USERNAME: 20,
  ALIAS: 20,
  PASSWORD: 32,
  EMAIL: 50,
  WARRIOR_NAME: 25,
  SHEET_LABEL: 20,
  SHEET_REF: 20,
  SHEET_VALUE: 128,
  SHEET_FORMULA: 1024,
  SHEET_BADGE: 7,
  SHEET_AREA: 4096,
  SHEET_DESCRIPTION: 4096,
  CHARACTER_NAME: 25,
  CAMPAIGN_NAME: 25,
  MSG: 2048,
  NPC_NAME: 20,
  DICE_ROLLER: 128,
  PINNED: 128,
  CAMPAIGN_DESCRIPTION: 4096,
  FEEDBACK: 4096,
  MACRO_NAME: 20,
  MACRO_VALUE: 1024,
  LFP_DESCRIPTION: 4096,
  LFP_FIELDS: 512,
  ASKING_TO_JOIN_WHY: 1024,
  ASKING_TO_JOIN_REPLY: 512,
  INVENTORY_NAME: 30,
  INVENTORY_VALUE: 128,
  INVENTORY_DESCRIPTION: 2048,
  INVENTORY_MODIFIER: 4,
  INVITE_FRIENDS_MESSAGE: 512,
  REFERENCE: 65,
  PHONE_NUMBER: 14,
  PHONE_CONFIRMATION_CODE: 6,
  FEATURE_REQUESTS: { TITLE: 100, DESCRIPTION: 4096, COMMENT: 2048 },
} as const;

/** What the sign-in service takes as an address: who could sign up with it must get in again. */
export const EMAIL_PATTERN = /^[^\s@<>",;]+@[^\s@<>",;]+$/;

/** Longest side in pixels. */
export const IMAGE_MAX_SIZES = {
  CAMPAIGN_AVATAR: 800,
  CHARACTER_AVATAR: 800,
  USER_AVATAR: 800,
  MESSAGE_IMAGE: 1200,
} as const;
