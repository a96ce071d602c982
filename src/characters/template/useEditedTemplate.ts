import isEqual from 'lodash/isEqual';
import { useState } from 'react';
import { logEvent } from '../../core/analytics';
import { callableSheetTemplateUpdate } from '../../core/callables';
import { useNavigation } from '../../core/navigation';
import type { SheetTemplateItem } from '../../core/records';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useSheetTemplate } from '../../messaging/sheets/accessors';
import { useLatest } from '../../ui/form/fieldHooks';
import { handleSaveError } from './saveError';
import { useFollowingCopy } from './workingCopy';

const NONE: SheetTemplateItem[] = [];

/** The template of a campaign with all that is not saved yet. A viewer gets what is stored, and leaves no trace. */
export const useEditedTemplate = (campaignId: string, readOnly?: boolean) => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [template, meta] = useSheetTemplate(campaignId);
  const mayEdit = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE];
  // A save replaces the whole template, so nothing is edited before it is known.
  const isKnown = !!template || !(meta.loading || meta.error);
  const isEditable = mayEdit && !readOnly && isKnown;
  const stored = template?.sheetTemplate ?? NONE;

  const [copy, setCopy] = useFollowingCopy(campaignId, stored, readOnly);
  const items = readOnly ? stored : copy.items;
  const latest = useLatest(items);

  const [saving, setSaving] = useState(false);
  const save = async (release: () => void, leave: () => void = navigation.goBack) => {
    if (saving) return;
    setSaving(true);
    if (!stored.length) logEvent('SHEET_TEMPLATE_CREATED');
    else logEvent(items.length ? 'SHEET_TEMPLATE_UPDATED' : 'SHEET_TEMPLATE_RESET');
    try {
      await callableSheetTemplateUpdate({ campaignId, sheetTemplate: items });
    } catch (error) {
      handleSaveError(items, error);
      return;
    } finally {
      setSaving(false);
    }
    Toast.success(t('client:sheetTemplate.saved'));
    // Who went on editing has more to save.
    if (latest.current !== items && !isEqual(latest.current, items)) return;
    release();
    leave();
  };

  return {
    items,
    meta,
    isKnown,
    isEditable,
    save,
    saving,
    setCopy,
    hasChanges: isEditable && !isEqual(items, stored),
    canTakeBack: isEditable && copy.losses.length > 0,
  };
};
