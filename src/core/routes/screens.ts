import { CHAT_TYPES } from '../chatEnums';
import { MACRO_TYPES } from '../clientConstants';
import { REPORT_CONTEXTS } from '../constants';

// Every screen by its route's name, with the parameters that it takes. They are plain, so that a reload can find them in
// the address: each names how it is read there.

export interface Reader<Value> {
  /** Gives nothing for a word that is no such value. */
  read: (word: string) => Value | undefined;
  /** Whether the screen opens without it. */
  isOptional: boolean;
}
export type Readers = Readonly<Record<string, Reader<unknown>>>;

const reader = <Value>(read: (word: string) => Value | undefined): Reader<Value> => ({
  read,
  isOptional: false,
});
const text = reader(word => word || undefined);
const number = reader(word => (/^\d+$/.test(word) ? Number(word) : undefined));
const flag = reader(word => word === 'true');
const oneOf = <Value extends string | number>(values: Readonly<Record<string, Value>>) =>
  reader(word => Object.values(values).find(value => String(value) === word));
const maybe = <Value>({ read }: Reader<Value>): Reader<Value | undefined> => ({ read, isOptional: true });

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
  CAMPAIGN_MACRO_EDIT: { ...CAMPAIGN, type: oneOf(MACRO_TYPES), macroId: maybe(text) },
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
  CHAT: { type: oneOf(CHAT_TYPES), id: text },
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
    context: oneOf(REPORT_CONTEXTS),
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
  /** With a campaign, it stands beside that one's chat. */
  USER_PUBLIC_PROFILE: { userId: text, campaignId: maybe(text) },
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
