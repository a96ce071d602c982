/*
 * Shows each kind of screen inside a navigation container of its own, so that opening, editing and
 * going back can be tried by hand. Start has a button per kind, and a press navigates to the route
 * of that same name, which holds either the single Page or a nested navigator. Page leads on to
 * Editor, which tells its header hook whether the typed text differs from the saved one.
 */
import { NavigationContainer, useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useNavigationTheme } from '../app/navigation/container';
import { createStackModalNavigator } from '../app/navigation/createStackModalNavigator';
import { createStackNavigator } from '../app/navigation/createStackNavigator';
import { useUnsavedChangesHeader } from '../app/navigation/headerOptions';
import type { Navigation } from '../app/navigation/screenOptions';
import { Input } from '../ui/form/inputs';
import { Button } from '../ui/kit/Button';
import { Screen } from '../ui/kit/Screen';
import { Text } from '../ui/kit/Text';
import { DialogRoots } from '../ui/modal/DialogRoots';

// For developers, in the gallery: each kind of screen, and one that holds unsaved changes.

const Root = createStackNavigator();
const Modal = createStackModalNavigator();

/**
 * Each entry serves three times: as the label of a button, as the name of a route, and as the
 * property of Root that gives the screen component. A new entry must therefore exist on Root. The
 * const assertion keeps the literal types that Root[kind] needs.
 */
const KINDS = [
  'Stack',
  'ModalScreen',
  'HalfModalScreen',
  'PopupScreen',
  'ModalStack',
  'HalfModalStack',
  'PopupStack',
] as const;
/**
 * Handed as popupOptions to each of the kinds, not to the popups alone.
 */
const HELD = { fitContent: true, modalStyle: 'template' } as const;

function Start() {
  const navigation = useNavigation<Navigation>();
  return (
    <Screen scroll padded scrollProps={{ contentContainerStyle: layout.list }}>
      {KINDS.map(kind => (
        <Button key={kind} appearance="outline" onPress={() => navigation.navigate(kind)}>
          {kind}
        </Button>
      ))}
    </Screen>
  );
}

function Page() {
  const navigation = useNavigation<Navigation>();
  return (
    <Screen padded>
      <Text>What a screen of this kind holds.</Text>
      <Button onPress={() => navigation.navigate('Editor')} style={layout.next}>
        Edit
      </Button>
    </Screen>
  );
}

/**
 * Typing exactly this word plays the part of a save that fails.
 */
const REFUSED = 'refused';

function Editor() {
  const navigation = useNavigation<Navigation>();
  const [saved, setSaved] = useState('');
  // Starts equal to saved, so a freshly opened editor has no unsaved changes.
  const [text, setText] = useState(saved);
  // The refused word returns before release and goBack, so the screen stays open with its text
  // still unsaved. Otherwise release has to come before goBack: setSaved only queues its update,
  // so the last render still says that text and saved differ when the navigation starts.
  useUnsavedChangesHeader(async release => {
    if (text === REFUSED) return;
    setSaved(text);
    release();
    navigation.goBack();
  }, text !== saved);
  return (
    <Screen padded>
      <Input accessibilityLabel="Text" value={text} onChangeText={setText} />
      <Text category="c1" appearance="hint">{`The text "${REFUSED}" is never saved.`}</Text>
    </Screen>
  );
}

const Pages = () => (
  <Modal.Navigator>
    <Modal.Screen name="Page" component={Page} />
    <Modal.Screen name="Editor" component={Editor} />
  </Modal.Navigator>
);

/**
 * Ties the path gallery/navigation to Start, so that a container opened at that address begins
 * there.
 */
const linking = { prefixes: [], config: { screens: { Start: 'gallery/navigation' } } };

export default function NavigationGallery() {
  return (
    <NavigationContainer theme={useNavigationTheme()} linking={linking}>
      <Root.Navigator>
        <Root.Screen name="Start" component={Start} />
        {KINDS.map(kind => {
          const Kind = Root[kind];
          // The test is on the end of the name: 'Stack' and 'ModalStack' get the nested navigator,
          // 'ModalScreen' gets the bare Page. In the nested case navigate('Editor') finds the
          // Editor beside Page; in the other it goes to the one in Root.
          const content = kind.endsWith('Stack') ? Pages : Page;
          return <Kind key={kind} name={kind} component={content} popupOptions={HELD} />;
        })}
        <Root.Screen name="Editor" component={Editor} />
      </Root.Navigator>
      <DialogRoots />
    </NavigationContainer>
  );
}

const layout = StyleSheet.create({ list: { gap: 12 }, next: { marginTop: 20 } });
