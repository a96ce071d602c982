import { useEffect } from 'react';
import { isWeb } from '../../core/env';
import { logError } from '../../core/errors';
import { useUserId } from '../../core/store';
import { useMessagesUnreadCount } from '../../messaging/messages/useMessagesUnreadCount';
import { onAppStateChange } from '../../platform/appState';
import { notifications as ownNotifications } from '.';
import { createAndroidDefaultChannel, createAndroidSilentChannel } from './channels';
import type { Notifications } from './createNotifications';
import { registerNotificationToken } from './device';
import { onNotification } from './onNotification';
import { setRemoteBadgeCount } from './remoteBadge';

/** A device without pushes is no fault that anybody could mend. */
const ignore = (error: unknown) => logError(error, 'useNotifications');

/** Who refuses the permission gets no notifications from the system; nothing else changes. */
const prepare = async (notifications: Notifications) => {
  await notifications.requestNotificationPermissions();
  await createAndroidDefaultChannel(notifications);
  await createAndroidSilentChannel(notifications);
  await notifications.cancelAllNotifications();
};

const listen = (notifications: Notifications) => {
  const register = (token: string) => registerNotificationToken(token).catch(ignore);
  notifications.getNotificationToken().then(register).catch(ignore);
  const releases = [
    notifications.onNotificationTokenRefresh(token => void register(token)),
    notifications.registerForNotifications(onNotification),
  ];
  return () => {
    for (const release of releases) release();
  };
};

/** The server's copy is the count from which the next push goes on. */
const leaveCount = ({ setBadgeCount, cancelAllNotifications }: Notifications, count: number) =>
  Promise.all([setRemoteBadgeCount(count), setBadgeCount(count), cancelAllNotifications()]);

/**
 * For as long as somebody is signed in: their pushes come to this device, and the app's icon shows how many messages are
 * unread. Browsers get no pushes.
 */
export const useNotifications = (notifications = ownNotifications, hasPushes = !isWeb) => {
  const userId = useUserId();
  const [unread] = useMessagesUnreadCount();

  useEffect(() => {
    if (!hasPushes) return undefined;
    return onAppStateChange(state => {
      const work =
        state === 'background' ? leaveCount(notifications, unread) : notifications.cancelAllNotifications();
      work.catch(ignore);
    });
  }, [notifications, hasPushes, unread]);

  useEffect(() => {
    notifications.setBadgeCount(unread).catch(ignore);
  }, [notifications, unread]);
  useEffect(() => () => void notifications.setBadgeCount(0).catch(ignore), [notifications]);

  useEffect(() => {
    if (!hasPushes || !userId) return undefined;
    let isWanted = true;
    let release: (() => void) | undefined;
    const start = async () => {
      await prepare(notifications);
      if (isWanted) release = listen(notifications);
    };
    start().catch(ignore);
    return () => {
      isWanted = false;
      release?.();
    };
  }, [notifications, hasPushes, userId]);
};
