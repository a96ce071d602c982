import { logout } from '../../app/logout/logout';
import { catchInternalError } from '../../core/errors';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { t } from '../../i18n';
import { getWaitingMessagesCount } from '../../messaging/queue/waiting';
import { confirm } from '../../ui/modal';

const PATIENCE = SECOND;

/** Names what would be lost with this device's data: messages that were written without a connection. */
export const confirmLogout = async () => {
  // A database that waits for its files answers nobody.
  const waiting = await Promise.race([getWaitingMessagesCount().catch(() => 0), wait(PATIENCE)]);
  confirm({
    title: t('client:settings.logout.title'),
    message: waiting
      ? `${t('client:settings.logout.message')}\n\n${t('client:chat.message.marks.waiting')}: ${waiting}`
      : t('client:settings.logout.message'),
    confirmText: t('client:settings.logout.logout'),
    onConfirm: () => void logout().catch(catchInternalError('Settings logout')),
  });
};
