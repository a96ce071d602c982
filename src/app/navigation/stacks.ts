import { CardStyleInterpolators } from '@react-navigation/stack';
import { isAndroid } from '../../core/env';
import type { ScreenOptions } from './screenOptions';
import { createModalStack, type StackEntry } from './stackEntries';

// Which screens lie together in a modal, side panel or popup. The first one opens when none is asked for.

const FADES_IN: ScreenOptions = { cardStyleInterpolator: CardStyleInterpolators.forFadeFromBottomAndroid };

/** As a step of a form it stands below its stack's header. */
const IMAGE_EDITOR: StackEntry = {
  name: 'IMAGE_EDITOR',
  initialParams: { ignorePadding: true },
  options: { ...FADES_IN, ...(isAndroid && { animation: 'none' }) },
};

const REPORT_CONTENT: StackEntry = {
  name: 'REPORT_CONTENT',
  kind: 'PopupScreen',
  popupOptions: { fitContent: true, modalStyle: 'template' },
};

const USER_SCREENS: StackEntry[] = ['USER_PUBLIC_PROFILE', 'USER_ALIGNMENT', REPORT_CONTENT];
const HELP_SCREENS: StackEntry[] = ['CHAT_HELP', 'DICE_SPECIFICATION'];
const TUTORIAL_SCREENS: StackEntry[] = ['TUTORIALS_LIST', 'TUTORIAL'];

export const UserStack = createModalStack(USER_SCREENS, { headerLevel: 2 });

export const FormulaFieldStack = createModalStack([...HELP_SCREENS, 'FORMULA_FIELD']);

export const TutorialStack = createModalStack(TUTORIAL_SCREENS);

export const CharacterStack = createModalStack([
  { name: 'CHARACTER', options: { headerTransparent: true } },
  { name: 'CHARACTER_SHEET_FIELD', options: FADES_IN },
  { name: 'CHARACTER_EDIT', options: { headerTransparent: true } },
  { name: 'CHARACTER_INVENTORY_ITEM', options: FADES_IN },
  ...HELP_SCREENS,
  'FORMULA_FIELD',
]);

export const CampaignSheetTemplateStack = createModalStack([
  'CAMPAIGN_SHEET_TEMPLATE',
  'CAMPAIGN_SHEET_TEMPLATE_PROPERTY',
  'CAMPAIGN_SHEET_TEMPLATE_SECTION',
  ...HELP_SCREENS,
  'FORMULA_FIELD',
]);

export const CampaignCreateStack = createModalStack([
  { name: 'CAMPAIGN_EDIT_INFO', title: 'client:campaign.edit.createCampaign' },
  IMAGE_EDITOR,
  { name: 'LIST_SELECTOR_OPTIONS', options: FADES_IN },
  'CAMPAIGN_SHEET_TEMPLATE',
  'CAMPAIGN_MACROS',
]);

export const CampaignSettingsStack = createModalStack([
  'CAMPAIGN_SETTINGS',
  'CAMPAIGN_EDIT_INFO',
  'CAMPAIGN_MACROS',
  'CAMPAIGN_MACRO_EDIT',
  'CAMPAIGN_LFP_SETTINGS',
  'USER_CONFIRM_LEGAL_AGE',
  'VERIFY_MOBILE_NUMBER',
  'LIST_SELECTOR_OPTIONS',
  REPORT_CONTENT,
  'CONTACT_US',
  ...HELP_SCREENS,
  'CAMPAIGN_MACRO_VALUE_EDIT',
]);

export const RootModalStack = createModalStack([
  'CAMPAIGN_PINNED_MESSAGE_EDIT',
  'CAMPAIGN_ADD_MEMBERS',
  'CAMPAIGN_INVITE_LINK',
]);

export const LookingForPlayersFiltersStack = createModalStack([
  'LOOKING_FOR_PLAYERS_FILTERS',
  'USER_CONFIRM_LEGAL_AGE',
  'LIST_SELECTOR_OPTIONS',
]);

export const LookingForPlayersDetailsStack = createModalStack(
  ['LOOKING_FOR_PLAYERS_DETAILS', ...USER_SCREENS],
  { headerLevel: 1 },
);

export const AskingToJoinStack = createModalStack(
  ['ASKING_TO_JOIN_LIST', 'ASKING_TO_JOIN_DETAILS', ...USER_SCREENS],
  { headerLevel: 2 },
);

export const SettingsStack = createModalStack([
  'SETTINGS',
  'CONTACT_US',
  'BLOCKED_USERS_LIST',
  'DICE_SPECIFICATION',
  'USER_EDIT_PROFILE',
  'USER_DELETE_ACCOUNT',
  'USER_CONFIRM_LEGAL_AGE',
  'USER_CHANGE_PASSWORD',
  'WARRIORS_LIST',
  'VERIFY_MOBILE_NUMBER',
  'REMOVE_MOBILE_NUMBER',
  'SELECT_LANGUAGE',
  'MODERATION_WARNINGS',
  'WHATS_NEW',
  'SELECT_TRANSLATION',
  'LIST_SELECTOR_OPTIONS',
  IMAGE_EDITOR,
  ...USER_SCREENS,
  ...TUTORIAL_SCREENS,
]);
