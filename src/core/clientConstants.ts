import { buildValues } from './buildValues';
import { REMOTE_CONFIG as ALL_REMOTE_CONFIG, CHAT_DICE, CHAT_NARRATOR, CHAT_NPC } from './constants';

// A badge shows the cap and "+" above it.
export const MAX_MESSAGES_BADGE = 99;
export const MAX_ATJ_BADGE = 99;
export const MAX_DRAWER_MESSAGES_BADGE = 99;
export const MAX_DRAWER_ATJ_BADGE = 9;
export const MAX_WARNINGS_BADGE = 99;

export const MAX_SUGGESTIONS = 30;

/** Who a message is sent as. */
export const CHAT_SENDER_TYPES = {
  ROLL: CHAT_DICE,
  GM: CHAT_NARRATOR,
  NPC: CHAT_NPC,
  ME: 'ME',
  CHARACTER: 'CHARACTER',
  /** A user's own message, as it is shown. */
  USER: 'USER',
} as const;

export const AVATAR_TYPES = {
  ROLL: CHAT_DICE,
  GM: CHAT_NARRATOR,
  NPC: CHAT_NPC,
  CHARACTER: 'CHARACTER',
  USER: 'USER',
  CAMPAIGN: 'CAMPAIGN',
  LFP: 'LFP',
} as const;
export type AvatarType = (typeof AVATAR_TYPES)[keyof typeof AVATAR_TYPES];

/** Stored as the keys of `charactersFilters`. A character must pass every filter that is on. */
export const CHARACTER_FILTERS = { FAVORITES: 'favorites', ASSIGNED: 'assigned', NPC: 'npc' } as const;
export type CharacterFilter = (typeof CHARACTER_FILTERS)[keyof typeof CHARACTER_FILTERS];

export const SUGGESTION_TYPES = {
  CHARACTER: 'CHARACTER',
  PLAYER: 'PLAYER',
  GM: 'GM',
  ATTRIBUTE: 'ATTRIBUTE',
  INVENTORY: 'INVENTORY',
  MACRO: 'MACRO',
  DICE_FUNCTION: 'FUNCTION',
  OTHER: 'OTHER',
} as const;
export type SuggestionType = (typeof SUGGESTION_TYPES)[keyof typeof SUGGESTION_TYPES];

export const MACRO_TYPES = { PRIVATE: 'PRIVATE', PUBLIC: 'PUBLIC' } as const;
export type MacroType = keyof typeof MACRO_TYPES;

export const IMAGE_SELECTOR_SOURCES = {
  PHOTO_LIBRARY: 'PHOTO_LIBRARY',
  /** The camera or the system's picker. */
  CAMERA_ROLL: 'CAMERAL_ROLL',
  WEB_FILE_PICKER: 'WEB_FILE_PICKER',
  WEB_FILE_DROP_ZONE: 'WEB_FILE_DROP_ZONE',
} as const;
export type ImageSelectorSource = (typeof IMAGE_SELECTOR_SOURCES)[keyof typeof IMAGE_SELECTOR_SOURCES];

export const CHARACTER_LOG_ITEM_TYPES = {
  SHEET_FIELD: 'SHEET_FIELD',
  AVATAR: 'AVATAR',
  NAME: 'NAME',
  PLAYERS: 'PLAYERS',
  COLOR: 'COLOR',
  INVENTORY: 'INVENTORY',
} as const;
export type CharacterLogItemType = keyof typeof CHARACTER_LOG_ITEM_TYPES;

/** The change log lists an entry that changed at least one of these. */
export const HANDLED_CHANGES: readonly string[] = [
  'sheet',
  'inventory',
  'name',
  'color',
  'players',
  'avatarUrl',
];

/** Of a listed entry, these fields get no row. */
export const NOT_HANDLED_CHANGES: readonly string[] = [
  '_savedAt',
  '_updatedAt',
  'updatedAt',
  'sheet',
  'inventory',
  'inventoryOrder',
];

const { MUST_SHOW_ADS, ADS_INTERSTITIAL_FREQ_SEC } = ALL_REMOTE_CONFIG;
export const REMOTE_CONFIG = { MUST_SHOW_ADS, ADS_INTERSTITIAL_FREQ_SEC } as const;

/** The community's pages; empty when the build names none. */
export const LINKS = {
  DISCORD: buildValues.DISCORD,
  TWITTER: buildValues.TWITTER,
  REDDIT: buildValues.REDDIT,
} as const;
