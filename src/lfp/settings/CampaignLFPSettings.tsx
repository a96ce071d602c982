import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callableLfpUpdate } from '../../core/callables';
import { FIELD_LIMITS, LFP_RELIST_TIME_MINUTES, MAX_VALUES } from '../../core/constants';
import { isWeb } from '../../core/env';
import { LFP_SETTINGS } from '../../core/formRules';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { useCampaign, useLookingForPlayers } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useUserCanEnableLFP, useUserPermissions } from '../../messaging/permissions/accessors';
import { DataHandlerView } from '../../ui/data-handler';
import type { FormController } from '../../ui/form/formController';
import { Form, HR, Screen, Text, View } from '../../ui/kit';
import { ListSelector } from '../../ui/list-selector';
import { LFPBadgeMature, LFPBadgeNewPlayers } from '../../ui/listings';
import { confirm } from '../../ui/modal';
import { ConfirmAgeWarning } from '../ConfirmAgeWarning';
import { LookingForPlayersItem } from '../card/LookingForPlayersItem';
import { LANGUAGE_OPTIONS, RPGS_OPTIONS, TIMEZONES_FORM_OPTIONS, useLfpTypeOptions } from '../options';
import { IconCheckBox } from './IconCheckBox';
import { LFPSettingsFooter } from './LFPSettingsFooter';
import { getLfpEvent, getListingValues, type ListingValues, toListing } from './listingForm';

const logLfpEvent = (...save: Parameters<typeof getLfpEvent>) => {
  const event = getLfpEvent(...save);
  if (event) logEvent(...event);
};

type Act = (values: ListingValues) => unknown;

/** Where a campaign's owner writes its listing, lists it and takes it off the list. */
export function CampaignLFPSettings({ route }: ScreenProps<'CAMPAIGN_LFP_SETTINGS'>) {
  const { t } = useTranslation();
  const say = (name: string, values = {}) => t(`client:lookingForPlayers.${name}`, values);
  const navigation = useNavigation();
  const [campaignId] = useState(route.params.campaignId);
  const [listing, listingMeta] = useLookingForPlayers(campaignId);
  const [campaign, campaignMeta] = useCampaign(campaignId);
  // An empty form would pass for a campaign that was never listed, and its draft would replace what is stored.
  const isLoading = (!listing && listingMeta.loading) || (!campaign && campaignMeta.loading);
  const [values, setValues] = Form.useLoadableFormState(
    () => getListingValues(listing, campaign),
    [listing, campaign],
  );
  const typeOptions = useLfpTypeOptions();
  const { CAN_ERP } = useUserPermissions();
  const canList = useUserCanEnableLFP();
  const [saving, setSaving] = useState(false);
  const [isSliding, setSliding] = useState(false);

  const save = async (sent: ListingValues, enabled: boolean, done: string) => {
    setSaving(true);
    try {
      await callableLfpUpdate({ lfpId: campaignId, lfp: toListing(sent, enabled) });
      logLfpEvent(listing?.enabled, enabled, sent);
      Toast.success(say(`edit.${done}`));
      navigation.goBack();
    } catch (error) {
      handleServerError(error, 'CampaignLFPSettings onList');
      setSaving(false);
    }
  };

  // The form checks the fields first, whatever is to be done.
  const form = useRef<FormController>(null);
  const act = useRef<Act>(undefined);
  const submit = (next: Act) => () => {
    act.current = next;
    void form.current?.submit();
  };
  const list: Act = sent =>
    confirm({
      title: say('edit.listCampaign'),
      message: say('edit.listCampaignDetails'),
      confirmText: t('shared:common.agree'),
      cancelText: t('shared:common.cancel'),
      onConfirm: () => void save(sent, true, 'listed'),
    });
  const unlist: Act = sent =>
    confirm({
      title: say('edit.unlistCampaign'),
      message: say('edit.unlistCampaignDetails', { hours: Math.ceil(LFP_RELIST_TIME_MINUTES / 60) }),
      confirmText: say('edit.unlist'),
      destructive: true,
      cancelText: t('shared:common.cancel'),
      onConfirm: () => void save(sent, false, 'noLongerListed'),
    });

  if (isLoading) {
    return (
      <Screen>
        <DataHandlerView loading />
      </Screen>
    );
  }
  return (
    <Screen>
      <Form
        controller={form}
        values={values}
        onChange={setValues}
        validateFields={LFP_SETTINGS}
        onSubmit={sent => act.current?.(sent)}
        disabled={!canList || saving}
        scrollEnabled={isWeb || !isSliding}
        style={layout.form}
        contentContainerStyle={layout.fields}
      >
        <Form.RadioGroup
          field="type"
          boxed
          required
          label={say('fields.campaignType')}
          options={typeOptions}
        />
        {!CAN_ERP && <ConfirmAgeWarning />}
        <Form.Input
          field="description"
          required
          label={say('edit.description')}
          subtitle={say('edit.descriptionSubtitle')}
          multiline
          dynamicHeight
          maxNumberOfLines={10}
          maxLength={FIELD_LIMITS.LFP_DESCRIPTION}
        />
        {/* The filters have fields of the same names, and may be open beside this screen. */}
        <ListSelector
          field="language"
          paramKey="listing-language"
          required
          label={say('fields.language')}
          headerTitle={say('fields.language')}
          options={LANGUAGE_OPTIONS}
        />
        <ListSelector
          field="rpg"
          paramKey="listing-rpg"
          cleanSelection
          label={say('fields.rpgSystem')}
          headerTitle={say('fields.rpgSystem')}
          options={RPGS_OPTIONS}
        />
        <ListSelector
          field="timezone"
          paramKey="listing-timezone"
          cleanSelection
          label={say('fields.timeZone')}
          headerTitle={say('fields.timeZone')}
          options={TIMEZONES_FORM_OPTIONS}
        />
        <Form.SingleSlider
          field="playerSlots"
          label={say('fields.playersSlots')}
          subtitle={say('edit.playersSlotsSubtitle')}
          min={1}
          max={MAX_VALUES.MEMBERS_PER_CAMPAIGN - 1}
          snapped
          onValuesChangeStart={() => setSliding(true)}
          onValuesChangeFinish={() => setSliding(false)}
          style={layout.slider}
        />
        <View row overflowVisible style={layout.flags}>
          <IconCheckBox
            field="newPlayers"
            label={say('fields.beginnersWelcome')}
            description={say('edit.beginnersWelcomeDescription')}
            badge={<LFPBadgeNewPlayers />}
          />
          <IconCheckBox
            field="mature"
            label={say('fields.matureDarkSensitive')}
            description={say('edit.matureDescription')}
            badge={<LFPBadgeMature />}
          />
        </View>
        <HR marginHorizontal={0} marginVertical={16} />
        <Text category="h6" accessibilityRole="header">
          {say('edit.listingPreview')}
        </Text>
        <View overflowVisible style={layout.preview}>
          <LookingForPlayersItem
            previewMode
            item={{
              ...values,
              name: campaign?.name,
              avatarUrl: campaign?.avatarUrl,
              owner: campaign?.owner,
              membersCount: 'X',
            }}
          />
        </View>
      </Form>
      {canList && (
        <LFPSettingsFooter
          lfp={listing}
          saving={saving}
          onList={submit(list)}
          onDraft={submit(sent => save(sent, false, 'draftSaved'))}
          onUpdate={submit(sent => save(sent, true, 'listingUpdated'))}
          onUnlist={submit(unlist)}
        />
      )}
    </Screen>
  );
}

const layout = StyleSheet.create({
  form: { flex: 1, margin: 0 },
  fields: { padding: 15, paddingTop: 4, paddingBottom: 24 },
  slider: { marginTop: 8 },
  flags: { gap: 12, marginTop: 24 },
  // The card has margins of its own.
  preview: { marginHorizontal: -10 },
});
