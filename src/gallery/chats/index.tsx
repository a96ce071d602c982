import { Provider } from 'react-redux';
import { AppLoader } from '../../app/startup/AppLoader';
import { useAuthListener } from '../../app/startup/useAuthListener';
import { store } from '../../core/store';
import { Button, Text, View } from '../../ui/kit';
import { Chats } from './Chats';
import './tools';

const openApp = () => window.location.assign('/');

const SignedIn = () =>
  useAuthListener() ? (
    <Chats />
  ) : (
    <View flex center style={{ gap: 16 }}>
      <Text>Who signs in to the app finds their chats here.</Text>
      <Button onPress={openApp}>Open the app</Button>
    </View>
  );

/** The messaging core at work: the user's chats, the live rows of one, and what can be done with a message. */
export default function ChatsPage() {
  return (
    <Provider store={store}>
      <AppLoader>
        <SignedIn />
      </AppLoader>
    </Provider>
  );
}
