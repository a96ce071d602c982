import { t } from '../../i18n';
import { confirm } from '../../ui/modal';

/** `blocked`: the user is blocked now, so this offers to end it. */
export const confirmBlockUser = (blocked: boolean, name: string, onConfirm: () => void) => {
  const say = (key: string) => t(`client:user.blockUnblock.${key}`);
  const action = say(blocked ? 'unblock' : 'block');
  confirm({
    title: `${action} ${name}?`,
    message: say(blocked ? 'unblockConfirmation' : 'blockConfirmation'),
    confirmText: action,
    onConfirm,
  });
};
