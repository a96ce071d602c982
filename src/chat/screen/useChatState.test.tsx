import { act, cleanup, render, renderHook, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { USER_CAMPAIGN_STATUS } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { getPrivateChatId } from '../../core/privateChat';
import { setUserId, store } from '../../core/store';
import { clearSyncData, LOADING_CHAT_LIST, setSyncData } from '../../core/syncData';
import { deviceDb, syncDb } from '../../data/app';
import type { DocData } from '../../data/db/doc';
import { remoteAdapter } from '../../data/refs/remoteAdapter';
import { i18n } from '../../i18n';
import { ChatGone } from './ChatGone';
import { useChatState } from './useChatState';

const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
const setRecord = (chatId: string, record: DocData) =>
  syncDb.localDb.set('users/me/campaigns', chatId, record);

beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  setUserId('me');
  setSyncData(LOADING_CHAT_LIST, false);
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.useRealTimers();
});
afterAll(async () => {
  clearSyncData(LOADING_CHAT_LIST);
  setUserId(null);
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
});

test('a private chat stays open when its first message brings the record before the chat', async () => {
  const chatId = getPrivateChatId('ann', 'me') ?? '';
  const { result } = renderHook(() => useChatState(chatId), { wrapper });
  await waitFor(() => expect(result.current.isNewContact).toBe(true));
  await act(() => setRecord(chatId, {}));
  await waitFor(() => expect(result.current.isNewContact).toBe(false));
  expect(result.current.isGone).toBe(false);
  await act(() => deviceDb.db.set(CAMPAIGNS, chatId, { contact: true }));
  await waitFor(() => expect(result.current.campaign).toBeTruthy());
  await act(() => deviceDb.db.delPermanently(CAMPAIGNS, chatId));
  await waitFor(() => expect(result.current.isGone).toBe(true));
});

test('a private chat that was deleted on another device is called gone', async () => {
  const chatId = getPrivateChatId('ben', 'me') ?? '';
  await setRecord(chatId, { userStatus: USER_CAMPAIGN_STATUS.CONTACT_DELETED });
  const stored = { exists: () => true, get: () => undefined };
  vi.spyOn(remoteAdapter, 'getDoc').mockResolvedValue(stored as never);
  vi.useFakeTimers({ shouldAdvanceTime: true });
  render(<ChatGone chatId={chatId} />, { wrapper });
  act(() => void vi.advanceTimersByTime(5000));
  await screen.findByText('This chat is not here');
});
