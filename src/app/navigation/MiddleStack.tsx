import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { CHAT_HAVE_FOCUS, setSyncData } from '../../core/syncData';
import { ChatDrawer } from './ChatDrawer';
import { createStackNavigator } from './createStackNavigator';
import { type StackEntry, useStackEntries } from './stackEntries';
import {
  AskingToJoinStack,
  CampaignSettingsStack,
  CampaignSheetTemplateStack,
  CharacterStack,
  RootModalStack,
  UserStack,
} from './stacks';

const { Navigator } = createStackNavigator();

/** A chat, and what opens from it without covering the rest of a large window. */
const ROUTES: StackEntry[] = [
  { name: 'CHAT_DRAWER', component: ChatDrawer, options: { headerShown: false } },
  { name: 'CHARACTER_STACK', kind: 'ModalStack', component: CharacterStack },
  { name: 'ROOT_MODAL_STACK', kind: 'ModalStack', component: RootModalStack },
  { name: 'CAMPAIGN_PINNED_MESSAGE_EDIT', kind: 'ModalScreen' },
  { name: 'CAMPAIGN_SETTINGS_STACK', kind: 'ModalStack', component: CampaignSettingsStack },
  { name: 'USER_STACK', kind: 'ModalStack', component: UserStack },
  { name: 'CAMPAIGN_SHEET_TEMPLATE_STACK', kind: 'ModalStack', component: CampaignSheetTemplateStack },
  { name: 'ASKING_TO_JOIN_STACK', kind: 'ModalStack', component: AskingToJoinStack },
  // The app opens these two inside other stacks; here their addresses find them.
  { name: 'CAMPAIGN_ADD_MEMBERS', kind: 'ModalScreen' },
  { name: 'DICE_SPECIFICATION', kind: 'ModalScreen' },
];

export function MiddleStack() {
  const isFocused = useIsFocused();
  useEffect(() => setSyncData(CHAT_HAVE_FOCUS, isFocused), [isFocused]);
  return <Navigator>{useStackEntries(ROUTES)}</Navigator>;
}
