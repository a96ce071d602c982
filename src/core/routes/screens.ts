import type { ChatType } from '../chatEnums';
import type { MacroType } from '../clientConstants';
import type { ReportContext } from '../constants';

// Every screen by its route's name, with the parameters that it takes. They are plain, so that a reload can find them in
// the address: each names the function that reads it there.

export type Read<Value> = (word: string) => Value;
export type Readers = Readonly<Record<string, Read<unknown>>>;

const text: Read<string> = word => word;
const number: Read<number> = Number;
const flag: Read<boolean> = word => word === 'true';
const chatType: Read<ChatType> = word => Number(word) as ChatType;
const oneOf = <Word extends string>() => text as Read<Word>;
/** May be left out. */
const maybe = <Value>(read: Read<Value>): Read<Value | undefined> => read;

const NONE = {};
const CAMPAIGN = { campaignId: text };

export const SCREENS = {
  ASKING_TO_JOIN_DETAILS: { campaignId: text, atjId: text },
  ASKING_TO_JOIN_LIST: CAMPAIGN,
  AUTH_INITIAL_SETUP: NONE,
  AUTH_VERIFY_EMAIL: NONE,
  AUTH_EMAIL_SIGN_UP: NONE,
  BLOCKED_USERS_LIST: NONE,
  CAMPAIGN_ADD_MEMBERS: CAMPAIGN,
  /** Without a campaign it creates one. */
  CAMPAIGN_EDIT_INFO: { campaignId: maybe(text) },
  CAMPAIGN_INVITE_LINK: CAMPAIGN,
  CAMPAIGN_LFP_SETTINGS: CAMPAIGN,
  CAMPAIGN_MACRO_EDIT: { ...CAMPAIGN, type: oneOf<MacroType>(), macroId: maybe(text) },
  CAMPAIGN_MACRO_VALUE_EDIT: { ...CAMPAIGN, name: maybe(text) },
  CAMPAIGN_MACROS: { ...CAMPAIGN, readOnly: maybe(flag) },
  CAMPAIGN_PINNED_MESSAGE_EDIT: CAMPAIGN,
  CAMPAIGN_SETTINGS: CAMPAIGN,
  CAMPAIGN_SHEET_TEMPLATE: { ...CAMPAIGN, readOnly: maybe(flag) },
  CAMPAIGN_SHEET_TEMPLATE_PROPERTY: {
    ...CAMPAIGN,
    order: number,
    newProperty: maybe(flag),
    sectionName: maybe(text),
  },
  CAMPAIGN_SHEET_TEMPLATE_SECTION: { ...CAMPAIGN, order: number, size: number },
  USER_CHANGE_PASSWORD: NONE,
  /** `id` is the campaign's, or in a private chat the other user's. */
  CHAT: { type: chatType, id: text },
  CHAT_HELP: { hideFormattingRules: maybe(flag) },
  CHARACTER: { ...CAMPAIGN, characterId: text },
  CHARACTER_EDIT: { ...CAMPAIGN, characterId: maybe(text) },
  CHARACTER_INVENTORY_ITEM: { ...CAMPAIGN, characterId: text, itemId: maybe(text) },
  CHARACTER_SHEET_FIELD: { ...CAMPAIGN, characterId: text, fieldId: text },
  COMING_SOON: NONE,
  CONTACT_US: { context: maybe(text), campaignId: maybe(text) },
  DICE_SPECIFICATION: NONE,
  FORGOT_PASSWORD: NONE,
  FORMULA_FIELD: { ...CAMPAIGN, characterId: maybe(text), fieldId: text },
  HOME: NONE,
  IMAGE_EDITOR: NONE,
  INVITE_BY_LINK_ACCEPT: { inviteCode: text },
  LIST_SELECTOR_OPTIONS: NONE,
  LOOKING_FOR_PLAYERS: NONE,
  LOOKING_FOR_PLAYERS_DETAILS: { lfpId: text, atjId: maybe(text) },
  LOOKING_FOR_PLAYERS_FILTERS: NONE,
  LOGIN: NONE,
  MODERATION_WARNINGS: NONE,
  NAMED_CHARACTER: CAMPAIGN,
  NAMED_CHARACTERS_SETTINGS: CAMPAIGN,
  REMOVE_MOBILE_NUMBER: NONE,
  REPORT_CONTENT: {
    context: oneOf<ReportContext>(),
    userId: maybe(text),
    campaignId: maybe(text),
    lfpId: maybe(text),
    messageId: maybe(text),
  },
  SELECT_LANGUAGE: NONE,
  SELECT_TRANSLATION: NONE,
  SETTINGS: NONE,
  TUTORIAL: { id: text },
  TUTORIALS_LIST: NONE,
  USER_ALIGNMENT: { userId: text },
  USER_CONFIRM_LEGAL_AGE: NONE,
  USER_DELETE_ACCOUNT: NONE,
  USER_EDIT_PROFILE: NONE,
  USER_PUBLIC_PROFILE: { userId: text },
  /** With a campaign, its listing follows. */
  VERIFY_MOBILE_NUMBER: { listCampaignId: maybe(text) },
  WARRIORS_LIST: NONE,
  WELCOME: NONE,
  /** `isFirst` for a new account, which has seen no news yet. */
  WHATS_NEW: { isFirst: maybe(flag) },
} as const satisfies Record<string, Readers>;

/** They work on what another screen holds in memory, so a reload leads back to that one. */
export const PASSING_SCREENS: ReadonlySet<string> = new Set<keyof typeof SCREENS>([
  'CAMPAIGN_MACRO_VALUE_EDIT',
  'CAMPAIGN_SHEET_TEMPLATE_PROPERTY',
  'CAMPAIGN_SHEET_TEMPLATE_SECTION',
  'FORMULA_FIELD',
  'IMAGE_EDITOR',
  'LIST_SELECTOR_OPTIONS',
]);
