import { getSyncTimestamp } from '../../core/clock';
import { useUserStatus } from '../../data/app';
import { useTranslation } from '../../i18n';
import dayjs from '../../i18n/dates';

/** When another user was last online, in words, whether or not they are now; nothing where presence is hidden. */
export const useUserLastSeen = (userId: string | undefined, requireCommon = false) => {
  const { t } = useTranslation();
  const lastOnline = useUserStatus(userId, requireCommon)[0]?.lo;
  if (!lastOnline) return undefined;
  const now = getSyncTimestamp();
  return t('client:user.presence.lastSeen', {
    fromNow: dayjs(Math.min(lastOnline, now.getTime())).from(now),
  });
};
