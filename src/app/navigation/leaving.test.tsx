import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { CHAT_TYPES } from '../../core/chatEnums';
import { useNavigation } from '../../core/navigation';
import { getSyncData, ROUTE_SELECTED_CAMPAIGN } from '../../core/syncData';
import { i18n, t } from '../../i18n';
import { Text } from '../../ui/kit/Text';
import { DialogRoots, resetModalQueue } from '../../ui/modal';
import { getNavigation, isReadyRef, NavigationContainer, navigate } from './container';
import { createDrawerNavigator } from './createDrawerNavigator';
import { createStackNavigator } from './createStackNavigator';
import { navigateToChat } from './destinations';
import { useLeaveWithoutAsking, useUnsavedChangesGuard } from './unsavedChanges';

const Stack = createStackNavigator();
const Drawer = createDrawerNavigator();
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

const edit = () => fireEvent.click(screen.getByText('editor'));
/** As the newest editor calls it when it has saved. */
let leaveSaved: () => void;
let replaceSaved: () => void;
let leaveDeleted: () => void;
let startSaving: () => void;
let letGo: () => void;
const Editor = () => {
  const { goBack, replace } = useNavigation();
  const leave = useLeaveWithoutAsking();
  useEffect(() => {
    leaveSaved = goBack;
    leaveDeleted = leave;
    replaceSaved = () => replace('CHARACTER_EDIT', { campaignId: 'c1' });
  }, [goBack, replace, leave]);
  const [hasChanges, setHasChanges] = useState(false);
  const [isSaving, setSaving] = useState(false);
  const release = useUnsavedChangesGuard(hasChanges, () => undefined, isSaving);
  useEffect(() => {
    startSaving = () => setSaving(true);
    letGo = release;
  }, [release]);
  return <Text onPress={() => setHasChanges(true)}>editor</Text>;
};
const Plain = () => <Text>plain</Text>;
const CharacterStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHARACTER" component={Plain} />
    <Stack.Screen name="CHARACTER_EDIT" component={Editor} />
  </Stack.Navigator>
);
const ChatStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT" component={Plain} />
  </Stack.Navigator>
);
const ChatDrawer = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT_STACK" component={ChatStack} />
  </Stack.Navigator>
);
const MiddleStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="CHAT_DRAWER" component={ChatDrawer} />
    <Stack.ModalStack name="CHARACTER_STACK" component={CharacterStack} />
  </Stack.Navigator>
);
const MainDrawer = () => (
  <Drawer.Navigator drawerRole="navigation" screenOptions={{ headerShown: false }}>
    <Drawer.Screen name="WELCOME_STACK" component={Plain} />
    <Drawer.Screen name="MIDDLE_STACK" component={MiddleStack} />
  </Drawer.Navigator>
);
const SettingsStack = () => (
  <Stack.Navigator>
    <Stack.Screen name="SETTINGS" component={Editor} />
  </Stack.Navigator>
);

const getRoute = () => {
  const { name, params } = getNavigation()?.getCurrentRoute() ?? {};
  return [name, (params as { id?: string } | undefined)?.id].filter(Boolean).join(' ');
};
const go = (action: () => unknown) => act(() => void action());
const openChat = (id: string) => go(() => navigateToChat(CHAT_TYPES.CAMPAIGN, id));
const answer = async (name: string) => {
  fireEvent.click(await screen.findByRole('button', { name }));
  await waitFor(() => expect(screen.queryByText(t('client:template.unsavedChanges.title'))).toBeNull());
};
const discard = () => answer(t('client:template.unsavedChanges.discard'));

beforeEach(async () => {
  await i18n.init({ lng: 'en' });
  window.history.replaceState(null, '', '/');
  isReadyRef.current = undefined;
  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="MAIN_STACK" component={MainDrawer} />
          <Stack.ModalStack name="SETTINGS_STACK" component={SettingsStack} />
        </Stack.Navigator>
        <DialogRoots />
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  openChat('c1');
  expect(getRoute()).toBe('CHAT c1');
});
afterEach(() => {
  cleanup();
  resetModalQueue();
});

test.each([
  [
    'beside the chat',
    () => navigate('CHARACTER_STACK', { screen: 'CHARACTER_EDIT', params: { campaignId: 'c1' } }),
  ],
  ['above the app', () => navigate('SETTINGS_STACK')],
])('another chat opens over unsaved changes %s only when the user agrees', async (_, open) => {
  go(open);
  go(edit);
  const edited = getRoute();
  openChat('c2');
  expect(getRoute()).toBe(edited);
  expect(getSyncData(ROUTE_SELECTED_CAMPAIGN)).toBe('c1');
  await answer(t('shared:common.cancel'));
  expect(getRoute()).toBe(edited);
  openChat('c2');
  await discard();
  expect(getRoute()).toBe('CHAT c2');
});

test.each([
  ['a press in the menu', () => navigate('WELCOME_STACK')],
  ['a link', () => navigate('MAIN_STACK', { screen: 'WELCOME_STACK' })],
])(
  '%s that leads away from a chat asks about unsaved changes there, and nothing does so later',
  async (_, leave) => {
    go(() => navigate('CHARACTER_STACK', { screen: 'CHARACTER_EDIT', params: { campaignId: 'c1' } }));
    for (const _ of ['at first', 'after coming back']) {
      // The one before may still slide away.
      await waitFor(() => screen.getByText('editor'));
      go(edit);
      go(leave);
      expect(getRoute()).toBe('CHARACTER_EDIT');
      await discard();
      expect(getRoute()).toBe('WELCOME_STACK');
      go(() => navigate('MIDDLE_STACK'));
      expect(getRoute()).toBe('CHARACTER_EDIT');
    }
    go(leave);
    openChat('c2');
    expect(getRoute()).toBe('CHAT c2');
  },
);

test('the first screen of an open stack asks for the one above it', async () => {
  const character = { campaignId: 'c1', characterId: 'x' };
  go(() => navigate('CHARACTER_STACK', { screen: 'CHARACTER', params: character }));
  go(() => navigate('CHARACTER_EDIT', character));
  go(edit);
  go(() => navigate('CHARACTER_STACK', { screen: 'CHARACTER', params: character }));
  expect(getRoute()).toBe('CHARACTER_EDIT');
  await discard();
  expect(getRoute()).toBe('CHARACTER');
});

test('back acts on what is seen, and for a hidden screen on that one alone', () => {
  go(() => navigate('CHARACTER_STACK'));
  go(() => navigate('WELCOME_STACK'));
  const getMiddle = () => JSON.stringify(getNavigation()?.getRootState()).includes('"CHARACTER"');
  go(() => getNavigation()?.goBack());
  expect([getRoute(), getMiddle()]).toEqual(['WELCOME_STACK', true]);
});

test('a save that ends after its screen was left takes no other screen away', () => {
  const character = { campaignId: 'c1', characterId: 'x' };
  go(() => navigate('CHARACTER_STACK', { screen: 'CHARACTER', params: character }));
  const leaveEarly = (open: () => unknown) => {
    go(open);
    const late = [leaveSaved, replaceSaved, leaveDeleted];
    go(() => getNavigation()?.goBack());
    for (const leave of late) go(leave);
    return getRoute();
  };
  expect(leaveEarly(() => navigate('CHARACTER_EDIT', character))).toBe('CHARACTER');
  expect(leaveEarly(() => navigate('SETTINGS_STACK'))).toBe('CHARACTER');
  go(() => navigate('CHARACTER_EDIT', character));
  go(leaveSaved);
  expect(getRoute()).toBe('CHARACTER');
});

test('who leaves while something is being sent goes when it is, though the screen would stay', async () => {
  go(() => navigate('SETTINGS_STACK'));
  go(edit);
  go(startSaving);
  go(() => getNavigation()?.goBack());
  expect(getRoute()).toBe('SETTINGS');
  go(letGo);
  await waitFor(() => expect(getRoute()).toBe('CHAT c1'));
});
