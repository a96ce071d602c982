/*
 * Shows a campaign's sheet template and, where it is editable, lets the user sort, extend, replace
 * or empty it. Changes go into a working copy through `setCopy`; the saving part of the same hook
 * is handed on to the header. Sections and properties are edited on screens of their own, which
 * get the campaign and a place in the list. Without the right to edit, the same list is drawn with
 * no actions.
 */
import { useState } from 'react';
import emptySheet from '../../../common/assets/images/empty/sheet.png';
import { logEvent } from '../../core/analytics';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { useTranslation } from '../../i18n';
import { getDnD5eTemplate } from '../../messaging/sheets/exampleTemplate';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, Screen, View } from '../../ui/kit';
import { takeLostFocus } from '../../ui/kit/keys';
import { SheetTemplateEmptyFooter } from './AddSection';
import { TemplateList } from './TemplateList';
import { useEditedTemplate } from './useEditedTemplate';
import { useSheetTemplateHeader } from './useSheetTemplateHeader';
import { changeItems, changeWithLoss, takeBack } from './workingCopy';

/** What every character's sheet of a campaign is built from. */
export function CampaignSheetTemplate({ route: { params } }: ScreenProps<'CAMPAIGN_SHEET_TEMPLATE'>) {
  // Read once: the screen stays with the campaign and the mode it was opened with, even if the
  // route's parameters change.
  const [{ campaignId, readOnly }] = useState(params);
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { items, meta, isKnown, isEditable, setCopy, canTakeBack, ...saving } = useEditedTemplate(
    campaignId,
    readOnly,
  );

  // `order` is a place in the flat list of items, where sections and fields count alike. With 7
  // items, a new section opens with order 7, just past the last one, and size 0.
  const openSection = (order: number, size: number) =>
    navigation.push('CAMPAIGN_SHEET_TEMPLATE_SECTION', { campaignId, order, size });
  const addSection = () => openSection(items.length, 0);
  const loadExample = () => {
    const example = getDnD5eTemplate(t('shared:sheetTemplate.exampleSheetDnd5e'));
    // The example and the reset replace all items, so both go through `changeWithLoss`, while
    // sorting uses `changeItems`.
    setCopy(copy => changeWithLoss(copy, example));
    // Counts the example as soon as it is in the working copy, whether or not it is saved later.
    logEvent('SHEET_TEMPLATE_DND_EXAMPLE');
  };
  const actions = {
    onAddSection: addSection,
    onEditSection: openSection,
    onEditProperty: (order: number) =>
      navigation.push('CAMPAIGN_SHEET_TEMPLATE_PROPERTY', { campaignId, order }),
    // With `newProperty`, the order is the place to insert at. Without that flag, the property
    // screen would open the item that stands there now.
    onAddProperty: (order: number, sectionName: string) => {
      const place = { campaignId, order, sectionName, newProperty: true };
      navigation.push('CAMPAIGN_SHEET_TEMPLATE_PROPERTY', place);
    },
    // Takes the copy as it is at that moment, not the one from the last render.
    onSorted: (sorted: typeof items) => setCopy(copy => changeItems(copy, sorted)),
  };

  // Called for readers too, since a hook can't be skipped; `isHidden` covers that case.
  useSheetTemplateHeader({
    ...saving,
    isHidden: !isEditable,
    options: [
      { title: t('client:sheetTemplate.newSection'), icon: 'folder-add-outline', onPress: addSection },
      {
        title: t('client:sheetTemplate.useDnDExample'),
        icon: 'wizard-hat',
        pack: 'MaterialCommunityIcons',
        onPress: loadExample,
      },
      {
        title: t('client:sheetTemplate.reset'),
        icon: 'trash-2-outline',
        isDanger: true,
        // An empty list brings back the empty view and, below it, the offer of the example.
        onPress: () => setCopy(copy => changeWithLoss(copy, [])),
      },
    ],
  });

  // Items are passed on only once they are known, so that a template still loading isn't taken for
  // an empty one. The retry button of the empty view doubles as the button for a first section,
  // hence `addSection` as `refetch` with a label to match.
  return (
    <Screen level="2">
      {canTakeBack && (
        <View align="center" pt={8}>
          <Button
            ref={takeLostFocus}
            size="small"
            appearance="ghost"
            icon="undo-outline"
            onPress={() => setCopy(takeBack)}
          >
            {t('client:sheetTemplate.undo')}
          </Button>
        </View>
      )}
      <DataHandlerView
        data={isKnown ? items : undefined}
        meta={meta}
        refetch={isEditable ? addSection : undefined}
        customProps={{
          emptyTitle: t('client:sheetTemplate.emptyTitle'),
          emptyText: t(isEditable ? 'client:sheetTemplate.emptyText' : 'client:character.details.emptyText'),
          emptyDrawing: emptySheet,
          retryButtonText: isEditable ? t('client:sheetTemplate.newSection') : undefined,
        }}
      >
        <TemplateList items={items} actions={isEditable ? actions : undefined} />
      </DataHandlerView>
      {isEditable && !items.length && <SheetTemplateEmptyFooter onApply={loadExample} />}
    </Screen>
  );
}
