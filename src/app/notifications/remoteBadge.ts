import { logEvent } from '../../core/analytics';
import { callableUserSetBadgeCount } from '../../core/callables';
import { logError } from '../../core/errors';
import { getUserId } from '../../core/store';
import { dbUsersNotif } from '../../data/app';
import { REMOTE_OPTIONS } from '../../data/db/vocabulary';

/** How a user's devices are notified. */
export const dbUsersNotifConfig = (userId: string) => dbUsersNotif.child(userId).child('notif');

/** The next push counts on from what the server holds, which is absent before the first time. */
export const setRemoteBadgeCount = async (badgeCount: number) => {
  const userId = getUserId();
  if (!userId) return;
  try {
    const stored = await dbUsersNotifConfig(userId).child('b').get(REMOTE_OPTIONS);
    if (stored === badgeCount) return;
    await callableUserSetBadgeCount({ badgeCount });
    logEvent('REMOTE_BADGE_SET');
  } catch (error) {
    logError(error, 'setRemoteBadgeCount');
  }
};
