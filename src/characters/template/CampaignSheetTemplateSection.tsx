/*
 * Lets one section's name and description be edited in a form and, on confirmation, puts the
 * section into the working copy of the campaign's template. The route's order picks the section,
 * and a place that holds no item stands for a new one. Check and save both go through putItem, so
 * the rules see the list as it would be after the save.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions } from '../../app/navigation/headerOptions';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { CHARACTER_SHEET_FIELD_TYPES, FIELD_LIMITS } from '../../core/constants';
import { getSheetTemplateSectionConstraints, validate } from '../../core/formRules';
import { generateShortId } from '../../core/ids';
import type { ScreenProps } from '../../core/routes';
import { useTranslation } from '../../i18n';
import { Form, Screen } from '../../ui/kit';
import { DeleteItem } from './DeleteItem';
import { putItem } from './items';
import { changeItems, useWorkingCopy } from './workingCopy';

const { SECTION } = CHARACTER_SHEET_FIELD_TYPES;

/** Creates, changes or deletes one section of the template that is being edited. */
export function CampaignSheetTemplateSection({
  route: { params },
}: ScreenProps<'CAMPAIGN_SHEET_TEMPLATE_SECTION'>) {
  const { campaignId, order } = params;
  const { t } = useTranslation();
  const [{ items }, setCopy] = useWorkingCopy(campaignId);
  // Held from the first render, since places shift when the list changes: with order 4, removing
  // item 2 would make items[4] the following item. Undefined means that a section is being added.
  const [opened] = useState(() => items[order]);
  // Made once for a new section, so that saving again replaces the one already added instead of
  // adding another.
  const [id] = useState(() => opened?.id ?? generateShortId());
  // Looked up by id to follow later changes. Once the section has left the list, the opened one
  // still fills the form.
  const stored = items.find(item => item.id === id) ?? opened;
  useHeaderTitleOptions(t(`client:sheetTemplate.edit.${opened ? 'editSection' : 'newSection'}`));

  const { release, ...editor } = useEditor({
    context: 'CampaignSheetTemplateSection onSave',
    stored: { label: stored?.label ?? '', description: stored?.description ?? '' },
    rules: values => {
      const section = { ...values, id, type: SECTION };
      // A new section is checked at the end, where the save would put it: with 5 items, at index
      // 5.
      const checked = putItem(items, section, { place: items.length });
      return validate(
        values,
        getSheetTemplateSectionConstraints(
          checked.findIndex(item => item.id === id),
          checked,
        ),
      );
    },
    save: ({ label, description }) => {
      // Spreading the stored section first keeps whatever properties this form doesn't show.
      const section = { ...stored, id, type: SECTION, label, description };
      // Builds on the copy that the updater hands over, not on this render's items, which may be
      // older by then.
      setCopy(held => changeItems(held, putItem(held.items, section, { place: held.items.length })));
      logEvent(opened ? 'SHEET_TEMPLATE_ITEM_SAVED' : 'SHEET_TEMPLATE_ITEM_ADDED', { type: SECTION });
    },
    button: { label: t('shared:common.confirm').toUpperCase() },
  });

  return (
    <Screen>
      <Form {...editor} contentPadding={15} contentContainerStyle={layout.form}>
        <Form.Input
          field="label"
          label={t('client:sheetTemplate.edit.sectionName')}
          required
          maxLength={FIELD_LIMITS.SHEET_LABEL}
          autoFocus={!opened}
        />
        <Form.Input
          field="description"
          label={t('client:sheetTemplate.edit.sectionDescription')}
          multiline
          dynamicHeight
          maxLength={FIELD_LIMITS.SHEET_DESCRIPTION}
        />
        {!!opened && <DeleteItem campaignId={campaignId} item={opened} release={release} />}
      </Form>
    </Screen>
  );
}

const layout = StyleSheet.create({ form: { gap: 6 } });
