import { logout } from '../../app/logout/logout';
import { findUnsaved } from '../../app/navigation/unsavedChanges';
import { catchInternalError } from '../../core/errors';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { t } from '../../i18n';
import { getUnsentCount } from '../../messaging/queue/waiting';
import { confirm } from '../../ui/modal';

const PATIENCE = SECOND;

/**
 * Names what would be lost: changes on a screen that lies below, and with this device's data the messages and drafts that
 * the server does not have.
 */
export const confirmLogout = async () => {
  // A database that waits for its files answers nobody.
  const count = await Promise.race([getUnsentCount().catch(() => 0), wait(PATIENCE)]);
  const losses = [
    ...(findUnsaved(() => true) ? [t('client:settings.logout.unsaved')] : []),
    ...(count ? [t('client:settings.logout.unsent', { count })] : []),
  ];
  confirm({
    title: t('client:settings.logout.title'),
    message: [t('client:settings.logout.message'), ...losses].join('\n\n'),
    destructive: losses.length > 0,
    confirmText: t('client:settings.logout.logout'),
    onConfirm: () => void logout().catch(catchInternalError('Settings logout')),
  });
};
