/*
 * Edits one field of a campaign's sheet template in a form. The field is looked up by its place
 * when the screen opens and by its id from then on. Checks and formulas need the other fields as
 * well, so the form's values are first put into a whole template. Confirming puts the field into
 * the working copy that the template screen shows too.
 */
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions } from '../../app/navigation/headerOptions';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { CHARACTER_SHEET_FIELD_TYPES, FIELD_LIMITS } from '../../core/constants';
import { getSheetTemplatePropertyConstraints, validate } from '../../core/formRules';
import { generateShortId } from '../../core/ids';
import type { ScreenProps } from '../../core/routes';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { getSheetFromTemplateDefaultValues } from '../../messaging/sheets/recalculation';
import { useLatest } from '../../ui/form/fieldHooks';
import type { FormErrors } from '../../ui/form/formState';
import { writePath } from '../../ui/form/paths';
import { Form, Screen, useTheme, View } from '../../ui/kit';
import { SheetFieldForm } from '../field/SheetFieldForm';
import { DeleteItem } from './DeleteItem';
import {
  deleteFormControlProps,
  formatRef,
  getEffectiveRef,
  type PropertyValues,
  putItem,
  recalculateDefaults,
  settleExpression,
  toPropertyValues,
} from './items';
import { changeItems, useWorkingCopy } from './workingCopy';

/**
 * Sections are a type of item as well, but are left out here as this form can't make one.
 */
const { TEXT, TEXT_AREA, NUMBER } = CHARACTER_SHEET_FIELD_TYPES;
const TYPES = [
  { value: TEXT, label: 'text' },
  { value: TEXT_AREA, label: 'textArea' },
  { value: NUMBER, label: 'number' },
] as const;
/**
 * `field` is the property of the item that a checkbox sets; `label` and `subtitle` are the last
 * parts of translation keys.
 */
const MARKS = [
  {
    field: 'haveModifier',
    label: 'canUseModifierBadge',
    subtitle: 'modifierDescription',
    icon: 'pricetags-outline',
  },
  { field: 'locked', label: 'lockedLabel', subtitle: 'lockedDescription', icon: 'lock-outline' },
  { field: 'hidden', label: 'hidden', subtitle: 'hiddenDescription', icon: 'eye-off-outline' },
] as const;

/** Creates, changes or deletes one field of the template that is being edited. */
export function CampaignSheetTemplateProperty({
  route: { params },
}: ScreenProps<'CAMPAIGN_SHEET_TEMPLATE_PROPERTY'>) {
  const { campaignId, order, newProperty, sectionName } = params;
  const theme = useTheme();
  const { t } = useTranslation();
  const mayEdit = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE];
  const [{ items }, setCopy] = useWorkingCopy(campaignId);
  // By their ids: others may save while this is open, and then everything has another place.
  const [{ opened, id, place }] = useState(() => {
    // For a new field, `order` is the place it will take, so the item found there is a neighbour
    // and must not be loaded.
    const item = newProperty ? undefined : items[order];
    // Fixed for as long as the screen is open, including the generated id, without which each
    // render would make another field. `previousId` names the item above: order 3 remembers the id
    // of item 2, and order 0 has none.
    return {
      opened: item,
      id: item?.id ?? generateShortId(),
      place: { place: order, previousId: items[order - 1]?.id },
    };
  });
  // The present state of the field, also after somebody else has changed it. If it has gone from
  // the list, the form falls back to what was opened; a new field has neither until it is saved.
  const held = items.find(item => item.id === id) ?? opened;
  useHeaderTitleOptions(
    t(`client:sheetTemplate.edit.${opened ? 'editProperty' : 'newProperty'}`),
    sectionName,
  );

  // Gives a template with the form's values in place, for checks and formulas. The working copy
  // itself changes only in `save`.
  const build = (values: PropertyValues) => putItem(items, deleteFormControlProps(values), place);
  // `release` is kept apart for deleting, while the rest goes to the form as it is. A new field
  // starts without a type, which the user has to choose.
  const { release, ...editor } = useEditor<PropertyValues>({
    context: 'CampaignSheetTemplateProperty onSave',
    stored: held
      ? toPropertyValues(held)
      : { id, label: '', useDefaultValues: false, defaultValue: { hasExpression: false } },
    rules: values => {
      const template = build(values);
      // Found by id, since `putItem` settles where the field lands and that may differ from
      // `order`.
      const position = template.findIndex(item => item.id === id);
      // Checks the reference that will be in effect. If none is typed, that is the one made from
      // the label, which the input shows as its placeholder.
      const errors = validate(
        { ...deleteFormControlProps(values), ref: getEffectiveRef(values) },
        getSheetTemplatePropertyConstraints(position, template),
      );
      // The default value is one field of this form, which shows the errors of its own inputs.
      return Object.entries(errors ?? {}).reduce<FormErrors>(
        (nested, [path, texts]) => writePath(nested, path, texts),
        {},
      );
    },
    save: values => {
      const item = deleteFormControlProps(values);
      // Starts from `copy.items` and not from the `items` of this render, so that changes made
      // meanwhile are kept. The defaults are recalculated last, from a list that already holds the
      // new field.
      setCopy(copy => changeItems(copy, recalculateDefaults(putItem(copy.items, item, place))));
      // Goes by `opened` and not by `held`, which also finds a new field once it is in the copy.
      logEvent(opened ? 'SHEET_TEMPLATE_ITEM_SAVED' : 'SHEET_TEMPLATE_ITEM_ADDED', { type: item.type });
    },
    button: { label: t('shared:common.confirm').toUpperCase() },
  });
  const { values } = editor;
  // Accepts values or a function of the last ones, as the form's own handler does, and passes on a
  // function in both cases. So `settleExpression` sees the complete next values, for instance a
  // formula that no longer suits a type just chosen.
  const onChange: typeof editor.onChange = next =>
    editor.onChange(last => settleExpression(typeof next === 'function' ? next(last) : next));

  // The default values of all fields stand in for a character.
  const latest = useLatest(() => {
    // Built only when somebody asks for the context, not on each keystroke.
    const sheetTemplate = build(values);
    return {
      sheetTemplate: { sheetTemplate },
      character: { sheet: getSheetFromTemplateDefaultValues(sheetTemplate) },
    };
  });
  // Stays the same function between renders and still reads the newest values, so the field below
  // needn't draw again for its sake.
  const getContext = useCallback(() => latest.current(), [latest]);
  const { type, haveModifier } = values;
  // Limited to what the default's input needs. Typing a name or a description leaves this object
  // as it is.
  const edited = useMemo(() => ({ id, type, haveModifier }), [id, type, haveModifier]);

  // The default's input exists only while its switch is on. Deleting is offered only for a field
  // that was there when the screen opened, and only to those who may edit; a new field gets the
  // focus on its name instead.
  return (
    <Screen>
      <Form
        {...editor}
        onChange={onChange}
        disabled={!mayEdit}
        contentPadding={15}
        contentContainerStyle={layout.form}
      >
        <Form.Input
          field="label"
          label={t('client:sheetTemplate.edit.fieldName')}
          required
          maxLength={FIELD_LIMITS.SHEET_LABEL}
          autoFocus={!opened}
        />
        <Form.Select
          field="type"
          label={t('client:sheetTemplate.edit.fieldType')}
          required
          options={TYPES.map(({ value, label }) => ({
            value,
            label: t(`client:sheetTemplate.fieldTypes.${label}`),
          }))}
        />
        <Form.Input
          field="ref"
          label={t('client:sheetTemplate.edit.fieldRef')}
          subtitle={t('client:sheetTemplate.edit.fieldRefDescription')}
          placeholder={getEffectiveRef({ label: values.label })}
          mask={formatRef}
          maxLength={FIELD_LIMITS.SHEET_REF}
        />
        <Form.Input
          field="description"
          label={t('client:sheetTemplate.edit.fieldDescription')}
          multiline
          dynamicHeight
          maxLength={FIELD_LIMITS.SHEET_DESCRIPTION}
        />
        <View style={[layout.marks, { backgroundColor: theme.backgroundBasicColor2 }]}>
          {MARKS.map(({ field, label, subtitle, icon }) => (
            <Form.Checkbox
              key={field}
              field={field}
              label={t(`client:sheetTemplate.edit.${label}`)}
              subtitle={t(`client:sheetTemplate.edit.${subtitle}`)}
              icon={icon}
            />
          ))}
        </View>
        <View style={layout.default}>
          <Form.Switch
            field="useDefaultValues"
            label={t('client:sheetTemplate.edit.defaultValue')}
            subtitle={t('client:sheetTemplate.edit.defaultValueDescription')}
            labelCategory="h5"
          />
        </View>
        {values.useDefaultValues && (
          <View style={[layout.frame, { borderColor: theme.colorBasicTransparent400 }]}>
            <SheetFieldForm
              field="defaultValue"
              item={edited}
              campaignId={campaignId}
              getContext={getContext}
              hideDescription
            />
          </View>
        )}
        {!!opened && mayEdit && <DeleteItem campaignId={campaignId} item={opened} release={release} />}
      </Form>
    </Screen>
  );
}

/**
 * The frame sets the default's input apart from the properties of the field itself.
 */
const layout = StyleSheet.create({
  form: { gap: 6 },
  marks: { borderRadius: 12, paddingHorizontal: 12, paddingVertical: 6, marginTop: 12, gap: 4 },
  default: { marginTop: 16 },
  frame: { borderWidth: 1, borderRadius: 12, padding: 12, marginTop: 8 },
});
