import { CardStyleInterpolators } from '@react-navigation/stack';
import { useEffect } from 'react';
import { isAndroid } from '../../core/env';
import { catchInternalError } from '../../core/errors';
import { openKeptInvitation } from '../../core/invitation';
import { createStackNavigator } from './createStackNavigator';
import { MainMenuDrawer } from './MainMenuDrawer';
import { type StackEntry, useStackEntries } from './stackEntries';
import {
  AskingToJoinStack,
  CampaignCreateStack,
  FormulaFieldStack,
  LookingForPlayersDetailsStack,
  SettingsStack,
  TutorialStack,
  UserStack,
} from './stacks';
import { countVisits } from './visits';

const { Navigator } = createStackNavigator();

const FITTED = { fitContent: true, modalStyle: 'template' } as const;
const FIXED = { fixedContent: true, modalStyle: 'template' } as const;

/** The main drawer, and the popups that open above it. */
const ROUTES: StackEntry[] = [
  { name: 'MAIN_STACK', component: MainMenuDrawer, options: { headerShown: false } },
  {
    name: 'IMAGE_EDITOR',
    kind: 'PopupScreen',
    options: {
      presentation: 'modal',
      cardStyleInterpolator: CardStyleInterpolators.forVerticalIOS,
      animation: isAndroid ? 'none' : 'default',
    },
  },
  { name: 'NAMED_CHARACTER', kind: 'PopupScreen', popupOptions: FITTED },
  { name: 'NAMED_CHARACTERS_SETTINGS', kind: 'PopupScreen', popupOptions: FITTED },
  { name: 'USER_STACK_POPUP', kind: 'PopupStack', component: UserStack, popupOptions: FITTED },
  { name: 'CAMPAIGN_CREATE_STACK', kind: 'PopupStack', component: CampaignCreateStack, popupOptions: FITTED },
  { name: 'FORMULA_FIELD_STACK', kind: 'PopupStack', component: FormulaFieldStack, popupOptions: FITTED },
  {
    name: 'LOOKING_FOR_PLAYERS_DETAILS_STACK',
    kind: 'PopupStack',
    component: LookingForPlayersDetailsStack,
    popupOptions: FITTED,
  },
  { name: 'ASKING_TO_JOIN_STACK', kind: 'PopupStack', component: AskingToJoinStack, popupOptions: FITTED },
  { name: 'SETTINGS_STACK', kind: 'PopupStack', component: SettingsStack, popupOptions: FITTED },
  { name: 'REPORT_CONTENT', kind: 'PopupScreen', popupOptions: FIXED },
  { name: 'INVITE_BY_LINK_ACCEPT', kind: 'PopupScreen', popupOptions: { fixedContent: true } },
  { name: 'TUTORIAL_STACK', kind: 'PopupStack', component: TutorialStack, popupOptions: FIXED },
];

export function SignedIn() {
  // An invitation may have opened the app before there was anybody to invite.
  useEffect(() => void openKeptInvitation().catch(catchInternalError('openKeptInvitation')), []);
  return <Navigator UNSTABLE_router={countVisits}>{useStackEntries(ROUTES)}</Navigator>;
}
