import { createNotificationHandler } from '../../core/notifications';
import * as destinations from '../navigation/destinations';
import { showLocalNotification } from '.';

/** What a push does, wherever it comes from. */
export const onNotification = createNotificationHandler({ ...destinations, showLocalNotification });
