/*
 * Joins a campaign and its stored listing into form values, and shows the form with a preview card
 * at its end and the action buttons below. The same edited values feed the fields and the preview,
 * so the card follows an edit before anything is saved. The footer's callbacks do not save by
 * themselves: `useListingActions` gives out both them and the form's props, and a press goes
 * through the form's submit.
 */
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { isWeb } from '../../core/env';
import { LFP_SETTINGS } from '../../core/formRules';
import type { ScreenProps } from '../../core/routes';
import { useCampaign, useLookingForPlayers } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useUserCanEnableLFP } from '../../messaging/permissions/accessors';
import { DataHandlerView } from '../../ui/data-handler';
import { useEditedRecord } from '../../ui/form/loadableFormState';
import { Form, HR, Screen, Text, View } from '../../ui/kit';
import { LookingForPlayersItem } from '../card/LookingForPlayersItem';
import { LFPSettingsFooter } from './LFPSettingsFooter';
import { getListingValues } from './listingForm';
import { useListingActions } from './useListingActions';
import { useListingFields } from './useListingFields';

/** Where a campaign's owner writes its listing, lists it and takes it off the list. */
export function CampaignLFPSettings({ route }: ScreenProps<'CAMPAIGN_LFP_SETTINGS'>) {
  const { t } = useTranslation();
  // Held from the first render, so a later change of the route's params does not move half-written
  // values to another campaign.
  const [campaignId] = useState(route.params.campaignId);
  const [listing, listingMeta] = useLookingForPlayers(campaignId);
  const [campaign, campaignMeta] = useCampaign(campaignId);
  // An empty form would pass for a campaign that was never listed, and its draft would replace what is stored.
  const isLoading = (!listing && listingMeta.loading) || (!campaign && campaignMeta.loading);
  // A new object arises only when one of the two records changes, not with each keystroke, which
  // renders this screen again.
  const stored = useMemo(() => getListingValues(listing, campaign), [listing, campaign]);
  const { values, setValues, hasChanges } = useEditedRecord(stored);
  const canList = useUserCanEnableLFP();
  // True while the slider is dragged. Outside the web the form does not scroll meanwhile, or one
  // gesture would move both.
  const [isSliding, setSliding] = useState(false);
  const fields = useListingFields(setSliding);
  // `enabled` goes in as it is, without a default: undefined means that nothing was stored yet,
  // and a first draft is then logged differently from a stored one.
  const { form, footer } = useListingActions(campaignId, listing?.enabled, hasChanges);

  // Also taken when loading has ended without a campaign. Past this point the preview can rely on
  // its name, avatar and owner.
  if (isLoading || !campaign) {
    return (
      <Screen>
        <DataHandlerView loading={isLoading} />
      </Screen>
    );
  }
  // Without the permission the fields are locked and the footer is left out, but the preview
  // stays. A running save locks the fields too, so nothing is typed that was not sent.
  return (
    <Screen>
      <Form
        {...form}
        values={values}
        onChange={setValues}
        validateFields={LFP_SETTINGS}
        disabled={!canList || footer.saving}
        scrollEnabled={isWeb || !isSliding}
        style={layout.form}
        contentContainerStyle={layout.fields}
      >
        {fields}
        <HR marginHorizontal={0} marginVertical={16} />
        <Text category="h6" accessibilityRole="header">
          {t('client:lookingForPlayers.edit.listingPreview')}
        </Text>
        <View overflowVisible style={layout.preview}>
          <LookingForPlayersItem
            previewMode
            item={{
              ...values,
              name: campaign.name,
              avatarUrl: campaign.avatarUrl,
              owner: campaign.owner,
              membersCount: 'X',
            }}
          />
        </View>
      </Form>
      {canList && <LFPSettingsFooter lfp={listing} {...footer} />}
    </Screen>
  );
}

const layout = StyleSheet.create({
  form: { flex: 1, margin: 0 },
  fields: { padding: 15, paddingTop: 4, paddingBottom: 24 },
  // The card has margins of its own.
  preview: { marginHorizontal: -10 },
});
