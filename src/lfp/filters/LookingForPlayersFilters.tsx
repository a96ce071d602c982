import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import required from '../../../common/assets/images/lfp/required.png';
import { useSaveHeader } from '../../app/navigation/headerOptions';
import { logEvent } from '../../core/analytics';
import { LFP_BASE_FILTER, MAX_VALUES } from '../../core/constants';
import { isWeb } from '../../core/env';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { useUserPermissions } from '../../messaging/permissions/accessors';
import { Form, HR, Screen, useTheme } from '../../ui/kit';
import { MultiSelect } from '../../ui/list-selector';
import { ConfirmAgeWarning } from '../ConfirmAgeWarning';
import { useListingOptions } from '../options/lists';
import { useLfpTypeOptions } from '../options/useLfpTypeOptions';
import { checkIsBaseFilter, getInitialValues } from './filterForm';
import { useLfpFilters } from './lfpFilters';
import { ResetBar } from './ResetBar';

const Rule = () => <HR marginHorizontal={0} marginVertical={16} />;

/** For a kind of content: none of it, as it comes, or nothing else. */
const useContentOptions = () => {
  const { t } = useTranslation();
  const theme = useTheme();
  return useMemo(() => {
    return [
      {
        value: false,
        icon: 'eye-off-outline',
        color: theme.textHintColor,
        description: t('client:lookingForPlayers.filters.doNotShow'),
      },
      {
        value: null,
        icon: 'eye-outline',
        color: theme.textSuccessColor,
        description: t('client:lookingForPlayers.filters.showMe'),
      },
      {
        value: true,
        iconImage: required,
        color: theme.textDangerColor,
        description: t('client:lookingForPlayers.filters.showMeOnly'),
      },
    ];
  }, [t, theme]);
};

/** What the listing browser shows; nothing changes before it is applied. */
export function LookingForPlayersFilters() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [stored, setLfpFilters] = useLfpFilters();
  const [values, setValues] = useState(() => getInitialValues(stored));
  const [isSliding, setSliding] = useState(false);
  const [barHeight, setBarHeight] = useState(0);
  const typeOptions = useLfpTypeOptions();
  const contentOptions = useContentOptions();
  const listingOptions = useListingOptions();
  const { CAN_ERP } = useUserPermissions();

  const apply = () => {
    setLfpFilters(values);
    const { types: type, rpg, language, timezoneOffset, playerSlots, mature, newPlayers } = values;
    logEvent('LFP_FILTERS', { type, rpg, language, timezoneOffset, playerSlots, mature, newPlayers });
    navigation.goBack();
  };
  useSaveHeader({ onSave: apply, label: t('shared:common.apply').toUpperCase(), status: 'basic' });

  const multi = { labelCategory: 'h6', multiLimit: MAX_VALUES.LFP_FILTERS_MULTI_SELECT_LIMIT } as const;
  return (
    <Screen>
      <Form
        values={values}
        onChange={setValues}
        scrollEnabled={isWeb || !isSliding}
        style={layout.form}
        // The bar over the end hides no field.
        contentContainerStyle={[layout.fields, { paddingBottom: barHeight + 15 }]}
      >
        <Form.Checkgroup
          field="types"
          label={t('client:lookingForPlayers.fields.campaignType')}
          labelCategory="h6"
          options={typeOptions}
        />
        {!CAN_ERP && <ConfirmAgeWarning />}
        <Rule />
        <Form.MultiSwitch
          field="mature"
          label={t('client:lookingForPlayers.fields.matureDarkSensitive')}
          labelCategory="h6"
          options={contentOptions}
        />
        <Rule />
        <Form.MultiSwitch
          field="newPlayers"
          label={t('client:lookingForPlayers.fields.beginnersWelcome')}
          labelCategory="h6"
          options={contentOptions}
        />
        <Rule />
        <Form.SingleSlider
          field="playerSlots"
          label={t('client:lookingForPlayers.fields.playersSlots')}
          labelCategory="h6"
          min={0}
          max={MAX_VALUES.MEMBERS_PER_CAMPAIGN - 1}
          snapped
          minIsUnset
          onValuesChangeStart={() => setSliding(true)}
          onValuesChangeFinish={() => setSliding(false)}
        />
        <Rule />
        <MultiSelect
          field="rpg"
          label={t('client:lookingForPlayers.fields.rpgSystem')}
          options={listingOptions.rpg}
          {...multi}
        />
        <MultiSelect
          field="language"
          label={t('client:lookingForPlayers.fields.language')}
          options={listingOptions.language}
          {...multi}
        />
        <MultiSelect
          field="timezoneOffset"
          label={t('client:lookingForPlayers.fields.timeZone')}
          options={listingOptions.timezoneOffset}
          {...multi}
        />
      </Form>
      <ResetBar
        visible={!checkIsBaseFilter(values)}
        onReset={() => setValues(getInitialValues(LFP_BASE_FILTER))}
        onApply={apply}
        onHeight={setBarHeight}
      />
    </Screen>
  );
}

const layout = StyleSheet.create({
  form: { flex: 1, margin: 0 },
  fields: { padding: 15, paddingTop: 8 },
});
