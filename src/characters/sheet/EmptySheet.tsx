/*
 * Fills the place of a character's sheet that has no sections to show. The outer component weighs
 * the campaign's template against the user's permission: an editor gets buttons, anybody else a
 * line of text, and neither appears while the template is still unknown. The inner component
 * either stores the example at once through the callable or leads to the template screen.
 */
import { useState } from 'react';
import { logEvent } from '../../core/analytics';
import { callableSheetTemplateUpdate } from '../../core/callables';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useSheetTemplate } from '../../messaging/sheets/accessors';
import { getDnD5eTemplate } from '../../messaging/sheets/exampleTemplate';
import { Button, CompactEmptyView, Text, View } from '../../ui/kit';
import { surface } from '../surface';
import { handleSaveError } from '../template/saveError';

/** Who may give the campaign's characters a sheet can do so right here. */
export function EmptySheet({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const [template, { loading, error }] = useSheetTemplate(campaignId);
  // A save replaces the whole template, also one that could not be read.
  const isKnown = !!template || !(loading || error);
  const canEdit = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE];
  return (
    <View level="1" style={surface.whole}>
      <CompactEmptyView
        icon="file-text-outline"
        text={t('client:character.details.emptyText')}
        textComponent={
          isKnown &&
          (canEdit ? (
            <FirstTemplate campaignId={campaignId} isNew={!template?.sheetTemplate?.length} />
          ) : (
            <Text category="c1" appearance="hint" textAlign="center">
              {t('client:character.details.madeByGm')}
            </Text>
          ))
        }
      />
    </View>
  );
}

/**
 * A template can hold items and still give an empty sheet, for instance fields with no section
 * above them. Then `isNew` is false and only the way to the editor is offered, so the example
 * can't replace those items.
 */
function FirstTemplate({ campaignId, isNew }: { campaignId: string; isNew: boolean }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [isSaving, setSaving] = useState(false);
  const applyExample = async () => {
    // Held in a variable because the error handler needs the same template that failed to save.
    const example = getDnD5eTemplate(t('shared:sheetTemplate.exampleSheetDnd5e'));
    setSaving(true);
    try {
      await callableSheetTemplateUpdate({ campaignId, sheetTemplate: example });
      // Reached only once the callable has resolved, so a failed save is not counted.
      logEvent('SHEET_TEMPLATE_DND_EXAMPLE');
    } catch (error) {
      handleSaveError(example, error);
    }
    // Stands after the catch, so that a failed save frees the buttons too.
    setSaving(false);
  };
  const build = () =>
    navigation.navigate('CAMPAIGN_SHEET_TEMPLATE_STACK', {
      screen: 'CAMPAIGN_SHEET_TEMPLATE',
      params: { campaignId },
    });
  return (
    <View align="center" mt={8} style={{ gap: 4 }}>
      {isNew && (
        <Button size="small" loading={isSaving} disabled={isSaving} onPress={() => void applyExample()}>
          {t('client:sheetTemplate.useDnDExample')}
        </Button>
      )}
      <Button size="small" appearance="ghost" disabled={isSaving} onPress={build}>
        {t('client:sheetTemplate.title')}
      </Button>
    </View>
  );
}
