import pickBy from 'lodash/pickBy';
import size from 'lodash/size';
import { fsCampaigns } from '../../data/app';
import type { RemoteWrite } from '../../data/refs/remoteAdapter';
import { t } from '../../i18n';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../../messaging/chats/references';
import { offerText } from './offerText';

/** A path into an entry carries what a formula gave; the rest is what the user changed. */
const isResult = (path: string) => path.split('.').length > 2;

/**
 * A change of a character, perhaps made offline hours ago, has come to nothing. Maybe only for a result that hangs on it,
 * in a field that has been locked since: then it goes out again alone. Else the user hears of it, and gets the text back.
 */
export const tellRefusedEdit = async ({ ref, data }: RemoteWrite) => {
  const [, campaignId = ''] = ref.colPath.split('/');
  const own = pickBy(data, (_, path) => !isResult(path));
  if (size(own) < size(data)) {
    await fsCampaignsCharacters(campaignId).doc(ref.id).update(own);
    return;
  }
  const [campaign, template] = await Promise.all([
    fsCampaigns.doc(campaignId).get(),
    fsCampaignsSheetTemplates(campaignId).doc(campaignId).get(),
  ]);
  const name = campaign?.characters?.[ref.id]?.name ?? '';
  offerText(t('client:character.refused.message', { name }), data, template?.sheetTemplate);
};
