import { logout } from '../../app/logout/logout';
import { catchInternalError } from '../../core/errors';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { t } from '../../i18n';
import { getUnsentCount } from '../../messaging/queue/waiting';
import { confirm } from '../../ui/modal';

const PATIENCE = SECOND;

/** Names what would be lost with this device's data: messages and drafts that the server does not have. */
export const confirmLogout = async () => {
  // A database that waits for its files answers nobody.
  const count = await Promise.race([getUnsentCount().catch(() => 0), wait(PATIENCE)]);
  confirm({
    title: t('client:settings.logout.title'),
    message: [
      t('client:settings.logout.message'),
      ...(count ? [t('client:settings.logout.unsent', { count })] : []),
    ].join('\n\n'),
    confirmText: t('client:settings.logout.logout'),
    onConfirm: () => void logout().catch(catchInternalError('Settings logout')),
  });
};
