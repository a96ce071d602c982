import { createNotificationHandler } from '../../core/notifications';
import * as helpers from '../navigation/helpers';
import { showLocalNotification } from '.';

/** What a push does, wherever it comes from. */
export const onNotification = createNotificationHandler({ ...helpers, showLocalNotification });
