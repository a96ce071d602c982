import { NavigationContainer } from '@react-navigation/native';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CHAT_STATUS, CHAT_TYPES } from '../../core/chatEnums';
import { setUserId, store } from '../../core/store';
import { deviceDb, fsMessages, MESSAGE_STATUS, setChat } from '../../data/app';
import { i18n } from '../../i18n';
import { ChatList } from './ChatList';

beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  setUserId('me');
  await deviceDb.reset(); // an earlier file may have left its chats
});
afterAll(async () => {
  cleanup();
  setUserId(null);
  await deviceDb.reset();
});

const open = (isLoading: boolean) => (
  <Provider store={store}>
    <NavigationContainer>
      <ChatList loadingChatList={isLoading} />
    </NavigationContainer>
  </Provider>
);

test('a first load shows when it is whole, and later starts what the device holds', async () => {
  const { rerender, unmount } = render(open(false));
  await screen.findByText('No Campaigns or Chats found');
  rerender(open(true));
  const chat = { name: 'Attic', type: CHAT_TYPES.CAMPAIGN, status: CHAT_STATUS.READY };
  await setChat('c1', { ...chat, lastActivityAt: new Date() });
  await new Promise(resolve => setTimeout(resolve, 400));
  expect(screen.queryByText('Attic')).toBeNull();
  rerender(open(false));
  await screen.findByText('Attic');
  const search = screen.getByPlaceholderText('Search...');
  fireEvent.change(search, { target: { value: 'Attci' } });
  await screen.findByText('Nothing goes by this name');
  fireEvent.change(search, { target: { value: '' } });
  await screen.findByText('Attic');
  unmount();

  await setChat('c2', { ...chat, name: 'Cellar', lastActivityAt: new Date() });
  const message = { campaignId: 'c2', seq: 1, status: MESSAGE_STATUS.SYNC, player: 'me', text: 'Hello' };
  await fsMessages.doc('m1').set(message);
  const seen: (string | null)[] = [];
  const observer = new MutationObserver(() => seen.push(document.body.textContent));
  observer.observe(document.body, { childList: true, subtree: true, characterData: true });
  render(open(true));
  await screen.findByText('Attic');
  await screen.findByText(/Hello/);
  observer.disconnect();
  expect(seen.filter(text => text?.includes('CellarNo messages yet'))).toEqual([]);
});
