/*
 * Builds the stack components that hold several screens. For each, getStackEntries takes the names
 * from NAVIGATORS in their order and merges in the special details given here, and
 * createModalStack turns the entries into a memoized component. What is not overridden comes from
 * SCREENS, so adding a screen to a stack starts in the table of routes, not here.
 */
import { CardStyleInterpolators } from '@react-navigation/stack';
import { isAndroid } from '../../core/env';
import { OVER_PICTURE } from './header/overPicture';
import type { ScreenOptions } from './screenOptions';
import { createModalStack, getStackEntries } from './stackEntries';

// The modals, side panels and popups that hold several screens, and what is special about a screen in them. Which ones lie
// together stands in the table of routes.

const FADES_IN = {
  options: { cardStyleInterpolator: CardStyleInterpolators.forFadeFromBottomAndroid },
} as const;
// The headers' own ground would cover what a transparent one is to show.
const CLEAR_HEADER = {
  options: { headerTransparent: true, headerStyle: { backgroundColor: 'transparent' } },
} as const;

/**
 * Where isAndroid is false, the spread of false adds nothing and the fade stays.
 */
const IMAGE_EDITOR: { options: ScreenOptions } = {
  options: { ...FADES_IN.options, ...(isAndroid && { animation: 'none' }) },
};

/**
 * The literal types of as const let kind match a key of SCREEN_KINDS. Its headerLevel of 1 belongs
 * to the screen and so goes before the 2 that UserStack sets for the whole stack.
 */
const REPORT_CONTENT = {
  kind: 'PopupScreen',
  popupOptions: { fitContent: true, modalStyle: 'template' },
  options: { headerLevel: 1 },
} as const;

export const UserStack = createModalStack(getStackEntries('USER_STACK', { REPORT_CONTENT }), {
  headerLevel: 2,
});

/**
 * An empty object compiles only while the navigator holds no other navigator, because Specials
 * demands a component for each of those.
 */
export const FormulaFieldStack = createModalStack(getStackEntries('FORMULA_FIELD_STACK', {}));

export const TutorialStack = createModalStack(getStackEntries('TUTORIAL_STACK', {}));

export const CharacterStack = createModalStack(
  getStackEntries('CHARACTER_STACK', {
    CHARACTER: CLEAR_HEADER,
    CHARACTER_SHEET_FIELD: FADES_IN,
    CHARACTER_EDIT: CLEAR_HEADER,
    CHARACTER_INVENTORY_ITEM: FADES_IN,
  }),
);

export const CampaignSheetTemplateStack = createModalStack(
  getStackEntries('CAMPAIGN_SHEET_TEMPLATE_STACK', {}),
);

/**
 * The title replaces the one in campaignScreens, as the same form serves here to create a
 * campaign.
 */
export const CampaignCreateStack = createModalStack(
  getStackEntries('CAMPAIGN_CREATE_STACK', {
    CAMPAIGN_EDIT_INFO: { title: 'client:campaign.edit.createCampaign' },
    IMAGE_EDITOR,
    LIST_SELECTOR_OPTIONS: FADES_IN,
  }),
);

export const CampaignSettingsStack = createModalStack(
  getStackEntries('CAMPAIGN_SETTINGS_STACK', { IMAGE_EDITOR, REPORT_CONTENT }),
);

export const RootModalStack = createModalStack(getStackEntries('ROOT_MODAL_STACK', {}));

export const LookingForPlayersFiltersStack = createModalStack(
  getStackEntries('LOOKING_FOR_PLAYERS_FILTERS_STACK', {}),
);

export const LookingForPlayersDetailsStack = createModalStack(
  getStackEntries('LOOKING_FOR_PLAYERS_DETAILS_STACK', {
    LOOKING_FOR_PLAYERS_DETAILS: { options: OVER_PICTURE },
    REPORT_CONTENT,
  }),
  { headerLevel: 1 },
);

export const AskingToJoinStack = createModalStack(
  getStackEntries('ASKING_TO_JOIN_STACK', { REPORT_CONTENT }),
  { headerLevel: 2 },
);

export const SettingsStack = createModalStack(
  getStackEntries('SETTINGS_STACK', { IMAGE_EDITOR, REPORT_CONTENT }),
);
