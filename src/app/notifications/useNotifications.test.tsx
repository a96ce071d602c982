import { act, renderHook } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { setUserId, store } from '../../core/store';
import { i18n } from '../../i18n';
import type { Notifications } from './createNotifications';
import { useNotifications } from './useNotifications';

const device = vi.hoisted(() => ({
  unread: 0,
  calls: [] as unknown[],
  changeState: undefined as ((state: string) => unknown) | undefined,
}));
const note =
  (name: string) =>
  async (...args: unknown[]) =>
    void device.calls.push([name, ...args]);

vi.mock('../../messaging/messages/useMessagesUnreadCount', () => ({
  useMessagesUnreadCount: () => [device.unread],
}));
vi.mock('./remoteBadge', () => ({
  setRemoteBadgeCount: async (count: number) => void device.calls.push(['remote', count]),
}));
vi.mock('./device', () => ({
  registerNotificationToken: async (token: string) => void device.calls.push(['token', token]),
}));
vi.mock('../../platform/appState', () => ({
  onAppStateChange: (report: (state: string) => void) => {
    device.changeState = report;
    return () => undefined;
  },
}));

let refresh: (token: string) => void = () => undefined;
const notifications = {
  requestNotificationPermissions: async () => {
    device.calls.push(['permission']);
    return false;
  },
  createChannel: async ({ id }: { id: string }) => void device.calls.push(['channel', id]),
  cancelAllNotifications: note('cancel'),
  setBadgeCount: note('badge'),
  getNotificationToken: async () => 'first',
  onNotificationTokenRefresh: (listener: typeof refresh) => {
    refresh = listener;
    return () => void device.calls.push(['stop']);
  },
  registerForNotifications: () => () => void device.calls.push(['stop']),
} as unknown as Notifications;

const take = () => device.calls.splice(0);
const show = (hasPushes: boolean) =>
  renderHook(() => useNotifications(notifications, hasPushes), {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  });

beforeAll(() => i18n.init({ lng: 'en' }));
beforeEach(() => {
  take();
  device.unread = 5;
  setUserId('anna');
});

test('pushes come also without permission, for as long as the user is signed in', async () => {
  const { unmount } = show(true);
  await expect.poll(() => device.calls.length).toBe(6);
  expect(take()).toEqual([
    ['badge', 5],
    ['permission'],
    ['channel', 'zund-channel'],
    ['channel', 'zund-channel-silence'],
    ['cancel'],
    ['token', 'first'],
  ]);
  refresh('second');
  expect(take()).toEqual([['token', 'second']]);

  await act(async () => device.changeState?.('background'));
  expect(take()).toEqual([['remote', 5], ['badge', 5], ['cancel']]);
  await act(async () => device.changeState?.('active'));
  expect(take()).toEqual([['cancel']]);
  unmount();
  expect(take()).toEqual([['badge', 0], ['stop'], ['stop']]);
});

test('a browser shows the count and does nothing else', async () => {
  const { unmount } = show(false);
  await act(async () => undefined);
  expect(take()).toEqual([['badge', 5]]);
  unmount();
});
