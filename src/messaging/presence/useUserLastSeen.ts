import { useUserStatus } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';

/** When another user was last online, in words, whether or not they are now; nothing where presence is hidden. */
export const useUserLastSeen = (userId: string | undefined, requireCommon = false) => {
  const { t } = useTranslation();
  const lastOnline = useUserStatus(userId, requireCommon)[0]?.lo;
  return lastOnline ? t('client:user.presence.lastSeen', { fromNow: getSince(lastOnline) }) : undefined;
};
