/*
 * Shows the stored messages of one campaign with the real message component, together with a dice
 * pad and the viewer and dialog roots. The campaign comes from the id parameter of the address.
 * The store and the loader wrap everything, and the list mounts only once the auth listener
 * reports a user, so its query does not start earlier.
 */
import { useMemo } from 'react';
import { Provider } from 'react-redux';
import { useBackgroundWork } from '../app/navigation/backgroundWork';
import { AppLoader } from '../app/startup/AppLoader';
import { useAuthListener } from '../app/startup/useAuthListener';
import { ChatMessage, ImageViewer } from '../chat/message';
import { store } from '../core/store';
import { getCanSendMessagesKey, ROUTE_SELECTED_CAMPAIGN, setSyncData } from '../core/syncData';
import { deviceDb, fsMessages, type LocalMessage } from '../data/app';
import { DIRECTION, OP } from '../data/db/vocabulary';
import { sendMessageImage, sendMessageText } from '../messaging/queue/sending';
import { ScrollView, View } from '../ui/kit';
import { DialogRoots, LoadingRoot } from '../ui/modal';
import { DicePadTry } from './diceTmp';

const SETTINGS = { disableTextFormatting: false, showRollResult: false, hidePlayerNameOnChat: false };
// Runs when the module loads and makes these three reachable from the browser's console.
Object.assign(globalThis, { tryOut: { sendMessageText, sendMessageImage, fsMessages } });

/**
 * Read once at load: a parameter changed later without a reload is not noticed.
 */
const params = new URLSearchParams(window.location.search);

function List() {
  useBackgroundWork();
  const id = params.get('id') ?? '';
  // Both values are set during render, before the children below render, so that those find the
  // campaign already selected.
  setSyncData(ROUTE_SELECTED_CAMPAIGN, id);
  setSyncData(getCanSendMessagesKey(id), true);
  // Keeps one query object for as long as the id stays the same, instead of a new one per render.
  const query = useMemo(
    () => fsMessages.where('campaignId', OP.EQUAL, id).orderBy('seq', DIRECTION.ASCENDING),
    [id],
  );
  const [messages = []] = deviceDb.useCollectionLocal<LocalMessage>(query);
  const extra = params.get('extra');
  // With extra in the address, a changed copy of the second message is put in as the third row.
  // Messages A, B, C become A, B, copy of B, C; the copy takes extra as its key and as its system
  // value.
  const rows = extra
    ? [
        ...messages.slice(0, 2),
        { ...messages[1]!, key: extra, system: extra as never, text: 2 },
        ...messages.slice(2),
      ]
    : messages;
  return (
    <View flex level="2" style={{ width: '100%', maxWidth: 820, alignSelf: 'center' }}>
      <ScrollView flex contentContainerStyle={{ paddingTop: 48, paddingBottom: 32 }}>
        {rows.map((message, i) => (
          <ChatMessage
            key={message.key}
            currentMessage={message}
            previousMessage={rows[i - 1]}
            chatSettings={SETTINGS}
          />
        ))}
      </ScrollView>
      <DicePadTry campaignId={id} />
      <ImageViewer />
      <DialogRoots />
      <LoadingRoot />
    </View>
  );
}
/**
 * Renders nothing until the listener gives a truthy value.
 */
const SignedIn = () => (useAuthListener() ? <List /> : null);

export default function RowsTmp() {
  return (
    <Provider store={store}>
      <AppLoader>
        <SignedIn />
      </AppLoader>
    </Provider>
  );
}
