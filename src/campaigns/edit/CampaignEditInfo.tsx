/*
 * Edits the name, description and picture of a campaign, or creates a new one, with the same form
 * for both. The route's `campaignId` picks between two components, each of which sets up its own
 * editor with its own starting values and save. A save first waits for the server call, then logs
 * the event and shows a toast, so neither happens when the call fails.
 */
import { useState } from 'react';
import { navigateToChat } from '../../app/navigation';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { callableCampaignCreate, callableCampaignUpdate } from '../../core/callables';
import { CHAT_TYPES } from '../../core/chatEnums';
import { CAMPAIGN_EDIT_INFO } from '../../core/formRules';
import { generateFirestoreId } from '../../core/ids';
import type { ScreenProps } from '../../core/routes';
import { Toast } from '../../core/toast';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { ListSelector } from '../../ui/list-selector';
import { CampaignForm, type CampaignValues } from './CampaignForm';
import { getCopyFromCampaigns, getSelectedCampaign } from './copyFrom';

/** Creates a campaign when it is given none. */
export function CampaignEditInfo({ route: { params } }: ScreenProps<'CAMPAIGN_EDIT_INFO'>) {
  // Two components rather than one with branches, so that neither runs the other's hooks.
  return params?.campaignId ? <EditCampaign campaignId={params.campaignId} /> : <CreateCampaign />;
}

function EditCampaign({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const [campaign, meta] = useCampaign(campaignId);
  // Until the campaign has loaded, the stored values are empty ones; DataHandlerView stands
  // between them and the user.
  const editor = useEditor<CampaignValues>({
    context: 'CampaignEditInfo onSave',
    stored: {
      name: campaign?.name ?? '',
      description: campaign?.description ?? '',
      avatarUrl: campaign?.avatarUrl ?? null,
    },
    rules: CAMPAIGN_EDIT_INFO,
    // Sends the second argument, the edited part, and leaves the full set of values unused.
    save: async (_, edited) => {
      await callableCampaignUpdate({ campaignId, campaign: edited });
      logEvent('CAMPAIGN_UPDATED');
      Toast.success(t('client:campaign.edit.campaignUpdated'));
    },
  });
  return (
    <DataHandlerView data={campaign} meta={meta}>
      <CampaignForm editor={editor} />
    </DataHandlerView>
  );
}

/**
 * Kept outside the component so that the editor gets the same object on every render.
 */
const NEW: CampaignValues & { copyFrom?: string | null } = { name: '', description: '' };

function CreateCampaign() {
  const { t } = useTranslation();
  // Made once: a save that is tried again, or followed by another, must not add a second one.
  const [campaignId] = useState(generateFirestoreId);
  // The type of `NEW` brings `copyFrom` into the form's values, which is what lets the selector
  // below use it as a field.
  const editor = useEditor({
    context: 'CampaignEditInfo onSave',
    stored: NEW,
    rules: CAMPAIGN_EDIT_INFO,
    // `copyFrom` is no part of a campaign, so it is taken out of the values and sent beside them.
    save: async ({ copyFrom, ...campaign }) => {
      await callableCampaignCreate({ campaignId, campaign, copyFromCampaignId: copyFrom });
      // Logs whether something was copied, not which campaign it came from.
      logEvent('CAMPAIGN_CREATED', { copy: !!copyFrom });
      Toast.success(t('client:campaign.edit.campaignCreated'), {
        text: t('client:campaign.edit.openCreated'),
        // The id was made on this device, so the chat can be opened without reading anything from
        // the server's answer.
        onPress: () => navigateToChat(CHAT_TYPES.CAMPAIGN, campaignId),
        chatId: campaignId,
      });
    },
  });
  return (
    <CampaignForm editor={editor}>
      <ListSelector
        field="copyFrom"
        label={t('client:campaign.copyFrom.label')}
        subtitle={t('client:campaign.copyFrom.subtitle')}
        headerTitle={t('client:campaign.copyFrom.header')}
        getOptions={getCopyFromCampaigns}
        getSelectedOptions={getSelectedCampaign}
        cleanSelection
      />
    </CampaignForm>
  );
}
