import * as push from '@react-native-firebase/messaging';
import * as display from 'expo-notifications';
import { EventType, type NotificationData } from '../../core/notifications';
import type { Kits } from './kits';

const messaging = push.getMessaging();

/** Both kits tell of a push; what the app itself shows is known to the second alone. */
const isPush = ({ trigger }: display.NotificationRequest) =>
  trigger !== null && 'type' in trigger && trigger.type === 'push';

// Asked for whatever comes while the app is in the foreground.
display.setNotificationHandler({
  handleNotification: async ({ request }) => {
    const isOwn = !isPush(request);
    return { shouldShowBanner: isOwn, shouldShowList: isOwn, shouldPlaySound: isOwn, shouldSetBadge: false };
  },
});

/** Firebase brings the pushes, Expo shows notifications. */
export const firebaseKits: Kits = {
  push: {
    getInitialNotification: async () => (await push.getInitialNotification(messaging)) ?? undefined,
    onOpenedApp: listener => push.onNotificationOpenedApp(messaging, listener),
    onMessage: listener => push.onMessage(messaging, listener),
    requestPermission: async ({ alert, badge, sound }) => {
      const { granted } = await display.requestPermissionsAsync({
        ios: { allowAlert: alert, allowBadge: badge, allowSound: sound },
      });
      return granted ? 'authorized' : 'denied';
    },
    getToken: senderId => push.getToken(messaging, { senderId }),
    deleteToken: () => push.deleteToken(messaging),
    onTokenRefresh: listener => push.onTokenRefresh(messaging, listener),
  },
  display: {
    onForegroundEvent: listener => {
      const subscription = display.addNotificationResponseReceivedListener(
        ({ notification: { request } }) => {
          const data = request.content.data as NotificationData;
          if (!isPush(request)) listener({ type: EventType.PRESS, notification: { data } });
        },
      );
      return () => subscription.remove();
    },
    // Nothing that the app has shown is left when it goes to the background.
    onBackgroundEvent: () => undefined,
    createChannel: async ({ id, importance, sound, vibrate, badge, ...texts }) => {
      await display.setNotificationChannelAsync(id, {
        ...texts,
        importance: display.AndroidImportance[importance === 'high' ? 'HIGH' : 'DEFAULT'],
        // A name that no file has would ring like the default.
        sound: sound === 'default' ? sound : null,
        enableVibrate: vibrate,
        showBadge: badge,
      });
    },
    show: async ({ title, body, data, android }) => {
      await display.scheduleNotificationAsync({
        content: { title, body, data: { ...data } },
        trigger: android?.channelId ? { channelId: android.channelId } : null,
      });
    },
    setBadgeCount: async count => {
      await display.setBadgeCountAsync(count);
    },
    cancelAll: () => display.dismissAllNotificationsAsync(),
  },
};
