import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { CHAT_HAVE_FOCUS, setSyncData } from '../../core/syncData';
import { ChatDrawer } from './ChatDrawer';
import { createStackNavigator } from './createStackNavigator';
import { getStackEntries, useStackEntries } from './stackEntries';
import {
  AskingToJoinStack,
  CampaignSettingsStack,
  CampaignSheetTemplateStack,
  CharacterStack,
  RootModalStack,
  UserStack,
} from './stacks';
import { countVisits } from './visits';

const { Navigator } = createStackNavigator();

const ROUTES = getStackEntries('MIDDLE_STACK', {
  CHAT_DRAWER: { component: ChatDrawer, options: { headerShown: false } },
  CHARACTER_STACK: { kind: 'ModalStack', component: CharacterStack },
  ROOT_MODAL_STACK: { kind: 'ModalStack', component: RootModalStack },
  CAMPAIGN_PINNED_MESSAGE_EDIT: { kind: 'ModalScreen' },
  CAMPAIGN_SETTINGS_STACK: { kind: 'ModalStack', component: CampaignSettingsStack },
  USER_STACK: { kind: 'ModalStack', component: UserStack },
  CAMPAIGN_SHEET_TEMPLATE_STACK: { kind: 'ModalStack', component: CampaignSheetTemplateStack },
  ASKING_TO_JOIN_STACK: { kind: 'ModalStack', component: AskingToJoinStack },
  CAMPAIGN_ADD_MEMBERS: { kind: 'ModalScreen' },
  DICE_SPECIFICATION: { kind: 'ModalScreen' },
});

export function MiddleStack() {
  const isFocused = useIsFocused();
  useEffect(() => setSyncData(CHAT_HAVE_FOCUS, isFocused), [isFocused]);
  return <Navigator UNSTABLE_router={countVisits}>{useStackEntries(ROUTES)}</Navigator>;
}
