import { t } from '../../i18n';
import { confirm } from '../../ui/modal';

/** Whether the user's text may take the place of what somebody else has saved there since. */
export const askToReplace = (text: string) =>
  new Promise<boolean>(resolve => {
    const message = t('client:template.changedMeanwhile.message');
    confirm({
      title: t('client:template.changedMeanwhile.title'),
      message: text ? `${message}\n\n${text}` : message,
      confirmText: t('client:template.changedMeanwhile.replace'),
      destructive: true,
      onConfirm: () => resolve(true),
      onDismiss: () => resolve(false),
    });
  });
