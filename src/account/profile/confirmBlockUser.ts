import { t } from '../../i18n';
import { confirm } from '../../ui/modal';

/** `blocked`: the user is blocked now, so this offers to end it. */
export const confirmBlockUser = (blocked: boolean, name: string, onConfirm: () => void) => {
  const change = blocked ? 'unblock' : 'block';
  confirm({
    title: t(`client:user.blockUnblock.${change}Title`, { name }),
    message: t(`client:user.blockUnblock.${change}Confirmation`),
    confirmText: t(`client:user.blockUnblock.${change}`),
    destructive: !blocked,
    onConfirm,
  });
};
