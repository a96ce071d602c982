import { expect, test, vi } from 'vitest';
import { NOTIFICATIONS_CHANNELS } from '../../core/constants';
import { firebaseKits } from './firebaseKits';

type Listener = (event: object) => unknown;

const phone = vi.hoisted(() => ({
  press: undefined as Listener | undefined,
  handler: undefined as { handleNotification: Listener } | undefined,
  scheduled: [] as unknown[],
}));
vi.mock('@react-native-firebase/messaging', () => ({ getMessaging: () => ({}) }));
vi.mock('expo-notifications', () => ({
  setNotificationHandler: (handler: typeof phone.handler) => {
    phone.handler = handler;
  },
  addNotificationResponseReceivedListener: (listener: Listener) => {
    phone.press = listener;
    return { remove: () => undefined };
  },
  scheduleNotificationAsync: async (asked: unknown) => void phone.scheduled.push(asked),
}));

const createRequest = (campaignId: string, trigger: object | null) => ({
  request: { content: { data: { campaignId } }, trigger },
});
const PUSHED = createRequest('pushed', { type: 'push' });
const OWN = createRequest('own', null);

test('a push is shown and pressed once, although both kits tell of it', async () => {
  const pressed: unknown[] = [];
  firebaseKits.display.onForegroundEvent(({ notification }) => pressed.push(notification?.data));
  for (const notification of [PUSHED, OWN]) phone.press?.({ notification });
  expect(pressed).toEqual([{ campaignId: 'own' }]);

  expect(await phone.handler?.handleNotification(PUSHED)).toMatchObject({ shouldShowBanner: false });
  expect(await phone.handler?.handleNotification(OWN)).toMatchObject({ shouldShowBanner: true });

  const channelId = NOTIFICATIONS_CHANNELS.NOTIFICATION_CHANNEL_ID;
  await firebaseKits.display.show({
    title: 'Ann',
    android: { channelId, badgeCount: 0 },
    data: { type: 'x' },
  });
  expect(phone.scheduled).toEqual([
    { content: { title: 'Ann', data: { type: 'x' } }, trigger: { channelId } },
  ]);
});
