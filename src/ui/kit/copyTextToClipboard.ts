import { catchUnknownError } from '../../core/errors';
import { Toast } from '../../core/toast';
import { t } from '../../i18n';
import { clipboard } from '../../platform/clipboard';

/** Says so only when it is true: browsers may refuse. */
export const copyTextToClipboard = (text: string) =>
  void clipboard
    .write(text)
    .then(() => Toast.info(t('client:clipboard.copiedToClipboard')))
    .catch(catchUnknownError('copyTextToClipboard'));
