import { showIconBadge } from '../../platform/iconBadge';
import { createNotifications } from './createNotifications';
import type { Kits } from './kits';

const nothing = () => undefined;
const later = async () => undefined;

/** A browser has no pushes, and no build for phones holds a push service yet. */
const silentKits: Kits = {
  push: {
    getInitialNotification: later,
    onOpenedApp: () => nothing,
    onMessage: () => nothing,
    requestPermission: async () => 'denied',
    getToken: async () => '',
    onTokenRefresh: () => nothing,
  },
  display: {
    onForegroundEvent: () => nothing,
    onBackgroundEvent: nothing,
    createChannel: later,
    show: later,
    setBadgeCount: showIconBadge,
    cancelAll: later,
  },
};

/** The app's own. */
export const notifications = createNotifications(silentKits);
export const {
  registerForNotifications,
  setBackgroundMessageHandler,
  requestNotificationPermissions,
  getNotificationToken,
  onNotificationTokenRefresh,
  createChannel,
  showLocalNotification,
  setBadgeCount,
  cancelAllNotifications,
} = notifications;
