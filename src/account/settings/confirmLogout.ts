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
  const say = (key: string) => t(`client:settings.logout.${key}`);
  // A database that waits for its files answers nobody.
  const waiting = await Promise.race([getWaitingMessagesCount().catch(() => 0), wait(PATIENCE)]);
  confirm({
    title: say('title'),
    message: waiting
      ? `${say('message')}\n\n${t('client:chat.message.marks.waiting')}: ${waiting}`
      : say('message'),
    confirmText: say('logout'),
    onConfirm: () => void logout().catch(catchInternalError('Settings logout')),
  });
};
