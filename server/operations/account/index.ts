import type { Feature } from '../feature';
import { blockUser } from './blockUser';
import { checkEmailVerification } from './checkEmailVerification';
import { findByUsername } from './findByUsername';
import { initialSetup } from './initialSetup';
import { setBadgeCount } from './setBadgeCount';
import { updateNotifications } from './updateNotifications';
import { updateUser } from './updateUser';

export const account = {
  forAccounts: {
    USER_INITIAL_SETUP: initialSetup,
    USER_CHECK_EMAIL_VERIFICATION: checkEmailVerification,
  },
  forUsers: {
    USER_BLOCK: blockUser,
    USER_FIND_BY_USERNAME: findByUsername,
    USER_NOTIF_UPDATE: updateNotifications,
    USER_SET_BADGE_COUNT: setBadgeCount,
    USER_UPDATE: updateUser,
  },
} satisfies Feature;
