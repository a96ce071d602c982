import type { SheetTemplateItem } from '../../core/records';
import { t } from '../../i18n';
import { copyTextToClipboard } from '../../ui/kit';
import { confirm } from '../../ui/modal';
import { describeEdit } from './describeEdit';

type Data = Parameters<typeof describeEdit>[0];

/** Says why a change of a character is not saved, and gives back what was typed. */
export const offerText = (message: string, data: Data, items: readonly SheetTemplateItem[] = []) => {
  const text = describeEdit(data, items).join('\n');
  confirm({
    title: t('client:character.refused.title'),
    message: text ? `${message} ${t('client:character.refused.keepText')}\n\n${text}` : message,
    ...(text
      ? {
          confirmText: t('client:character.refused.copy'),
          cancelText: t('shared:common.ok'),
          onConfirm: () => copyTextToClipboard(text),
        }
      : { hideCancel: true }),
  });
};

/** For an editor whose field, thing or character somebody else has removed; what it answers keeps the editor open. */
export const tellGone = (name: string, ...edit: [data: Data, items?: readonly SheetTemplateItem[]]) => {
  offerText(t('client:character.refused.gone', { name }), ...edit);
  return false;
};
