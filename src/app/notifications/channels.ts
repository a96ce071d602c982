import { NOTIFICATIONS_CHANNELS } from '../../core/constants';
import { t } from '../../i18n';
import type { Notifications } from './createNotifications';

const { NOTIFICATION_CHANNEL_ID, NOTIFICATION_CHANNEL_SILENCE_ID } = NOTIFICATIONS_CHANNELS;

// What Android lists in the phone's settings, in the language of now. Each push names its channel.

export const createAndroidDefaultChannel = ({ createChannel }: Notifications) =>
  createChannel({
    id: NOTIFICATION_CHANNEL_ID,
    name: t('client:notifications.channelDefault.name'),
    description: t('client:notifications.channelDefault.description'),
    sound: 'default',
    importance: 'high',
    vibrate: true,
    badge: true,
  });

/** For those who want one notification of each campaign. */
export const createAndroidSilentChannel = ({ createChannel }: Notifications) =>
  createChannel({
    id: NOTIFICATION_CHANNEL_SILENCE_ID,
    name: t('client:notifications.channelSilent.name'),
    description: t('client:notifications.channelSilent.description'),
    sound: 'quiet',
    importance: 'default',
    vibrate: false,
    badge: false,
  });
