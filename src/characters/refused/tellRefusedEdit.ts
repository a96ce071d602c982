import { fsCampaigns } from '../../data/app';
import type { RemoteWrite } from '../../data/refs/remoteAdapter';
import { t } from '../../i18n';
import { fsCampaignsSheetTemplates } from '../../messaging/chats/references';
import { copyTextToClipboard } from '../../ui/kit';
import { confirm } from '../../ui/modal';
import { describeEdit } from './describeEdit';

/** Says that a change of a character, perhaps made offline hours ago, has come to nothing, and gives the text back. */
export const tellRefusedEdit = async ({ ref, data }: RemoteWrite) => {
  const [, campaignId = ''] = ref.colPath.split('/');
  const [campaign, template] = await Promise.all([
    fsCampaigns.doc(campaignId).get(),
    fsCampaignsSheetTemplates(campaignId).doc(campaignId).get(),
  ]);
  const text = describeEdit(data, template?.sheetTemplate ?? []).join('\n');
  const message = t('client:character.refused.message', { name: campaign?.characters?.[ref.id]?.name ?? '' });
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
