/*
 * Tries the ways to choose a picture: two avatar pickers in a form, a button that opens the
 * selector, and a zone that takes a dropped file. The button and the zone both end in the message
 * state, which the page shows as an image. The root component supplies what these need around
 * them: the store, the navigation container with the editor's route, the selector and the toasts.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Provider } from 'react-redux';
import { isReadyRef, navigationRef, useNavigationTheme } from '../app/navigation/container';
import { createStackNavigator } from '../app/navigation/createStackNavigator';
import { useStackEntries } from '../app/navigation/stackEntries';
import { AVATAR_TYPES } from '../core/clientConstants';
import { store } from '../core/store';
import { AvatarPicker, EDITOR_CHAT_MESSAGE_PROPS, FileDropZone, openImageSelector } from '../ui/images';
import { ImageSelector } from '../ui/images/ImageSelector';
import { Button, Form, Image, Screen, View } from '../ui/kit';
import { ToastContainer } from '../ui/kit/toast';

const Root = createStackNavigator();

/**
 * Both have a name and no picture, so the pickers start without an image of their own.
 */
const EMMA = { name: 'Emma Stone' };
const CROWN = { name: 'The Sunken Crown' };

function Start() {
  // Stays undefined until a picture arrives, and the Image is rendered only once there is one.
  const [message, setMessage] = useState<string>();
  const [values, setValues] = useState<object>({});
  // Waits for the selector to finish. When the result is undefined, the optional access passes
  // undefined on, which also removes a picture shown before.
  const pick = async () => {
    const result = await openImageSelector({ editorProps: EDITOR_CHAT_MESSAGE_PROPS });
    setMessage(result?.image);
  };
  return (
    <Screen>
      <FileDropZone onImage={setMessage}>
        <View flex p={20} style={layout.page}>
          <Form values={values} onChange={setValues}>
            <View row justify="space-around">
              <AvatarPicker field="user" label="User" avatarType={AVATAR_TYPES.USER} user={EMMA} />
              <AvatarPicker
                field="campaign"
                label="Campaign"
                avatarType={AVATAR_TYPES.CAMPAIGN}
                campaign={CROWN}
              />
            </View>
          </Form>
          <Button appearance="outline" onPress={() => void pick()}>
            Picture for a message
          </Button>
          {!!message && (
            <Image
              source={{ uri: message }}
              resizeMode="contain"
              accessibilityLabel="Message"
              style={layout.message}
            />
          )}
        </View>
      </FileDropZone>
    </Screen>
  );
}

export default function Pictures() {
  // The entries become direct children of Root.Navigator, next to Start, so the editor opens as a
  // screen of this stack.
  const editor = useStackEntries(['IMAGE_EDITOR']);
  return (
    <Provider store={store}>
      <NavigationContainer
        ref={navigationRef}
        theme={useNavigationTheme()}
        onReady={() => {
          // The ref is imported, not local to this page, and is set only when the container
          // reports that it is ready: before that, navigationRef has no mounted navigator to act
          // on.
          isReadyRef.current = true;
        }}
      >
        <Root.Navigator>
          <Root.Screen name="Start" component={Start} />
          {editor}
        </Root.Navigator>
        <ImageSelector />
        <ToastContainer />
      </NavigationContainer>
    </Provider>
  );
}

/**
 * The flex lets the picture take the height that the form and the button leave over in the column.
 */
const layout = StyleSheet.create({ page: { gap: 16 }, message: { flex: 1 } });
