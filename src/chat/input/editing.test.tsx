import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { CAMPAIGNS } from '../../core/paths';
import { setUserId, store } from '../../core/store';
import { deviceDb, fsMessages, MESSAGE_STATUS, syncDb } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import { CHAT_DATA_STATUS } from '../../messaging/chats/chatData';
import {
  clearChatDataStatus,
  updateChatData,
  updateChatDataStatus,
} from '../../messaging/chats/chatDataRecord';
import { fsChatData } from '../../messaging/chats/references';
import { useChatDataSender } from '../../messaging/chats/useChatDataSender';
import { ChatInputToolbar } from './ChatInputToolbar';

beforeAll(() => setUserId('me'));
afterEach(cleanup);
afterAll(async () => {
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
  setUserId(null);
});

const Stack = createStackNavigator();
const openChat = (recoveredMessage: string) => {
  const Chat = () => (
    <ChatInputToolbar
      campaignId="c1"
      isNewContact={false}
      hasMembersOnline={false}
      recoveredMessage={recoveredMessage}
      setRecoveredMessage={() => undefined}
    />
  );
  render(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="CHAT" component={Chat} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
};

test('who gives up an edit and sends at once writes a message of its own', async () => {
  await deviceDb.db.set(CAMPAIGNS, 'c1', { owner: 'me', membersArray: ['me'] });
  const sent = { campaignId: 'c1', player: 'me', seq: 1, status: MESSAGE_STATUS.SYNC, text: 'Sent' };
  await fsMessages.doc('m1').set(sent);
  const { ME, GM } = CHAT_SENDER_TYPES;
  await updateChatData('c1', { sender: { type: GM, sender: GM } });
  await updateChatDataStatus('c1', CHAT_DATA_STATUS.EDITING, 'm1');
  await updateChatData('c1', { message: 'Sent', putAside: 'New', sender: { type: ME, sender: ME } });
  openChat('Sent');
  await screen.findByText('client:chat.editingMessage');
  const field = screen.getByRole('textbox');
  // Who comes back to an edit finds a text in the input, as of a draft.
  const getDescription = () =>
    (field.getAttribute('aria-describedby') ?? '')
      .split(' ')
      .map(id => document.getElementById(id)?.textContent)
      .join();
  expect(getDescription()).toMatch(/^client:chat.editingMessage,/);
  fireEvent.keyDown(field, { key: 'Escape' });
  expect(getDescription()).not.toMatch('editingMessage');
  fireEvent.keyDown(field, { key: 'Enter' });
  // Heard, as its beginning was.
  await screen.findByText('client:chat.toolbar.message', { selector: '[aria-live] *' });
  const readMessages = () => fsMessages.where('campaignId', OP.EQUAL, 'c1').orderBy('seq').get();
  // In the voice that had been chosen before the edit.
  await expect.poll(readMessages).toMatchObject([{ text: 'Sent' }, { text: 'New', character: GM }]);
  // While the newest is on its way, nobody gets the one before in its place.
  fireEvent.keyDown(field, { key: 'ArrowUp' });
  await screen.findByText('client:chat.message.marks.waiting', { selector: '[aria-live] *' });
  expect(screen.queryByText('client:chat.editingMessage')).toBeNull();
});

test('an edit that another tab ends leaves nothing of it in the draft, but for what was changed here', async () => {
  openChat('Mine');
  const field = screen.getByRole<HTMLTextAreaElement>('textbox');
  const edit = async () => {
    await updateChatDataStatus('c1', CHAT_DATA_STATUS.EDITING, 'm1');
    await expect.poll(() => field.value).toBe('Sent');
  };
  await edit();
  // Who is in the input already hears which message came into it.
  screen.getByText('Sent', { selector: '[aria-live] *' });
  await clearChatDataStatus('c1', 'm1', 'Theirs');
  await expect.poll(() => field.value).toBe('Mine');
  await edit();
  fireEvent.change(field, { target: { value: 'Sent to you' } });
  await clearChatDataStatus('c1', 'm1', 'Theirs');
  await expect.poll(() => field.value).toBe('Mine\nSent to you');
  // An empty input has nothing to put aside in place of the other tab's draft.
  fireEvent.change(field, { target: { value: '' } });
  await updateChatData('c1', { putAside: 'Theirs' });
  await edit();
  await updateChatData('c1', {}); // in turn after what the input has stored
  expect(await fsChatData.doc('c1').get()).toMatchObject({ putAside: 'Theirs' });

  // Who gives it up by its button writes on.
  const cancel = screen.getByRole('button', { name: 'shared:common.cancel' });
  cancel.focus();
  fireEvent.click(cancel);
  expect(document.activeElement).toBe(field);
  // Who saves it hears so.
  await edit();
  // Nor can it be saved without a text.
  fireEvent.change(field, { target: { value: ' ' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  screen.getByText('shared:common.required', { selector: '[aria-live] *' });
  fireEvent.change(field, { target: { value: 'Sent at last' } });
  expect(screen.queryByText('shared:common.required')).toBeNull();
  fireEvent.keyDown(field, { key: 'Enter' });
  await screen.findByText('client:chat.message.marks.edited', { selector: '[aria-live] *' });
});

test('a chosen character shows the picture that it got later, and its last name once it is gone', async () => {
  const { ME, CHARACTER } = CHAT_SENDER_TYPES;
  const otto = { name: 'Otto', avatarUrl: 'otto.jpg' };
  await updateChatData('c2', { sender: { type: CHARACTER, sender: { key: 'k1', name: 'Otto' } } });
  await deviceDb.db.set(CAMPAIGNS, 'c2', { characters: { k1: otto } });
  const { result } = renderHook(() => useChatDataSender('c2', { type: ME, sender: ME }));
  const getVoice = () => result.current[0].sender;
  await expect.poll(getVoice).toEqual({ ...otto, key: 'k1' });
  await deviceDb.db.set(CAMPAIGNS, 'c2', { characters: {} });
  await expect.poll(getVoice).toEqual({ name: 'Otto', key: 'k1' });
});
