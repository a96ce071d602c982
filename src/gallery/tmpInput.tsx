/*
 * Runs the real chat input under the messages of one campaign, with the store, the loader and the
 * sign-in it needs. The campaign's id comes from the address, and a recovered message text is
 * passed to the toolbar along with the function that saves it.
 */
import { useMemo, useState } from 'react';
import { Provider } from 'react-redux';
import { useBackgroundWork } from '../app/navigation/backgroundWork';
import { AppLoader } from '../app/startup/AppLoader';
import { useAuthListener } from '../app/startup/useAuthListener';
import { ChatInputToolbar } from '../chat/input/ChatInputToolbar';
import { store } from '../core/store';
import { deviceDb, fsMessages, type LocalMessage, useCampaign } from '../data/app';
import { useChatDataRecoveredMessage } from '../messaging/chats/useChatDataRecoveredMessage';
import { FlatList, Text, View } from '../ui/kit';
import '../ui/modal';

function Chat({ id }: { id: string }) {
  useBackgroundWork();
  const [campaign, { loading: l }] = useCampaign(id);
  const [text, { loading }, save] = useChatDataRecoveredMessage(id);
  // Takes the 50 highest seq values, newest first. The inverted list draws its first item at the
  // bottom, so the newest message ends up just above the input.
  const q = useMemo(() => fsMessages.where('campaignId', '==', id).orderBy('seq', 'desc').limit(50), [id]);
  const [messages] = deviceDb.useCollectionLocal<LocalMessage>(q);
  // Waits for the campaign and the recovered text, so the toolbar mounts with that text already
  // there. The hooks all stand above this return, as their order must not change.
  if (l || loading || !campaign) return null;
  return (
    <View flex level="2">
      <FlatList
        flex
        inverted
        data={messages}
        renderItem={({ item }) => <Text accessibilityLabel="row">{item.text}</Text>}
      />
      <ChatInputToolbar
        campaignId={id}
        isNewContact={false}
        hasMembersOnline
        recoveredMessage={text}
        setRecoveredMessage={save}
      />
    </View>
  );
}
const SignedIn = () => {
  // Read from the parameter c on the first render only.
  const [id] = useState(() => new URL(window.location.href).searchParams.get('c') ?? '');
  return useAuthListener() ? <Chat id={id} /> : <Text>out</Text>;
};
export default function TmpInput() {
  return (
    <Provider store={store}>
      <AppLoader>
        <SignedIn />
      </AppLoader>
    </Provider>
  );
}
