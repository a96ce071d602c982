/*
 * Builds the fields of a listing as one fragment, which the caller places inside its form. An
 * input's `field` names a key of the form's values, so values pass between form and input without
 * going through this hook. The selectors come from the `CHOICES` table: `text` is taken out for
 * the label, and the rest is spread as props. Only the slider reports to the caller, through
 * `onSliding`, so that scrolling can be stopped during a drag.
 */
import { StyleSheet } from 'react-native';
import { FIELD_LIMITS, MAX_VALUES } from '../../core/constants';
import { useTranslation } from '../../i18n';
import { useUserPermissions } from '../../messaging/permissions/accessors';
import { Form, View } from '../../ui/kit';
import { ListSelector } from '../../ui/list-selector';
import { LFPBadgeMature, LFPBadgeNewPlayers } from '../../ui/listings';
import { ConfirmAgeWarning } from '../ConfirmAgeWarning';
import { useListingOptions } from '../options/lists';
import { useLfpTypeOptions } from '../options/useLfpTypeOptions';
import { IconCheckBox } from './IconCheckBox';

/** `paramKey`: the filters have fields of the same names, and may be open beside this screen. */
const CHOICES = [
  { field: 'language', paramKey: 'listing-language', required: true, text: 'language' },
  { field: 'rpg', paramKey: 'listing-rpg', cleanSelection: true, text: 'rpgSystem' },
  { field: 'timezone', paramKey: 'listing-timezone', cleanSelection: true, text: 'timeZone' },
] as const;

/**
 * What a game master says of a campaign that looks for players. No component: a form binds only the fields that are
 * written into it.
 */
export const useListingFields = (onSliding: (isSliding: boolean) => void) => {
  const { t } = useTranslation();
  const typeOptions = useLfpTypeOptions();
  // Looked up by `field`, so a new entry in `CHOICES` needs a list of options under the same key.
  const listingOptions = useListingOptions();
  // Decides here only whether the age warning appears; the fields are drawn either way.
  const { CAN_ERP } = useUserPermissions();
  // The slider ends one below the campaign's size, which is also the default in
  // `getListingValues`: with 10 members it runs from 1 to 9. Change both together, or the default
  // could lie outside the range. Each start of a drag needs its finish passed on, or the form
  // would stay locked against scrolling.
  return (
    <>
      <Form.RadioGroup
        field="type"
        boxed
        required
        label={t('client:lookingForPlayers.fields.campaignType')}
        options={typeOptions}
      />
      {!CAN_ERP && <ConfirmAgeWarning />}
      <Form.Input
        field="description"
        required
        label={t('client:lookingForPlayers.edit.description')}
        subtitle={t('client:lookingForPlayers.edit.descriptionSubtitle')}
        multiline
        dynamicHeight
        maxNumberOfLines={10}
        maxLength={FIELD_LIMITS.LFP_DESCRIPTION}
      />
      {CHOICES.map(({ text, ...choice }) => (
        <ListSelector
          key={choice.field}
          label={t(`client:lookingForPlayers.fields.${text}`)}
          headerTitle={t(`client:lookingForPlayers.fields.${text}`)}
          options={listingOptions[choice.field]}
          {...choice}
        />
      ))}
      <Form.SingleSlider
        field="playerSlots"
        label={t('client:lookingForPlayers.fields.playersSlots')}
        subtitle={t('client:lookingForPlayers.edit.playersSlotsSubtitle')}
        min={1}
        max={MAX_VALUES.MEMBERS_PER_CAMPAIGN - 1}
        snapped
        onValuesChangeStart={() => onSliding(true)}
        onValuesChangeFinish={() => onSliding(false)}
        style={layout.slider}
      />
      <View row overflowVisible style={layout.flags}>
        <IconCheckBox
          field="newPlayers"
          label={t('client:lookingForPlayers.fields.beginnersWelcome')}
          description={t('client:lookingForPlayers.edit.beginnersWelcomeDescription')}
          badge={<LFPBadgeNewPlayers />}
        />
        <IconCheckBox
          field="mature"
          label={t('client:lookingForPlayers.fields.matureDarkSensitive')}
          description={t('client:lookingForPlayers.edit.matureDescription')}
          consequence={t('client:lookingForPlayers.edit.matureFound')}
          badge={<LFPBadgeMature />}
        />
      </View>
    </>
  );
};

/**
 * The badges reach 14 above their boxes, so a margin of 24 leaves 10 between them and the slider.
 */
const layout = StyleSheet.create({
  slider: { marginTop: 8 },
  flags: { gap: 12, marginTop: 24 },
});
