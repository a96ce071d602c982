import { useState } from 'react';
import { Provider } from 'react-redux';
import { useBackgroundWork } from '../app/navigation/backgroundWork';
import { AppLoader } from '../app/startup/AppLoader';
import { useAuthListener } from '../app/startup/useAuthListener';
import { ChatMessageList } from '../chat/list/ChatMessageList';
import { store, useUserId } from '../core/store';
import { CHAT_HAVE_FOCUS, setSyncData } from '../core/syncData';
import { fsMessages } from '../data/app';
import { sendMessageText } from '../messaging/queue/sending';
import { Screen } from '../ui/kit';

Object.assign(globalThis, { zundMessaging: { fsMessages, sendMessageText } });

const SETTINGS = { disableTextFormatting: false, showRollResult: false, hidePlayerNameOnChat: false };

function List() {
  useBackgroundWork();
  const userId = useUserId();
  const [id] = useState(() => new URLSearchParams(window.location.search).get('id') ?? '');
  const [isOpen, setOpen] = useState(false);
  setSyncData(CHAT_HAVE_FOCUS, true);
  if (!userId) return null;
  return (
    <Screen>
      <button type="button" onClick={() => setOpen(!isOpen)}>
        open
      </button>
      {isOpen && (
        <ChatMessageList campaignId={id} currentUserId={userId} hasMembersOnline chatSettings={SETTINGS} />
      )}
    </Screen>
  );
}

const SignedIn = () => (useAuthListener() ? <List /> : null);

export default function ChatListPage() {
  return (
    <Provider store={store}>
      <AppLoader>
        <SignedIn />
      </AppLoader>
    </Provider>
  );
}
