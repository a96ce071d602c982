import { CHAT_URL_TYPES } from '../../core/chatEnums';

/** Every route by its name. A name may be mounted by several navigators. */
const toTable = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, name])) as { readonly [Key in Name]: Key };

const NAVIGATORS = toTable(
  'ASKING_TO_JOIN_STACK',
  'AUTH_STACK',
  'CAMPAIGN_CREATE_STACK',
  'CAMPAIGN_SETTINGS_STACK',
  'CAMPAIGN_SHEET_TEMPLATE_STACK',
  'CAMPAIGN_STACK',
  'CHAT_STACK',
  'CHAT_DRAWER',
  'CHARACTER_STACK',
  'FORMULA_FIELD_STACK',
  'LOOKING_FOR_PLAYERS_DETAILS_STACK',
  'LOOKING_FOR_PLAYERS_FILTERS_STACK',
  'LOOKING_FOR_PLAYERS_STACK',
  'MAIN_STACK',
  'MIDDLE_STACK',
  'ROOT_MODAL_STACK',
  'SETTINGS_STACK',
  'TUTORIAL_STACK',
  'USER_STACK',
  'USER_STACK_POPUP',
  'WELCOME_STACK',
);

const SCREENS = toTable(
  'ASKING_TO_JOIN_DETAILS',
  'ASKING_TO_JOIN_LIST',
  'AUTH_INITIAL_SETUP',
  'AUTH_VERIFY_EMAIL',
  'AUTH_EMAIL_SIGN_UP',
  'BLOCKED_USERS_LIST',
  'CAMPAIGN_ADD_MEMBERS',
  'CAMPAIGN_EDIT_INFO',
  'CAMPAIGN_INVITE_LINK',
  'CAMPAIGN_LFP_SETTINGS',
  'CAMPAIGN_MACRO_EDIT',
  'CAMPAIGN_MACRO_VALUE_EDIT',
  'CAMPAIGN_MACROS',
  'CAMPAIGN_PINNED_MESSAGE_EDIT',
  'CAMPAIGN_SETTINGS',
  'CAMPAIGN_SHEET_TEMPLATE',
  'CAMPAIGN_SHEET_TEMPLATE_PROPERTY',
  'CAMPAIGN_SHEET_TEMPLATE_SECTION',
  'USER_CHANGE_PASSWORD',
  'CHAT',
  'CHAT_HELP',
  'CHARACTER',
  'CHARACTER_EDIT',
  'CHARACTER_INVENTORY_ITEM',
  'CHARACTER_SHEET_FIELD',
  'COMING_SOON',
  'CONTACT_US',
  'DICE_SPECIFICATION',
  'FORGOT_PASSWORD',
  'FORMULA_FIELD',
  'HOME',
  'IMAGE_EDITOR',
  'INVITE_BY_LINK_ACCEPT',
  'LIST_SELECTOR_OPTIONS',
  'LOOKING_FOR_PLAYERS',
  'LOOKING_FOR_PLAYERS_DETAILS',
  'LOOKING_FOR_PLAYERS_FILTERS',
  'LOGIN',
  'MODERATION_WARNINGS',
  'NAMED_CHARACTER',
  'NAMED_CHARACTERS_SETTINGS',
  'REMOVE_MOBILE_NUMBER',
  'REPORT_CONTENT',
  'SELECT_LANGUAGE',
  'SELECT_TRANSLATION',
  'SETTINGS',
  'TUTORIAL',
  'TUTORIALS_LIST',
  'USER_ALIGNMENT',
  'USER_CONFIRM_LEGAL_AGE',
  'USER_DELETE_ACCOUNT',
  'USER_EDIT_PROFILE',
  'USER_PUBLIC_PROFILE',
  'VERIFY_MOBILE_NUMBER',
  'WARRIORS_LIST',
  'WELCOME',
  'WHATS_NEW',
);

export const ROUTES = { ...NAVIGATORS, ...SCREENS } as const;
export type RouteName = keyof typeof ROUTES;

/** The address names the deepest route that has a path, and nothing below it. */
export const LINKING_OPTIONS = { hideNotMapped: true } as const;

export interface LinkingEntry {
  path?: string;
  /** Placed first in the navigator when a path opens a deeper route. */
  initialRouteName?: string;
  screens?: Readonly<Record<string, LinkingEntry | string>>;
  parse?: Record<string, (text: string) => unknown>;
  stringify?: Record<string, (value: never) => string>;
}

const chatPath: LinkingEntry = {
  path: ':type/:id',
  parse: {
    // A word that is no chat type gives no number: type 0 would open a campaign.
    type: (word: string) =>
      Number.parseInt(Object.entries(CHAT_URL_TYPES).find(([, known]) => known === word)?.[0] ?? '', 10),
  },
  stringify: { type: (type: keyof typeof CHAT_URL_TYPES) => CHAT_URL_TYPES[type] ?? '' },
};

const screens: Partial<Record<RouteName, LinkingEntry | string>> = {
  AUTH_STACK: {
    path: 'auth',
    initialRouteName: 'LOGIN',
    screens: {
      LOGIN: 'login',
      AUTH_EMAIL_SIGN_UP: 'signup',
      AUTH_INITIAL_SETUP: 'setupAccount',
      AUTH_VERIFY_EMAIL: 'verifyEmail',
    },
  },
  INVITE_BY_LINK_ACCEPT: 'inviteByLink/:inviteCode',
  MAIN_STACK: {
    initialRouteName: 'WELCOME_STACK',
    screens: {
      MIDDLE_STACK: {
        screens: {
          CHAT_DRAWER: { screens: { CHAT_STACK: { screens: { CHAT: chatPath } } } },
          CAMPAIGN_PINNED_MESSAGE_EDIT: 'pinned',
          CAMPAIGN_ADD_MEMBERS: 'addMembers',
          USER_STACK: 'user',
          CHARACTER_STACK: 'character',
          CAMPAIGN_SETTINGS_STACK: 'campaignSettings',
          CAMPAIGN_SHEET_TEMPLATE_STACK: 'campaignSheetTemplate',
          ASKING_TO_JOIN_STACK: 'askingToJoin',
          DICE_SPECIFICATION: 'diceSpecification',
        },
      },
      COMING_SOON: 'soon',
      WELCOME_STACK: { initialRouteName: 'WELCOME', screens: { WELCOME: 'welcome' } },
      LOOKING_FOR_PLAYERS_STACK: { path: 'discover', initialRouteName: 'LOOKING_FOR_PLAYERS' },
    },
  },
  IMAGE_EDITOR: 'imageEditor',
  NAMED_CHARACTER: 'namedCharacter',
  NAMED_CHARACTERS_SETTINGS: 'namedCharacterSettings',
  USER_STACK_POPUP: 'userPopup',
  CAMPAIGN_CREATE_STACK: 'campaignCreate',
  FORMULA_FIELD_STACK: 'formula',
  LOOKING_FOR_PLAYERS_DETAILS_STACK: 'lfpDetails',
  ASKING_TO_JOIN_STACK: 'askingToJoinPopup',
  SETTINGS_STACK: 'settings',
  REPORT_CONTENT: 'reportContent',
};

/** The paths of all that stands inside the app's own root route. */
export const LINKING = { config: { initialRouteName: 'MAIN_STACK', screens } };
